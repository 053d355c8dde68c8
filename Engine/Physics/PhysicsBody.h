// Makes its node movable step by step. The node is drawn smoothly between its last two steps.
#pragma once

#include "Engine/Scene/Component.h"

class PhysicsBody : public Component {
public:
    // Applied after the callbacks of this fixed step; the last request wins. Until then the position reads as before,
    // and setting the node's position meanwhile does not cancel the request.
    void MoveTo(Vector2 position);
    void Teleport(Vector2 position);     // at once, z kept, not smoothed
    Vector2 Velocity() const { return _velocity; }   // of the requested moves; 0 after a step without one

    void OnCreate() override;
    void OnDestroy() override;

private:
    friend class PhysicsWorld;
    friend class SceneNode;
    void WasPlaced();                    // the node's position was set directly: no smoothing across the jump
    Vector2 DrawnOffset() const;         // from the step position to where it is drawn now

    Vector2 _target, _velocity;
    Vector2 _previous;                   // the step position before the last, for drawing
    bool _requested = false;
    int64_t _movedInStep = -1;
};
