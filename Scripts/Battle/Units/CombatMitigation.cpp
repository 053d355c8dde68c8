/*
 * Damage and control time shrink by one curve, k / (armour + k), with k read from the
 * configuration at each call. The callers choose which armour counts; debuff burden, skill range
 * and speed modifiers are plain clamped factors.
 */
#include "Battle/Units/CombatMitigation.h"

#include <algorithm>

#include "Data/GameConfig.h"
#include "Engine/Base/Math.h"

namespace {

float Mitigate(float raw, float armour) {
    if (raw <= 0.0f) return 0.0f;
    const float k = CombatMitigation::DamageK();
    // With k = 100, armour 100 lets 50 of 100 through and armour 300 lets 25. Negative armour
    // counts as none, so it can't raise a hit.
    return k * raw / (std::max(armour, 0.0f) + k);
}

float BurdenFactor(float debuffBurdenReduction) {
    // 0.3 leaves a factor of 0.7, 1 or more leaves 0, and a negative value changes nothing.
    return debuffBurdenReduction >= 0.0f ? 1.0f - std::min(debuffBurdenReduction, 1.0f) : 1.0f;
}

}  // namespace

float DamageCalculator::ApplyMitigation(float rawAmount, DamageType damageType, float def, float resist) {
    return Mitigate(rawAmount, damageType == DamageType::Physical ? def : resist);
}

// Kept above zero, or no armour and a k of zero would divide by zero.
float CombatMitigation::DamageK() { return std::max(0.0001f, GameConfig::Data().combatMitigation.damageK); }

float CombatMitigation::MitigatePlayerIncomingDamage(float rawAmount, DamageType damageType, DamageElement element,
                                                     float def, float resist) {
    const bool metByResist = element != DamageElement::None || damageType == DamageType::Spell;
    return Mitigate(rawAmount, metByResist ? resist : def);
}

float CombatMitigation::MitigatePlayerControlDuration(float rawSeconds, ControlEffectKind /*kind*/,
                                                      DamageElement /*element*/, float resist,
                                                      float debuffBurdenReduction) {
    return std::max(Mitigate(rawSeconds, resist) * BurdenFactor(debuffBurdenReduction), 0.0f);
}

float CombatMitigation::MitigateDebuffIntensity(float rawIntensity, float debuffBurdenReduction) {
    return rawIntensity <= 0.0f ? 0.0f : std::max(BurdenFactor(debuffBurdenReduction) * rawIntensity, 0.0f);
}

float CombatMitigation::SkillRangeRadiusMultiplier(float totalSkillRangeFromRelics) {
    return 1.0f + std::max(totalSkillRangeFromRelics, 0.0f);
}

float CombatSpeedModMath::CombineIncreasedReduced(float increased, float reduced) {
    // 0.5 against 0.2 gives 1.3; a reduction of 0.9 alone is held at 0.25.
    return Math::Clamp(1.0f + std::max(increased, 0.0f) - std::max(reduced, 0.0f), FloorMul, CeilingMul);
}

float CombatSpeedModMath::MulToReduced(float mul) { return 1.0f - Math::Clamp01(mul); }
