// How the numbers over a struck unit move: each kind pops out in its own way, and successive ones spread like a fan over
// the unit's head. Pure arithmetic; FloatingDamageNumber shows it.
#pragma once

#include "Engine/Base/Math.h"

enum class DamageFloatKind : uint8_t {
    Normal = 0,
    Crit = 1,
    Execute = 2,
    Miss = 3,
    PlayerHurt = 4,
    Status = 5,
    Heal = 6,
};

// Times are seconds, velocities world units a second, spacings 1/100 of the font size.
struct DamageFloatSpec {
    float Life;
    Vector2 Velocity;
    float SlashVelX;  // sideways, soon braked
    float PopStartScale, PeakScale, PopPeakAt, EndScale;
    bool HoldPeak;  // until the rise and the hanging are over
    float RiseDuration, HangDuration;
    float SpacingStart, SpacingEnd, SpacingExpandDuration;
    float OutlineWidth;
};

namespace DamageFloatMotion {

const DamageFloatSpec& Spec(DamageFloatKind kind);

int DisplayAmount(float amount);  // a blow that hurts at all shows at least 1
float FadeStart(const DamageFloatSpec& spec);
float VelocityMul(float timer, const DamageFloatSpec& spec);
float ScaleAt(float timer, const DamageFloatSpec& spec);
float SpacingAt(float timer, const DamageFloatSpec& spec);
float ComputeAlpha(float timer, const DamageFloatSpec& spec);

}  // namespace DamageFloatMotion

// Five directions over the head, from the upper left to the upper right.
namespace DamageFloatFan {

inline constexpr int ZoneCount = 5;
inline constexpr float Radius = 0.7f, CritRadius = 0.82f;

Vector2 ZoneDirection(int zone);

}  // namespace DamageFloatFan
