// The arithmetic that turns a raw hit, a raw control duration or a raw debuff into what the target really suffers.
#pragma once

#include "Battle/Units/CombatTypes.h"

// For monsters, bosses and turrets: defence meets physical hits, resist all others.
namespace DamageCalculator {

float ApplyMitigation(float rawAmount, DamageType damageType, float def, float resist);

}  // namespace DamageCalculator

// For the player's side: resist also meets every hit that carries an element, and shortens control effects.
namespace CombatMitigation {

float DamageK();  // armour of this value halves a hit

float MitigatePlayerIncomingDamage(float rawAmount, DamageType damageType, DamageElement element, float def,
                                   float resist);
// Seconds that a control effect lasts, whatever its kind and element.
float MitigatePlayerControlDuration(float rawSeconds, ControlEffectKind kind, DamageElement element, float resist,
                                    float debuffBurdenReduction);
float MitigateDebuffIntensity(float rawIntensity, float debuffBurdenReduction);
float SkillRangeRadiusMultiplier(float totalSkillRangeFromRelics);

}  // namespace CombatMitigation

// Speed modifiers add up on each side before they become one multiplier.
namespace CombatSpeedModMath {

inline constexpr float FloorMul = 0.25f;
inline constexpr float CeilingMul = 3.0f;

float CombineIncreasedReduced(float increased, float reduced);
float MulToReduced(float mul);  // 0.7 is a reduction of 0.3

}  // namespace CombatSpeedModMath
