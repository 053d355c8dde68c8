#include "Battle/Player/PlayerStats.h"

#include <algorithm>
#include <cmath>

#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CombatMitigation.h"
#include "Core/GameManager.h"
#include "Core/SkillPassiveAuraDefs.h"
#include "Core/SkillRules.h"
#include "Engine/Base/Random.h"
#include "Word/RelicDeliveryRules.h"
#include "Word/RelicWordLookup.h"

namespace {

constexpr float BaseAttackSpeed = 1.0f;
constexpr float BaseMoveSpeed = 5.0f;
constexpr float BaseCritRate = 0.05f;
constexpr float BaseCritDmg = 2.0f;

constexpr float MaxEvasionChance = 0.85f;
constexpr float MaxSpellMitigation = 0.85f;
constexpr float MaxCritRate = 1.0f;
constexpr float MaxHarvestThreshold = 0.5f;
constexpr float MaxTotalAttackSpeed = 15.0f;
constexpr float MaxTotalMoveSpeed = 25.0f;
constexpr float MaxDebuffBurden = 0.8f;
constexpr float SmallestShopPriceFactor = 0.01f;
constexpr float NoBonus = 0.0001f;

constexpr float BaseExp = 45.5f;
constexpr float ExpGrowth = 1.58f;

}  // namespace

// --- Rebuilding ---

void PlayerStats::RebuildFromEquippedRelics(std::vector<RunRelicItem> equipped, int vocabId) {
    _equipped = std::move(equipped);
    ResetToCore();
    std::vector<RelicStats> relics;
    for (const RunRelicItem& relic : _equipped) {
        if (relic.English.empty()) continue;
        relics.push_back(WordRelicCalculator::Calculate(relic.English, RelicWordLookup::ResolvePos(relic, vocabId),
                                                        relic.QualityTier));
        Accumulate(relics.back());
    }
    ApplyGunChannel(relics);
    ApplySkillAuras();
    if (auto* skills = Get<SkillLoadout>()) skills->SetCooldownReductionFraction(0.0f);
    ApplyCaps();
    TellNeighbours();
}

void PlayerStats::Rebuild() { RebuildFromEquippedRelics(_equipped, GameManager::Instance().CurrentVocabId); }

void PlayerStats::AddBaseAttribute(BaseAttributeType type, int amount) {
    switch (type) {
        case BaseAttributeType::Agility: _agility += amount; break;
        case BaseAttributeType::Intelligence: _intelligence += amount; break;
        case BaseAttributeType::Strength: _strength += amount; break;
    }
    Rebuild();
}

void PlayerStats::ResetToCore() {
    const auto agility = static_cast<float>(_agility);
    const auto intelligence = static_cast<float>(_intelligence);
    const auto strength = static_cast<float>(_strength);

    static_cast<PlayerTotals&>(*this) = {};
    TotalAtk = 8.0f + 1.2f * strength + 0.4f * agility;
    TotalMaxHp = 60.0f + 10.0f * strength;
    TotalHpRegen = 0.1f * strength;
    TotalDef = 2.0f + 0.8f * agility;
    _attackSpeedBase = BaseAttackSpeed + 0.018f * agility;
    TotalMoveSpeed = BaseMoveSpeed + 0.1f * agility;
    TotalResist = 1.0f + 0.4f * intelligence;
    SpellDamageMultiplier = 1.0f + 0.018f * intelligence;
    TotalMaxMana = 40.0f + 6.0f * intelligence;
    ManaRegenPerSec = 0.35f + 0.06f * intelligence;
    TotalCritRate = BaseCritRate;
    TotalCritDmg = BaseCritDmg;
    _attackRangePct = _evasionChanceRaw = _spellMitigationRaw = 0.0f;
}

// What a relic gives its weapon's shots goes through the gun channel instead.
void PlayerStats::Accumulate(const RelicStats& relic) {
    TotalAtk += relic.Atk;
    TotalMoveSpeed += relic.MoveSpeed;
    TotalMaxHp += relic.Hp;
    TotalHpRegen += relic.HpRegen;
    TotalCritRate += relic.CritRate;
    if (relic.CritDmg > NoBonus) TotalCritDmg += relic.CritDmg;
    _attackRangePct += relic.AttackRange;
    TotalDef += relic.Def;
    _spellMitigationRaw += relic.Resist;  // a share of spell damage, no resist value
    _evasionChanceRaw += relic.EvasionChance;
    TotalHarvestThreshold += relic.Harvest;
    OnKillHealHpPercent += relic.OnKillHealHpPercent;
    ExpBonusPercent += relic.ExpBonusPercent;
    GoldBonusPercent += relic.GoldBonusPercent;
    TotalSpellingChallengeChanceBonus += relic.SpellingChallengeChanceBonus;
    DropRateBonusPercent += relic.DropRateBonusPercent;
    GoldAttackBonusPercent += relic.GoldAttackBonusPercent;
    KillHealHpPercent += relic.KillHealHpPercent;
    KillHealMpPercent += relic.KillHealMpPercent;
    DebuffBurdenReduction += relic.DebuffBurdenReduction;
    KnockbackBonus += relic.KnockbackBonus;
    SummonDamageBonusPercent += relic.SummonDamageBonusPercent;
    ShopPriceMultiplier *= std::max(relic.ShopPriceMultiplier, SmallestShopPriceFactor);
    SpellDamageMultiplier += relic.SkillPower;
    TotalSkillRange += relic.SkillRange;
    HitCooldownCutSeconds += relic.HitCooldownCutSeconds;
    RelicCapacityBonus += relic.RelicCapacityBonus;
}

