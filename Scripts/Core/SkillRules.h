// Reach, damage and duration of the skills at each level, for casting, aiming and the cards that describe them. Levels
// below 1 count as 1. Passive auras: SkillPassiveAuraDefs.h.
#pragma once

#include <algorithm>

#include "Engine/Base/Math.h"

// The player's stats that skills depend on. The defaults are for cards that are shown without a player.
struct SkillCaster {
    // With this default, everything that goes through SkillRules::Damage comes out as 0, so a card
    // without a player has its damage lines but no amounts in them.
    float attack = 0.0f;
    float spell = 1.0f;  // multiplies damage
    float range = 1.0f;  // multiplies reach
    float attackRange = 14.0f;
};

namespace SkillRules {

// The number of level-ups behind a level: 0 at level 1 and below, 3 at level 4. The formulas that
// use it need no check of their own for low levels.
inline float Steps(int level) { return static_cast<float>(std::max(level - 1, 0)); }
// Linear, not compound: with 0.1 per level, level 5 gives 1.4.
inline float Growth(int level, float perLevel) { return 1.0f + perLevel * Steps(level); }
inline float Reach(float units, int level, float perLevel, float relicRangeMul) {
    return std::max(0.01f, relicRangeMul) * Growth(level, perLevel) * units;
}
// Nothing is clamped here except the level, so a negative attack or spell value passes through.
// With attack 100, spell 1.5, a share of 1.25 and 0.15 per level, level 3 gives 100 × 1.25 × 1.3 ×
// 1.5 = 243.75.
inline float Damage(const SkillCaster& caster, float attackShare, int level, float perLevel) {
    return caster.attack * attackShare * Growth(level, perLevel) * caster.spell;
}

}  // namespace SkillRules

// Distances are in world units, times in seconds.

namespace PhaseDashRules {

inline constexpr float InvulnGraceSec = 0.15f;  // by which invulnerability outlasts the time below

inline float ResolveDashDistanceUnits(int level, float relicRangeMul) {
    return SkillRules::Reach(3.4375f, level, 0.1f, relicRangeMul);
}
// Scales by the same factor as the dash distance, so distance divided by time stays 13.75 units
// per second at every level and range. Changing the growth of one alone would break that.
inline float ResolveGhostSec(int level, float relicRangeMul) {  // for so long the player can walk through monsters
    return SkillRules::Reach(0.25f, level, 0.1f, relicRangeMul);
}
// Takes 8% off for each level above 1, compounded: 100 mana becomes 84.64 at level 3. Compounding
// keeps a positive cost from dropping below zero, however high the level.
inline float GetMpAtLevel(float baseMp, int level) {
    for (; level > 1; --level) baseMp *= 0.92f;
    return baseMp;
}

}  // namespace PhaseDashRules

namespace CycloneBurstRules {

inline float ResolveBurstRadius(int level, float relicRangeMul) {
    return SkillRules::Reach(3.5f, level, 0.1f, relicRangeMul);
}
inline float ResolveKnockbackDistance(int level, float relicRangeMul) {
    return SkillRules::Reach(1.85f, level, 0.1f, relicRangeMul);
}
inline float GetSpeedMulForLevel(int level) { return 1.5f + 0.1f * SkillRules::Steps(level); }
// The gain alone, without the base speed: a factor of 1.6 gives 60. It is rounded because the
// float product could fall just short of a whole number, and a cast would then lose one percent.
inline int GetSpeedPercentForLevel(int level) { return Math::RoundToInt((GetSpeedMulForLevel(level) - 1.0f) * 100.0f); }
inline float GetBuffDurationForLevel(int level) { return 3.0f + 0.5f * SkillRules::Steps(level); }

}  // namespace CycloneBurstRules

namespace ManaSurgeRules {

inline float ResolveRange(int level, float relicRangeMul) {
    return SkillRules::Reach(9.6f, level, 0.15f, relicRangeMul);
}
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 2.4f, level, 0.18f);
}

}  // namespace ManaSurgeRules

namespace UltraSnipeRules {

// Twice the normal attack range, which counts as at least 0.5, so the result is at least 1 unit.
// The default of 14 gives 28, and ResolveMaxRange makes that 34.72 at level 3 with a range factor
// of 1.
inline float GetBaseRange(float attackRange) { return 2.0f * std::max(0.5f, attackRange); }
inline float ResolveMaxRange(float attackRange, int level, float relicRangeMul) {
    return SkillRules::Reach(GetBaseRange(attackRange), level, 0.12f, relicRangeMul);
}
// 2 at level 1, one more for each level, and 7 from level 6 on. The lower bound catches levels
// below 1.
inline int GetMaxPierceTargets(int level) { return std::clamp(level + 1, 2, 7); }
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 4.2f, level, 0.18f);
}

}  // namespace UltraSnipeRules

namespace AcidVenomRules {

// Level and growth are fixed, so the hit is 70% of attack times spell at every level. Only the
// ticks and the duration grow.
inline float HitDamage(const SkillCaster& caster) { return SkillRules::Damage(caster, 0.7f, 1, 0.0f); }
inline float TickDamage(const SkillCaster& caster, int level) { return SkillRules::Damage(caster, 0.2f, level, 0.15f); }
inline float Duration(int level) { return 4.0f * SkillRules::Growth(level, 0.1f); }

}  // namespace AcidVenomRules

