/*
 * Computes a letter monster's stats from its letter, the vocab level and its quality tier. One
 * part multiplies base values by the letter's profile, its rank in the alphabet and the factors
 * for level and tier, separately for melee and ranged forms. The other gives certain letters one
 * extra attribute that grows by a factor of 1.3 per letter tier, and Resolve leads to it from a
 * monster's quality tier. Neither part uses the other's results.
 */
#include "Battle/Enemies/LetterMonsterStats.h"

#include <algorithm>
#include <cmath>

#include "Battle/Enemies/LetterMonsterProfile.h"
#include "Core/Letters.h"
#include "Core/VocabEconomyProfile.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float RankStep = 0.06f;

constexpr float MeleeHp0 = 84.0f;
constexpr float MeleeAtk0 = 13.2f;
constexpr float MeleeAtkPerTier = 3.6f;
constexpr float MeleeDef0 = 5.0f;
constexpr float MeleeRes0 = 3.5f;

constexpr float RangedHp0 = 46.0f;
constexpr float RangedHpKappa = 0.72f;
constexpr float RangedHpTune = 1.62f;
constexpr float RangedAtk0 = 9.5f;
constexpr float RangedAtkPerTier = 4.4f;
constexpr float RangedDef0 = 3.5f;
constexpr float RangedDefKappa = 0.9f;
constexpr float RangedRes0 = 2.2f;
constexpr float RangedResKappa = 0.75f;

constexpr float QualityStep = 1.3f;  // from one letter tier to the next
constexpr int HighestLetterTier = 8;

constexpr float BaseAtk = 7.0f;
constexpr float BaseDef = 12.0f;
constexpr float BaseHp = 45.0f;
constexpr float BaseSpellResist = 0.05f;
constexpr float BaseMoveSpeed = 0.6f;
constexpr float BaseAttackSpeedPct = 0.03f;
constexpr float BaseHpRegenPerSec = 1.5f;
constexpr float BaseCritRate = 0.08f;
constexpr float BaseCritDmg = 2.0f;
constexpr float BaseCritDmgZone = 1.3f;
constexpr float BaseAttackRangePct = 0.05f;
constexpr float BaseHomingDegPerSec = 30.0f;
constexpr float BaseEvasion = 0.03f;
constexpr float MaxSpellResist = 0.85f;
constexpr float MaxEvasion = 0.85f;

}  // namespace

namespace LetterMonsterStatFormula {

// Later letters are stronger throughout: a has 1, and z with index 25 has 2.5.
float GRank(char letter) { return 1.0f + RankStep * static_cast<float>(Letters::Index(letter)); }

// Tier 0, like any tier outside 1 to 3, gets the neutral factor.
float QualityMult(int qualityTier) {
    switch (qualityTier) {
        case 1: return 2.45f;
        case 2: return 5.0f;
        case 3: return 11.0f;
        default: return 1.0f;
    }
}

LetterMonsterCoreStats ComputeMelee(char letter, int vocabLevel, int qualityTier) {
    const auto& p = LetterMonsterProfile::Get(letter);
    const float k = VocabEconomyProfile::GetKDiff(vocabLevel), a = VocabEconomyProfile::GetMonsterAtkMul(vocabLevel);
    const float t = VocabEconomyProfile::GetTierAmp(qualityTier), q = QualityMult(qualityTier), g = GRank(letter);
    // Attack rises by a sum: 13.2 at tier 0 and 24 at tier 3, before the factors. Health takes q
    // instead, so an a of tier 3 has 84 * 11 = 924 before k and t.
    const float atk = MeleeAtk0 + MeleeAtkPerTier * static_cast<float>(qualityTier);
    return {.Hp = MeleeHp0 * p.HpMul * k * q * t * g,
            .Atk = atk * p.DamageMul * k * a * t * g,  // without q: a chief's hit would kill at once
            .Def = MeleeDef0 * k * q * t * g,
            .Res = MeleeRes0 * k * q * t * g};
}

// Follows ComputeMelee from lower bases: health starts at 46 * 0.72 * 1.62, about 53.7, against
// 84, and attack at 9.5 against 13.2, though it gains 4.4 per tier instead of 3.6.
LetterMonsterCoreStats ComputeRanged(char letter, int vocabLevel, int qualityTier) {
    const auto& p = LetterMonsterProfile::Get(letter);
    const float k = VocabEconomyProfile::GetKDiff(vocabLevel), a = VocabEconomyProfile::GetMonsterAtkMul(vocabLevel);
    const float t = VocabEconomyProfile::GetTierAmp(qualityTier), q = QualityMult(qualityTier), g = GRank(letter);
    const float atk = RangedAtk0 + RangedAtkPerTier * static_cast<float>(qualityTier);
    return {.Hp = RangedHp0 * RangedHpKappa * RangedHpTune * p.HpMul * k * q * t * g,
            .Atk = atk * p.DamageMul * k * a * t * g,
            .Def = RangedDef0 * RangedDefKappa * k * q * t * g,
            .Res = RangedRes0 * RangedResKappa * k * q * t * g};
}

}  // namespace LetterMonsterStatFormula