void PlayerStats::ApplyGunChannel(const std::vector<RelicStats>& relics) {
    EquippedGunMods = RelicGunChannel::SumFromStats(relics);
    GunFeedsSecondDelivery = RelicGunChannel::AnyJ(relics);
    TotalFireRatePercent = EquippedGunMods.FireRatePercent;
    TotalDurationPercent = EquippedGunMods.DurationPercent;
}

void PlayerStats::ApplySkillAuras() {
    _skillAuraSpellDamageMultiplier = _skillAuraMpCostMultiplier = 1.0f;
    const auto* skills = Get<SkillLoadout>();
    if (!skills) return;
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        const int level = skills->GetLevel(slot);
        if (skills->GetSkill(slot) == SkillId::AuraFocus) {
            _skillAuraSpellDamageMultiplier += SkillPassiveAuraDefs::ResolveAuraFocusSpellBonus(level);
        } else if (skills->GetSkill(slot) == SkillId::AuraMana) {
            _skillAuraMpCostMultiplier *= SkillPassiveAuraDefs::ResolveAuraManaMpMultiplier(level);
        }
    }
}

void PlayerStats::ApplyCaps() {
    TotalCritRate = std::min(TotalCritRate, MaxCritRate);
    TotalAttackRange = BaseAttackRange * (1.0f + _attackRangePct);
    TotalHarvestThreshold = std::min(TotalHarvestThreshold, MaxHarvestThreshold);
    DropRateBonusPercent = std::min(DropRateBonusPercent, WordRelicCalculator::MaxDropRateBonus);
    TotalSpellingChallengeChanceBonus =
        std::min(TotalSpellingChallengeChanceBonus, WordRelicCalculator::MaxSpellingChallengeChance);
    TotalAttackSpeed =
        std::min(std::min(_attackSpeedBase, MaxTotalAttackSpeed) * (1.0f + TotalFireRatePercent), MaxTotalAttackSpeed);
    TotalMoveSpeed = std::min(TotalMoveSpeed, MaxTotalMoveSpeed);
}

void PlayerStats::TellNeighbours() {
    if (auto* controller = Get<PlayerController>()) controller->SetMoveSpeed(TotalMoveSpeed);
    if (auto* health = Get<PlayerHealth>()) health->SetMaxHp(TotalMaxHp);
    if (auto* mana = Get<PlayerMana>()) mana->SetMaxMana(TotalMaxMana, false);
    BattlePlayerSideThreatQueries::ForEachRegisteredThreat([](BattleUnit& summon) { summon.OnOwnerStatsChanged(); });
}

// --- What follows from the totals ---

float PlayerStats::TotalEvasionChance() const { return Math::Clamp(_evasionChanceRaw, 0.0f, MaxEvasionChance); }

float PlayerStats::TotalSpellDamageTakenReduction() const {
    return Math::Clamp(_spellMitigationRaw, 0.0f, MaxSpellMitigation);
}

float PlayerStats::TotalDebuffBurdenReduction() const {
    return Math::Clamp(DebuffBurdenReduction, 0.0f, MaxDebuffBurden);
}

float PlayerStats::SkillRangeRadiusMultiplier() const {
    return CombatMitigation::SkillRangeRadiusMultiplier(TotalSkillRange);
}

SkillCaster PlayerStats::AsSkillCaster() const {
    return {.attack = TotalAtk,
            .spell = SpellDamageMultiplier * _skillAuraSpellDamageMultiplier,
            .range = SkillRangeRadiusMultiplier(),
            .attackRange = TotalAttackRange};
}

bool PlayerStats::HasActiveRelicForProjectileAttack() const {
    return std::ranges::any_of(_equipped, &RelicDeliveryRules::IsDeliveryWord, &RunRelicItem::English);
}

// --- Rolls and rules ---

PlayerStats::Roll PlayerStats::RollOutgoingDamage(float baseDamage) const {
    const bool isCritical = Random::Value() < TotalCritRate;
    float goldFactor = 1.0f;
    if (GoldAttackBonusPercent > NoBonus) {
        goldFactor += GoldAttackBonusPercent * (static_cast<float>(GameManager::Instance().RunGold) / 100.0f);
    }
    return {goldFactor * baseDamage * (isCritical ? TotalCritDmg : 1.0f), isCritical};
}

float PlayerStats::ApplyHarvestBonus(float damage, const BattleUnit& target) const {
    if (TotalHarvestThreshold <= NoBonus || target.IsBoss() || !target.HasHpBar()) return damage;
    const float hp = target.HpNormalized();
    return hp > 0.0f && hp <= TotalHarvestThreshold ? std::max(damage, HarvestExecuteDamage) : damage;
}

float PlayerStats::ApplyExpGainBonus(int baseExp) const {
    return baseExp <= 0 ? 0.0f : static_cast<float>(baseExp) * (1.0f + ExpBonusPercent);
}

float PlayerStats::MitigateIncomingSpellDamage(float damage) const {
    return damage * (1.0f - TotalSpellDamageTakenReduction());
}

int LevelProgression::GetExpNeededForLevel(int level) {
    return Math::RoundToInt(BaseExp * std::pow(ExpGrowth, static_cast<float>(level - 1)));
}
