// Makes a body walk: measures how fast its unit moves and poses the body's visual, never the unit itself. Letter
// monsters and word bosses carry one.
#pragma once

#include "Battle/Enemies/MonsterMoveGait.h"
#include "Engine/Scene/SceneNode.h"

class MonsterCombatState;

class MonsterMoveSquashVisual : public Component {
public:
    static constexpr int Order = 200;  // after whatever moves units

    // See MonsterMoveGait for the amplitudes and tilts of each kind of unit.
    static MonsterMoveSquashVisual& Bind(SceneNode& body, SceneNode& visual, float amplitude, float tiltDegrees);

    // A body that does something else than walking, such as swelling before it bursts, keeps its resting pose.
    void SetHeld(bool held) { _isHeld = held; }

    void OnLateFrame() override;
    void OnDisable() override;

private:
    void Apply(const MonsterMoveGait::Pose& pose);

    Ref<SceneNode> _visual;
    Neighbour<MonsterCombatState> _combat{*this};
    float _amplitude = MonsterMoveGait::AmpMelee, _tiltDeg = MonsterMoveGait::TiltMeleeDeg;
    Vector2 _lastWorldPos;
    float _phase = 0.0f;          // radians
    float _facing = 1.0f;         // 1 = right, −1 = left
    float _smoothedSpeed = 0.0f;  // units a second
    bool _isHeld = false;
};
