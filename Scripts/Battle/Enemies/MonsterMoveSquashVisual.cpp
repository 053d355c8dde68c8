/*
 * Measures how far the body was drawn from its last place, smooths the speed and poses the visual
 * by it. Bind must supply the visual first, else nothing happens. A held body or frozen locomotion
 * returns to the resting pose, while a paused battle leaves the pose as it is.
 */
#include "Battle/Enemies/MonsterMoveSquashVisual.h"

#include <cmath>

#include "Battle/Units/MonsterCombatState.h"
#include "Core/BattleGameplayPause.h"

namespace {

constexpr float SpeedSmoothing = 14.0f;  // share of a change that is taken in per second
constexpr float ShortestFrame = 0.0001f;

}  // namespace

MonsterMoveSquashVisual& MonsterMoveSquashVisual::Bind(SceneNode& body, SceneNode& visual, float amplitude,
                                                       float tiltDegrees) {
    auto& gait = body.GetOrAdd<MonsterMoveSquashVisual>();
    gait._visual = visual;
    gait._amplitude = amplitude;
    gait._tiltDeg = tiltDegrees;
    // Otherwise the first frame would measure a leap from the default position.
    gait._lastWorldPos = body.Position();
    gait.Apply({});
    return gait;
}

void MonsterMoveSquashVisual::OnLateFrame() {
    if (!_visual || BattleGameplayPause::IsFrozen()) return;
    if (_isHeld || (_combat && _combat->IsLocomotionFrozen())) {
        _smoothedSpeed = 0.0f;
        return Apply({});
    }
    const float dt = Clock::Delta();
    // Guards the divisions by dt below.
    if (dt <= ShortestFrame) return;

    // The drawn position moves in every frame, the unit's own one only in every physics step.
    const Vector2 position = Node().DrawnPosition(), moved = position - _lastWorldPos;
    _lastWorldPos = position;
    _facing = MonsterMoveGait::UpdateFacing(_facing, moved.x / dt);
    // The exponential makes the smoothing independent of the frame rate: at 1/60 s it takes in
    // about 21 % of the difference, at 1/30 s about 37 %.
    _smoothedSpeed += Math::Clamp01(1.0f - std::exp(-SpeedSmoothing * dt)) * (moved.Length() / dt - _smoothedSpeed);
    _phase = MonsterMoveGait::AdvancePhase(_phase, _smoothedSpeed, dt);
    Apply(MonsterMoveGait::Evaluate(_phase, _smoothedSpeed, _amplitude, _tiltDeg, _facing));
}

void MonsterMoveSquashVisual::OnDisable() { Apply({}); }

void MonsterMoveSquashVisual::Apply(const MonsterMoveGait::Pose& pose) {
    if (!_visual) return;
    _visual->SetLocalScale(Vector2{pose.scaleX, pose.scaleY});
    _visual->SetLocalRotation(pose.tilt);
}
