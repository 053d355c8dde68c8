#include "Word/WordRelicCalculator.h"

#include <algorithm>

#include "Data/GameConfig.h"
#include "Word/LetterPartitionService.h"
#include "Word/RelicQualityHelper.h"

namespace {

int Power(int base, int exponent) {
    int result = 1;
    while (exponent-- > 0) result *= base;
    return result;
}

void AddLetters(RelicStats& stats, std::string_view english, int qualityTier) {
    using enum LetterAbilityType;
    const auto sums = LetterPartitionService::SumWeightsByAbility(english);
    const RelicBaseConfig& base = GameConfig::Data().relicBase;
    const float quality = RelicQualityHelper::GetMultiplier(qualityTier);
    const float mechanism = RelicQualityHelper::GetMechanismMultiplier(qualityTier);
    const auto scaled = [&sums](float baseValue, LetterAbilityType ability, float multiplier) {
        return baseValue * sums[static_cast<size_t>(ability)] * multiplier;
    };

    stats.Atk = scaled(base.baseAtk, Atk, quality);
    stats.Def = scaled(base.baseDef, Def, quality);
    stats.Hp = scaled(base.baseHp, Hp, quality);
    stats.Resist = scaled(base.baseResist, Resist, quality);
    stats.MoveSpeed = scaled(base.baseMoveSpeed, MoveSpeed, quality);
    stats.HpRegen = scaled(base.baseHpRegen, HpRegen, quality);
    stats.DropRateBonusPercent = scaled(base.baseDropRate, DropRate, quality);

    stats.AttackRange = stats.ScalePercent = scaled(base.baseAttackRange, Scale, mechanism);
    stats.FireRatePercent = scaled(base.baseAttackSpeed, FireRate, mechanism);
    stats.SkillRange = scaled(base.baseRange, SkillRange, mechanism);
    stats.ProjectileHomingTurnRateDegPerSec =
        scaled(base.baseProjectileHomingTurnRateDegPerSec, ProjectileHoming, mechanism);
    stats.DurationPercent = scaled(base.baseDuration, Duration, mechanism);
    stats.EvasionChance = scaled(base.baseEvasion, Evasion, mechanism);
    stats.Harvest = scaled(base.baseHarvest, Evasion, mechanism);
    stats.GoldAttackBonusPercent = scaled(base.baseGoldAttackBonus, GoldAttackBonus, mechanism);
    stats.KillHealMpPercent = scaled(base.baseKillHealMp, KillHealMp, mechanism);
    stats.CritRate = scaled(base.baseCritRate, CritBundle, mechanism);
    stats.CritDmg = scaled(base.baseCritDmg, CritBundle, mechanism);
    stats.ProjectileArcDpsPercent = scaled(base.baseProjectileArcDps, ProjectileArc, mechanism);
}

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
    stats.SpellingChallengeChanceBonus =
        RelicQualityHelper::GetMultiplier(qualityTier) *
        (static_cast<float>(count(SpellingChallengeChance)) * WordRelicCalculator::SpellingChallengeChancePerLetter);
}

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
    stats.ConjunctionProjectileMul = Power(std::max(1, per.conjProjectileMulPer), count(Conj));
    stats.SummonDamageBonusPercent = soft * share(per.pronSummonDamagePer, Pron);
    stats.OnKillHealHpPercent = soft * share(per.numKillHealHpPer, Num);
    stats.ExpBonusPercent = soft * share(per.artExpPer, Art);
    for (int i = count(Int); i > 0; --i) stats.ShopPriceMultiplier *= per.intShopPriceMulPer;
}

}  // namespace

RelicStats WordRelicCalculator::Calculate(std::string_view english, const std::vector<PartOfSpeech>& partsOfSpeech,
                                          int qualityTier) {
    RelicStats stats;
    if (english.empty()) return stats;
    AddLetters(stats, english, qualityTier);
    AddMechanisms(stats, english, qualityTier);
    AddPartsOfSpeech(stats, partsOfSpeech, qualityTier);
    return stats;
}
