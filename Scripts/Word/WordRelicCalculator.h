// A word relic's power, computed from the word itself: its letters and where they stand, its parts of speech, and the
// relic's quality tier 1 to 8.
#pragma once

#include <string_view>
#include <vector>

#include "Data/Words/PartOfSpeech.h"

enum class AuraEffectType { None = 0, Slow = 1, ArmorDown = 2, SpeedUp = 3 };

// Members ending in Percent are fractions: 0.1 = +10 %. A comment names the letter or part of speech that feeds a
// member; those without one are read by others but fed by nothing.
struct RelicStats {
    float Atk = 0.0f;        // m
    float Def = 0.0f;        // b
    float Hp = 0.0f;         // d
    float Resist = 0.0f;     // i
    float MoveSpeed = 0.0f;  // f
    float AttackSpeed = 0.0f;
    float FireRatePercent = 0.0f;  // n
    float HpRegen = 0.0f;          // r
    float MpRegen = 0.0f;
    float CritRate = 0.0f;   // k
    float CritDmg = 0.0f;    // k
    float Penetrate = 0.0f;  // adverbs
    float CooldownReduction = 0.0f;
    float SkillPower = 0.0f;                         // verbs
    float SkillRange = 0.0f;                         // o
    float AttackRange = 0.0f;                        // a
    float ScalePercent = 0.0f;                       // a
    float DurationPercent = 0.0f;                    // l
    float HitCooldownCutSeconds = 0.0f;              // c
    int RelicCapacityBonus = 0;                      // u
    bool Backshot = false;                           // h
    int BackshotCount = 0;                           // h
    int OrbitSatelliteCount = 0;                     // x
    float ProjectileArcDpsPercent = 0.0f;            // q
    int SplitCount = 0;                              // z
    bool GrantsSecondDeliveryGun = false;            // j
    int ConjunctionProjectileMul = 1;                // conjunctions
    float Harvest = 0.0f;                            // y
    float EvasionChance = 0.0f;                      // y
    float ProjectileHomingTurnRateDegPerSec = 0.0f;  // s
    int ProjectileRicochetCount = 0;                 // p
    float SpellingChallengeChanceBonus = 0.0f;       // t
    float GoldAttackBonusPercent = 0.0f;             // v
    float ChallengeGoldBonus = 0.0f;
    float KillHealHpPercent = 0.0f;
    float KillHealMpPercent = 0.0f;  // w
    float DiamondDropRateBonusPercent = 0.0f;
    int ConjunctionRicochetCount = 0;
    int ExtraProjectileCount = 0;        // g
    float DropRateBonusPercent = 0.0f;   // e
    float DebuffBurdenReduction = 0.0f;  // adjectives
    ::AuraEffectType AuraEffectType = ::AuraEffectType::None;
    float AuraEffectStrength = 0.0f;
    float KnockbackBonus = 0.0f;       // prepositions
    float OnKillHealHpPercent = 0.0f;  // numerals
    float OnKillHealMpPercent = 0.0f;
    float ExpBonusPercent = 0.0f;           // articles
    float GoldBonusPercent = 0.0f;          // nouns
    float SummonDamageBonusPercent = 0.0f;  // pronouns
    float ShopPriceMultiplier = 1.0f;       // interjections

    bool operator==(const RelicStats&) const = default;
};

namespace WordRelicCalculator {

inline constexpr float SpellingChallengeChancePerLetter = 0.04f;
// Caps on the player's totals, not on one relic.
inline constexpr float MaxSpellingChallengeChance = 0.8f;
inline constexpr float MaxDropRateBonus = 1.0f;

RelicStats Calculate(std::string_view english, const std::vector<PartOfSpeech>& partsOfSpeech, int qualityTier);

}  // namespace WordRelicCalculator
