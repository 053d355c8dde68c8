/*
 * Turns a word into a RelicStats in three passes over one fresh object: weighted letter sums,
 * letter counts, and parts of speech. Each pass writes members that the others leave alone, so
 * their order doesn't matter. The base values and the amounts per part of speech come from
 * configuration, and the quality tier enters through multipliers chosen for each group of members.
 */
#include "Word/WordRelicCalculator.h"

#include <algorithm>

#include "Data/BaseValuesConfig.h"
#include "Data/GameConfig.h"
#include "Word/LetterPartitionService.h"
#include "Word/RelicQualityHelper.h"

namespace {

// Whole-number power: 2 and 3 give 8. An exponent of 0 gives 1, which changes nothing as a factor.
int Power(int base, int exponent) {
    int result = 1;
    while (exponent-- > 0) result *= base;
    return result;
}

// Each member is its base value times the word's weight sum for one ability times a multiplier.
// The seven plain stats take the general quality multiplier, and those from AttackRange on take
// the mechanism multiplier.
void AddLetters(RelicStats& stats, std::string_view english, int qualityTier) {
    using enum LetterAbilityType;
    const auto sums = LetterPartitionService::SumWeightsByAbility(english);
    using namespace BaseValuesConfig;
    const float quality = RelicQualityHelper::GetMultiplier(qualityTier);
    const float mechanism = RelicQualityHelper::GetMechanismMultiplier(qualityTier);
    const auto scaled = [&sums](float baseValue, LetterAbilityType ability, float multiplier) {
        // The ability's enum value is the index into the sums, so the two must keep the same
        // order.
        return baseValue * sums[static_cast<size_t>(ability)] * multiplier;
    };

    stats.Atk = scaled(BASE_ATK(), Atk, quality);
    stats.Def = scaled(BASE_DEF(), Def, quality);
    stats.Hp = scaled(BASE_HP(), Hp, quality);
    stats.Resist = scaled(BASE_抗性(), Resist, quality);
    stats.MoveSpeed = scaled(BASE_移速(), MoveSpeed, quality);
    stats.HpRegen = scaled(BASE_生命恢复(), HpRegen, quality);
    stats.DropRateBonusPercent = scaled(BASE_掉落(), DropRate, quality);

    // One sum feeds both members, so range and size stay equal within a relic.
    stats.AttackRange = stats.ScalePercent = scaled(BASE_普攻射程(), Scale, mechanism);
    stats.FireRatePercent = scaled(BASE_投放频率(), FireRate, mechanism);
    stats.SkillRange = scaled(BASE_范围(), SkillRange, mechanism);
    stats.ProjectileHomingTurnRateDegPerSec = scaled(BASE_发射物追踪角速度(), ProjectileHoming, mechanism);
    stats.DurationPercent = scaled(BASE_持续(), Duration, mechanism);
    stats.EvasionChance = scaled(BASE_闪避(), Evasion, mechanism);
    // Takes the Evasion sum on purpose: the same letter feeds evasion and harvest, each with its
    // own base value.
    stats.Harvest = scaled(BASE_收割(), Evasion, mechanism);
    stats.GoldAttackBonusPercent = scaled(BASE_金币攻击加成(), GoldAttackBonus, mechanism);
    stats.KillHealMpPercent = scaled(BASE_击杀回蓝(), KillHealMp, mechanism);
    stats.CritRate = scaled(BASE_暴击率(), CritBundle, mechanism);
    stats.CritDmg = scaled(BASE_暴击伤害(), CritBundle, mechanism);
    stats.ProjectileArcDpsPercent = scaled(BASE_弹道电弧秒伤(), ProjectileArc, mechanism);
}

// Counts are whole numbers and don't grow with the tier; here the tier only raises the spelling
// challenge chance.
void AddMechanisms(RelicStats& stats, std::string_view english, int qualityTier) {
    using enum LetterAbilityType;
    const auto count = [english](LetterAbilityType type) {
        return LetterPartitionService::CountMechanismLetters(english, type);
    };
    stats.ProjectileRicochetCount = count(ProjectileRicochet);
    stats.ExtraProjectileCount = count(ExtraProjectile);
    stats.BackshotCount = count(Backshot);
    stats.Backshot = stats.BackshotCount > 0;
    stats.OrbitSatelliteCount = count(OrbitSatellite);
    stats.SplitCount = count(Split);
    stats.GrantsSecondDeliveryGun = count(SecondDelivery) > 0;
    stats.RelicCapacityBonus = LetterPartitionService::CapacityBonusFromWord(english);
    stats.HitCooldownCutSeconds = LetterPartitionService::HitCooldownCutSecondsFromWord(english);
    // Two such letters at a multiplier of 1.5 give 1.5 * (2 * 0.04) = 0.12. The cap isn't applied
    // here, as it belongs to the player's total.
    stats.SpellingChallengeChanceBonus =
        RelicQualityHelper::GetMultiplier(qualityTier) *
        (static_cast<float>(count(SpellingChallengeChance)) * WordRelicCalculator::SpellingChallengeChancePerLetter);
}

// A part of speech counts as often as it stands in the list. The members for adjectives, adverbs,
// conjunctions and interjections ignore the tier.
void AddPartsOfSpeech(RelicStats& stats, const std::vector<PartOfSpeech>& partsOfSpeech, int qualityTier) {
    using enum PartOfSpeech;
    const RelicPosConfig& per = GameConfig::Data().relicPos;
    const float quality = RelicQualityHelper::GetMultiplier(qualityTier);
    const float soft = RelicQualityHelper::GetPosSoftMultiplier(qualityTier);
    const auto count = [&partsOfSpeech](PartOfSpeech part) {
        return static_cast<int>(std::ranges::count(partsOfSpeech, part));
    };
    const auto share = [&count](float each, PartOfSpeech part) { return each * static_cast<float>(count(part)); };

    stats.GoldBonusPercent = quality * share(per.nounGoldPer, Noun);
    stats.SkillPower = quality * share(per.verbSkillPowerPer, Verb);
    stats.DebuffBurdenReduction = share(per.adjBurdenReductionPer, Adj);
    stats.Penetrate = static_cast<float>(per.advPenetratePer * count(Adv));
    stats.KnockbackBonus = soft * share(per.prepKnockbackPer, Prep);
    // The lower bound of 1 keeps a configured 0 from wiping out the projectiles. With 2 per
    // conjunction, two conjunctions give 4 and none gives 1.
    stats.ConjunctionProjectileMul = Power(std::max(1, per.conjProjectileMulPer), count(Conj));
    stats.SummonDamageBonusPercent = soft * share(per.pronSummonDamagePer, Pron);
    stats.OnKillHealHpPercent = soft * share(per.numKillHealHpPer, Num);
    stats.ExpBonusPercent = soft * share(per.artExpPer, Art);
    // Multiplies up from the default of 1: with 0.9 each, two interjections give 0.81.
    for (int i = count(Int); i > 0; --i) stats.ShopPriceMultiplier *= per.intShopPriceMulPer;
}

}  // namespace

RelicStats WordRelicCalculator::Calculate(std::string_view english, const std::vector<PartOfSpeech>& partsOfSpeech,
                                          int qualityTier) {
    RelicStats stats;
    // An empty word keeps the neutral defaults, even if parts of speech were passed.
    if (english.empty()) return stats;
    AddLetters(stats, english, qualityTier);
    AddMechanisms(stats, english, qualityTier);
    AddPartsOfSpeech(stats, partsOfSpeech, qualityTier);
    return stats;
}