// A letter sets at most one field; the others, and all of them for a letter without a case, keep
// their defaults.
LetterMonsterCombatStats::LetterMonsterCombatStats(char letter, int letterTier) {
    const float t = LetterTierMultiplier(letterTier);
    switch (Letters::Lower(letter)) {
        case 'a': BonusAtk = BaseAtk * t; break;
        case 'b': BonusDef = BaseDef * t; break;
        case 'c': BonusHp = BaseHp * t; break;
        // At the highest tier the multiplier is 1.3^7, about 6.27, so 0.05 becomes about 0.31 and
        // the cap matters only if the constants grow.
        case 'd': SpellResist = std::min(BaseSpellResist * t, MaxSpellResist); break;
        case 'e': BonusMoveSpeed = BaseMoveSpeed * t; break;
        case 'f': AttackSpeedPct = BaseAttackSpeedPct * t; break;
        case 'g': HpRegenPerSec = BaseHpRegenPerSec * t; break;
        case 'i': CritRate = std::min(BaseCritRate * t, 1.0f); break;
        case 'j': CritDmgMul = BaseCritDmg * BaseCritDmgZone * t; break;
        case 'n': Evasion = std::min(BaseEvasion * t, MaxEvasion); break;
        case 'q': AttackRangePct = BaseAttackRangePct * t; break;
        case 's': HomingDegPerSec = BaseHomingDegPerSec * t; break;
        default: break;
    }
}

LetterMonsterCombatStats LetterMonsterCombatStats::Resolve(char letter, int monsterQualityTier) {
    return {letter, MonsterTierToLetterTier(monsterQualityTier)};
}

// Tiers 0, 1, 2 and 3 become 2, 4, 6 and 8, so even the lowest monster has a multiplier of 1.3 and
// the highest reaches HighestLetterTier.
int LetterMonsterCombatStats::MonsterTierToLetterTier(int monsterQualityTier) {
    return 2 * Math::Clamp(monsterQualityTier, 0, 3) + 2;
}

float LetterMonsterCombatStats::LetterTierMultiplier(int letterTier) {
    return std::pow(QualityStep, static_cast<float>(Math::Clamp(letterTier, 1, HighestLetterTier) - 1));
}

float LetterMonsterCombatStats::RollAttackDamage(float baseDamage) const {
    // A crit needs both a chance and a multiplier above 1; lacking either, the base damage is
    // returned and no random number is drawn.
    const bool canCrit = CritRate > 0.0f && CritDmgMul > 1.0f;
    return canCrit && Random::Value() < CritRate ? baseDamage * CritDmgMul : baseDamage;
}