namespace BallLightningRules {

// Two at level 1 and one more per level, without an upper limit. HitDamage is for a single shot
// and grows too, so at level 3 four shots that all hit deal 4 × 1.3 × 1.3 = 6.76 times attack
// times spell.
inline int ShotCount(int level) { return 2 + std::max(level - 1, 0); }
inline float HomingDegPerSec(int level) { return 30.0f + 10.0f * SkillRules::Steps(level); }
inline float HitDamage(const SkillCaster& caster, int level) { return SkillRules::Damage(caster, 1.3f, level, 0.15f); }

}  // namespace BallLightningRules

namespace FireballRules {

inline float ResolveExplosionRadius(int level, float relicRangeMul) {
    return SkillRules::Reach(3.125f, level, 0.15f, relicRangeMul);
}
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 1.25f, level, 0.15f);
}

}  // namespace FireballRules

namespace ChainLightningRules {

// Adds the level itself, not the steps above 1, so level 1 already has 4 and level 3 has 6.
inline int MaxChainsForLevel(int level) { return 3 + std::max(level, 1); }
inline float ResolveJumpRadius(int level, float relicRangeMul) {
    return SkillRules::Reach(3.0f, level, 0.1f, relicRangeMul);
}
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 1.0f, level, 0.15f);
}

}  // namespace ChainLightningRules

namespace IceDropRules {

inline float ResolveFreezeRadius(int level, float relicRangeMul) {
    return SkillRules::Reach(3.046875f, level, 0.1f, relicRangeMul);
}
inline float ResolveFreezeDuration(int level) { return 6.0f * SkillRules::Growth(level, 0.1f); }
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 0.35f, level, 0.15f);
}

}  // namespace IceDropRules

namespace StunHammerRules {

// The 14 units are fixed here and don't follow the caster's attackRange, even when that differs
// from its default.
inline float ResolveRange(int level, float relicRangeMul) {
    return SkillRules::Reach(14.0f, level, 0.15f, relicRangeMul);
}
inline float ResolveStunDuration(int level) { return 3.5f * SkillRules::Growth(level, 0.1f); }
inline float ResolveDamage(const SkillCaster& caster, int level) {
    return SkillRules::Damage(caster, 3.6f, level, 0.18f);
}

}  // namespace StunHammerRules

namespace CharmKissRules {

inline float ResolveCharmRadius(int level, float relicRangeMul) {
    return SkillRules::Reach(1.875f, level, 0.12f, relicRangeMul);
}
inline float ResolveCharmDuration(int level) { return 14.0f * SkillRules::Growth(level, 0.1f); }

}  // namespace CharmKissRules

// "Inherit" is the share of the player's own value that a summon gets.
namespace SummonRules {

inline int ResolveMinionMaxActive(int level) { return 3 + std::max(level - 1, 0); }
// Level 12 gives 0.83, and the cap of 0.85 holds from level 13 on.
inline float ResolveMinionInherit(int level) { return std::min(0.5f + 0.03f * SkillRules::Steps(level), 0.85f); }

inline float ResolveTurretDuration(int level) { return 20.0f + 3.0f * SkillRules::Steps(level); }  // before the bonus
// Has no cap, unlike the minions' share: from level 10 on it is above 1 (1.0575 there).
inline float ResolveTurretInherit(int level) { return 0.45f * SkillRules::Growth(level, 0.15f); }
inline float ResolveTurretMaxHp(int level) { return 500.0f * SkillRules::Growth(level, 0.1f); }
inline float ResolveTurretDefMultiplier(int level) { return 3.0f * SkillRules::Growth(level, 0.1f); }
inline float ResolveTurretExplosionRadius(int level) { return 1.35f * SkillRules::Growth(level, 0.1f); }
// Each level takes off 0.039 s: 0.442 at level 8, then the floor of 0.416 from level 9 on. Without
// the floor the interval would in the end reach zero and go negative.
inline float ResolveTurretShootInterval(int level) {
    return std::max(0.715f - 0.039f * SkillRules::Steps(level), 0.416f);
}

inline constexpr float PetMaxHpMulOfOwner = 2.5f;
// At least 1, so the pet doesn't start with zero health when the owner's maximum is zero or below.
inline float ResolvePetMaxHp(float ownerMaxHp) { return std::max(PetMaxHpMulOfOwner * ownerMaxHp, 1.0f); }
inline float ResolvePetBiteAoERadius(int level) { return 2.05f * SkillRules::Growth(level, 0.1f); }
inline float ResolvePetLifestealFraction(int level) { return 0.2f + 0.05f * SkillRules::Steps(level); }

// The bonus is a fraction despite its name: attack 100, inherit 0.45 and bonus 0.2 give 54.
// Negative inputs count as 0, so the result is never negative.
inline float ResolveSummonAttack(float ownerAttack, float inherit, float summonDamageBonusPercent) {
    return std::max(ownerAttack, 0.0f) * std::max(inherit, 0.0f) * (1.0f + std::max(summonDamageBonusPercent, 0.0f));
}

}  // namespace SummonRules
