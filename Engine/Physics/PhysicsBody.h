// Makes its node movable step by step. The node is drawn smoothly between its last two steps.
// Triggers report the bodies of tagged nodes only: they wait for the player, not for everybody who passes.
#pragma once

#include "Engine/Scene/Component.h"

class PhysicsBody : public Component {
public:
    // Applied after the callbacks of this fixed step; the last request wins. Until then the position reads as before,
    // and setting the node's position meanwhile does not cancel the request.
    void MoveTo(Vector2 position);
    void Teleport(Vector2 position);                // at once, z kept, not smoothed
    Vector2 Position() const;                       // the node's
    Vector2 Velocity() const { return _velocity; }  // of the requested moves; 0 after a step without one

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class SceneNode;
    static void MoveAll();             // once per fixed step
    bool Move();                       // false when it stood still
    void WasPlaced() { _trail = {}; }  // the node's position was set directly: no smoothing across the jump
    Vector2 DrawnOffset() const;       // from the step position to where it is drawn now

    Vector2 _target, _velocity;
    Vector2 _trail;  // from the position of the last step back to the one before
    bool _requested = false;
    bool _moving = false;  // asked to move, or moved in the last step
};
