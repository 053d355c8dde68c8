// Alerts the monsters around a fight, and the nearest word boss.
#pragma once

#include "Battle/Units/CombatTypes.h"
#include "Engine/Base/Math.h"

namespace MonsterAlertSystem {

inline constexpr float AlertRadius = 9.0f;             // around a monster that is hit
inline constexpr float BossEscortAlertRadius = 42.0f;  // around a boss, for its guards
inline constexpr float BossHearingRadius = 58.0f;

// Tells monsters around the place where the threat stands, the one that sends the alert included.
void PropagateAggro(Vector2 alertOrigin, Vector2 threat, float radius);
void TryWakeBossNear(Vector2 alertOrigin, Vector2 threat, float searchRadius);  // the nearest living one

}  // namespace MonsterAlertSystem

// What spells do to a unit whose letter makes it immune to them. Bosses only resist.
namespace SpellDefenseRules {

enum class FloatKind : uint8_t { None = 0, Immune = 1, Resist = 2 };
inline constexpr float BossResistFloatMinInterval = 0.65f;  // real seconds between two such words over one unit

FloatKind Resolve(bool isBoss, bool hasSpellImmuneTrait, DamageType damageType);
float ScaleAmount(FloatKind kind, float amount, float bossResistFraction);

}  // namespace SpellDefenseRules
