// How letters walk: the body squashes and stretches, and leans a little from side to side, faster the faster it moves.
// Pure arithmetic; MonsterMoveSquashVisual applies it.
#pragma once

namespace MonsterMoveGait {

// How much each kind of unit bobs, and how far it leans.
inline constexpr float AmpMelee = 0.1f, AmpRanged = 0.07f, AmpBoss = 0.06f;
inline constexpr float TiltMeleeDeg = 6.0f, TiltRangedDeg = 4.5f, TiltBossDeg = 3.5f;

struct Pose {
    float scaleX = 1.0f, scaleY = 1.0f;
    float tilt = 0.0f;  // degrees
    bool operator==(const Pose&) const = default;
};

float MoveWeight(float speed);  // 0 = stands, 1 = walks at full stride
float AdvancePhase(float phaseRadians, float speed, float dt);
float UpdateFacing(float currentFacing, float velocityX);  // 1 = right, −1 = left
Pose Evaluate(float phaseRadians, float speed, float amplitude, float tiltDegrees, float facingSign);

}  // namespace MonsterMoveGait
