/*
 * Turns a speed into a walking pose: MoveWeight scales every effect, AdvancePhase keeps the cycle
 * turning, and Evaluate reads the pose off its sine.
 */
#include "Battle/Enemies/MonsterMoveGait.h"

#include <algorithm>
#include <cmath>

#include "Engine/Base/Math.h"

namespace {

constexpr float DeadZone = 0.15f;  // slower units stand
constexpr float RefSpeed = 2.4f;   // full stride
constexpr float MinHz = 3.2f;
constexpr float MaxHz = 6.5f;
constexpr float MinScaleY = 0.78f;
constexpr float TurningSpeed = DeadZone * 0.35f;

}  // namespace

namespace MonsterMoveGait {

float MoveWeight(float speed) {
    return speed <= DeadZone ? 0.0f : Math::Clamp01((speed - DeadZone) / (RefSpeed - DeadZone));
}

// At full stride a frame of 0.02 s adds 6.5 × 0.02 = 0.13 of a turn. A standing unit keeps its
// phase.
float AdvancePhase(float phaseRadians, float speed, float dt) {
    const float weight = MoveWeight(speed);
    if (dt <= 0.0f || weight <= 0.001f) return phaseRadians;
    return phaseRadians + (MinHz + (MaxHz - MinHz) * weight) * dt * 2.0f * Math::Pi;
}

// Slower than 0.0525 sideways keeps the old facing, so jitter doesn't flip the lean.
float UpdateFacing(float currentFacing, float velocityX) {
    return (std::fabs(velocityX) > TurningSpeed ? velocityX : currentFacing) >= 0.0f ? 1.0f : -1.0f;
}

Pose Evaluate(float phaseRadians, float speed, float amplitude, float tiltDegrees, float facingSign) {
    const float weight = MoveWeight(speed);
    if (amplitude <= 0.0001f || weight <= 0.0001f) return {};
    const float swing = std::sin(phaseRadians);
    // The floor keeps the division below well above zero.
    const float scaleY = std::max(MinScaleY, 1.0f + swing * amplitude * weight);
    return {.scaleX = 1.0f / scaleY,
            .scaleY = scaleY,
            .tilt = (facingSign >= 0.0f ? swing : -swing) * tiltDegrees * weight};
}

}  // namespace MonsterMoveGait
