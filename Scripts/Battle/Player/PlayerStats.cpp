/*
 * Turns the three attributes and the worn relics into one PlayerTotals. A rebuild runs in a fixed
 * order: core values from the attributes, sums over the relics, gun mods, skill auras, caps, then
 * the amounts of AddBonus, and at the end the neighbouring components are told. Nothing is
 * subtracted when a relic comes off, since the totals start afresh each time. The const methods
 * further down read the finished totals, and clamp, scale or roll on the way out.
 */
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
#include "Word/RelicWordLookup.h"

namespace {

constexpr float BaseAttackSpeed = 1.0f;
constexpr float BaseMoveSpeed = 5.0f;
constexpr float BaseCritRate = 0.05f;
constexpr float BaseCritDmg = 2.0f;

// Evasion, spell mitigation and debuff burden are clamped when they are read; the limits on crit
// rate, harvest, attack speed and move speed are applied in ApplyCaps.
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
    // The parameter is a copy, so Rebuild can hand in _equipped itself without moving the list
    // onto itself.
    _equipped = std::move(equipped);
    ResetToCore();
    std::vector<RelicStats> relics;
    for (const RunRelicItem& relic : _equipped) {
        if (relic.English.empty()) continue;
        relics.push_back(WordRelicCalculator::Calculate(relic.English, RelicWordLookup::ResolvePos(relic, vocabId),
                                                        relic.QualityTier));
        Accumulate(relics.back());
    }
    // Needs the stats of all relics, and must come before ApplyCaps, which reads the fire rate
    // from EquippedGunMods.
    ApplyGunChannel(relics);
    ApplySkillAuras();
    if (auto* skills = Get<SkillLoadout>()) skills->SetCooldownReductionFraction(0.0f);
    ApplyCaps();
    // After the caps, so a bonus may lift a total above its limit: a move speed capped at 25 with
    // a bonus of 3 becomes 28. AddBonus adds to the capped totals too, so the value doesn't jump
    // at the next rebuild.
    for (const Bonus& bonus : _bonuses) _totals.*bonus.total += bonus.amount;
    TellNeighbours();
}

// The relics are those of the last rebuild, but the vocabulary is the one current now.
void PlayerStats::Rebuild() { RebuildFromEquippedRelics(_equipped, GameManager::Instance().CurrentVocabId); }

// Only the attribute is stored here; all that depends on it follows from the full rebuild.
void PlayerStats::AddBaseAttribute(BaseAttributeType type, int amount) {
    switch (type) {
        case BaseAttributeType::Agility: _agility += amount; break;
        case BaseAttributeType::Intelligence: _intelligence += amount; break;
        case BaseAttributeType::Strength: _strength += amount; break;
    }
    Rebuild();
}

// Keeps one entry for each total and merges further amounts into it, so a later negative amount
// cancels the earlier one. The total is changed in place, which spares a rebuild.
void PlayerStats::AddBonus(float PlayerTotals::*total, float amount) {
    const auto known = std::ranges::find(_bonuses, total, &Bonus::total);
    if (known != _bonuses.end()) known->amount += amount;
    else _bonuses.push_back({total, amount});
    _totals.*total += amount;
    TellNeighbours();
}

void PlayerStats::ResetToCore() {
    const auto agility = static_cast<float>(_agility);
    const auto intelligence = static_cast<float>(_intelligence);
    const auto strength = static_cast<float>(_strength);

    // Also resets the fields not set below, such as ShopPriceMultiplier to 1. Without it, the sums
    // of Accumulate would grow with every rebuild.
    _totals = {};
    _totals.TotalAtk = 8.0f + 1.2f * strength + 0.4f * agility;
    _totals.TotalMaxHp = 60.0f + 10.0f * strength;
    _totals.TotalHpRegen = 0.1f * strength;
    _totals.TotalDef = 2.0f + 0.8f * agility;
    // Kept apart from the totals, because the final attack speed also needs the fire rate of the
    // gun mods.
    _attackSpeedBase = BaseAttackSpeed + 0.018f * agility;
    _totals.TotalMoveSpeed = BaseMoveSpeed + 0.1f * agility;
    _totals.TotalResist = 1.0f + 0.4f * intelligence;
    _totals.SpellDamageMultiplier = 1.0f + 0.018f * intelligence;
    _totals.TotalMaxMana = 40.0f + 6.0f * intelligence;
    _totals.ManaRegenPerSec = 0.35f + 0.06f * intelligence;
    _totals.TotalCritRate = BaseCritRate;
    _totals.TotalCritDmg = BaseCritDmg;
    _attackRangePct = _evasionChanceRaw = _spellMitigationRaw = 0.0f;
}

// Without the relic's bonuses for shots: ApplyGunChannel adds those.
void PlayerStats::Accumulate(const RelicStats& relic) {
    _totals.TotalAtk += relic.Atk;
    _totals.TotalMoveSpeed += relic.MoveSpeed;
    _totals.TotalMaxHp += relic.Hp;
    _totals.TotalHpRegen += relic.HpRegen;
    _totals.TotalCritRate += relic.CritRate;
    // Adds to the multiplier: 0.5 on a relic turns 2.0 into 2.5.
    if (relic.CritDmg > NoBonus) _totals.TotalCritDmg += relic.CritDmg;
    // Only gathers the fraction; ApplyCaps multiplies the base range by it once all relics are
    // counted.
    _attackRangePct += relic.AttackRange;
    _totals.TotalDef += relic.Def;
    _spellMitigationRaw += relic.Resist;  // a share of spell damage, no resist value
    _evasionChanceRaw += relic.EvasionChance;
    _totals.TotalHarvestThreshold += relic.Harvest;
    _totals.OnKillHealHpPercent += relic.OnKillHealHpPercent;
    _totals.ExpBonusPercent += relic.ExpBonusPercent;
    _totals.GoldBonusPercent += relic.GoldBonusPercent;
    _totals.TotalSpellingChallengeChanceBonus += relic.SpellingChallengeChanceBonus;
    _totals.DropRateBonusPercent += relic.DropRateBonusPercent;
    _totals.GoldAttackBonusPercent += relic.GoldAttackBonusPercent;
    _totals.KillHealHpPercent += relic.KillHealHpPercent;
    _totals.KillHealMpPercent += relic.KillHealMpPercent;
    _totals.ChallengeGoldBonus += relic.ChallengeGoldBonus;
    _totals.DiamondDropRateBonusPercent += relic.DiamondDropRateBonusPercent;
    _totals.DebuffBurdenReduction += relic.DebuffBurdenReduction;
    _totals.KnockbackBonus += relic.KnockbackBonus;
    _totals.SummonDamageBonusPercent += relic.SummonDamageBonusPercent;
    // Factors of several relics multiply: 0.9 and 0.9 give 0.81. The lower limit keeps a factor of
    // zero or less from making the whole product zero or negative.
    _totals.ShopPriceMultiplier *= std::max(relic.ShopPriceMultiplier, SmallestShopPriceFactor);
    _totals.SpellDamageMultiplier += relic.SkillPower;
    _totals.TotalSkillRange += relic.SkillRange;
    _totals.HitCooldownCutSeconds += relic.HitCooldownCutSeconds;
    _totals.RelicCapacityBonus += relic.RelicCapacityBonus;
}

void PlayerStats::ApplyGunChannel(const std::vector<RelicStats>& relics) {
    _totals.EquippedGunMods = RelicGunChannel::SumFromStats(relics);
    _totals.GunFeedsSecondDelivery = RelicGunChannel::AnyJ(relics);
    _totals.TotalDurationPercent = _totals.EquippedGunMods.DurationPercent;
}

// Works out both factors anew from the skills in the slots. Spell bonuses add up, while mana cost
// factors multiply. Without a loadout both stay at a neutral 1, because they are reset before the
// early return.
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

// Besides limiting sums, this computes attack range and attack speed, which have no value in the
// totals until now. Range has no cap: a fraction of 0.25 gives 14 * 1.25 = 17.5.
void PlayerStats::ApplyCaps() {
    _totals.TotalCritRate = std::min(_totals.TotalCritRate, MaxCritRate);
    _totals.TotalAttackRange = BaseAttackRange * (1.0f + _attackRangePct);
    _totals.TotalHarvestThreshold = std::min(_totals.TotalHarvestThreshold, MaxHarvestThreshold);
    _totals.DropRateBonusPercent = std::min(_totals.DropRateBonusPercent, WordRelicCalculator::MaxDropRateBonus);
    _totals.TotalSpellingChallengeChanceBonus =
        std::min(_totals.TotalSpellingChallengeChanceBonus, WordRelicCalculator::MaxSpellingChallengeChance);
    // A base of 1.27 with a fire rate bonus of 0.5 gives 1.905 volleys a second. The limit is
    // applied twice: to the base before the bonus, and to the product.
    const float fireRate = 1.0f + _totals.EquippedGunMods.FireRatePercent;
    _totals.TotalAttackSpeed =
        std::min(std::min(_attackSpeedBase, MaxTotalAttackSpeed) * fireRate, MaxTotalAttackSpeed);
    _totals.TotalMoveSpeed = std::min(_totals.TotalMoveSpeed, MaxTotalMoveSpeed);
}

// Runs after a rebuild and after each AddBonus, so it must cope with being called often and with
// neighbours that are absent.
void PlayerStats::TellNeighbours() {
    if (auto* controller = Get<PlayerController>()) {
        // MoveSpeedBonusPercent isn't part of TotalMoveSpeed and works on top of the cap: 6.5 with
        // 0.2 gives 7.8.
        controller->SetMoveSpeed(_totals.TotalMoveSpeed * (1.0f + _totals.MoveSpeedBonusPercent));
    }
    if (auto* health = Get<PlayerHealth>()) health->SetMaxHp(_totals.TotalMaxHp);
    if (auto* mana = Get<PlayerMana>()) mana->SetMaxMana(_totals.TotalMaxMana, false);
    BattlePlayerSideThreatQueries::ForEachRegisteredThreat([](BattleUnit& summon) { summon.OnOwnerStatsChanged(); });
}

// --- What follows from the totals ---

float PlayerStats::TotalEvasionChance() const { return Math::Clamp(_evasionChanceRaw, 0.0f, MaxEvasionChance); }

// Relics may sum to more than the limit or to less than zero; what is returned lies between 0 and
// 0.85.
float PlayerStats::TotalSpellDamageTakenReduction() const {
    return Math::Clamp(_spellMitigationRaw, 0.0f, MaxSpellMitigation);
}

// The field in the totals stays unclamped, so use this method rather than Totals() for the
// effective share.
float PlayerStats::TotalDebuffBurdenReduction() const {
    return Math::Clamp(_totals.DebuffBurdenReduction, 0.0f, MaxDebuffBurden);
}

float PlayerStats::SkillRangeRadiusMultiplier() const {
    return CombatMitigation::SkillRangeRadiusMultiplier(_totals.TotalSkillRange);
}

// The aura's spell factor joins here and is not contained in SpellDamageMultiplier. Attack is
// TotalAtk, without WeaponAtkBonus.
SkillCaster PlayerStats::AsSkillCaster() const {
    return {.attack = _totals.TotalAtk,
            .spell = _totals.SpellDamageMultiplier * _skillAuraSpellDamageMultiplier,
            .range = SkillRangeRadiusMultiplier(),
            .attackRange = _totals.TotalAttackRange};
}

// --- Rolls and rules ---

PlayerStats::Roll PlayerStats::RollOutgoingDamage(float baseDamage) const {
    const bool isCritical = Random::Value() < _totals.TotalCritRate;
    float goldFactor = 1.0f;
    if (_totals.GoldAttackBonusPercent > NoBonus) {
        // Gold counts in proportion, not in full hundreds: a bonus of 0.1 with 250 gold gives a
        // factor of 1.25. A base of 40 then deals 50, or 100 on a critical hit that doubles.
        goldFactor += _totals.GoldAttackBonusPercent * (static_cast<float>(GameManager::Instance().RunGold) / 100.0f);
    }
    return {goldFactor * baseDamage * (isCritical ? _totals.TotalCritDmg : 1.0f), isCritical};
}

// Bosses and units without a health bar are exempt. At a threshold of 0.15 a target with exactly
// 15 % left is executed, but one already at zero is not. The damage is never lowered.
float PlayerStats::ApplyHarvestBonus(float damage, const BattleUnit& target) const {
    if (_totals.TotalHarvestThreshold <= NoBonus || target.IsBoss() || !target.HasHpBar()) return damage;
    const float hp = target.HpNormalized();
    return hp > 0.0f && hp <= _totals.TotalHarvestThreshold ? std::max(damage, HarvestExecuteDamage) : damage;
}

// The result isn't rounded: 15 with a bonus of 0.1 gives 16.5. Zero or negative experience gives
// nothing.
float PlayerStats::ApplyExpGainBonus(int baseExp) const {
    return baseExp <= 0 ? 0.0f : static_cast<float>(baseExp) * (1.0f + _totals.ExpBonusPercent);
}

// At the highest reduction, 15 of 100 damage still come through.
float PlayerStats::MitigateIncomingSpellDamage(float damage) const {
    return damage * (1.0f - TotalSpellDamageTakenReduction());
}

// Level 1 takes the base amount, and each further level 1.58 times as much before rounding: level
// 2 needs 71.89, so 72, and level 3 needs 114. HighestLevel isn't checked here.
int LevelProgression::GetExpNeededForLevel(int level) {
    return Math::RoundToInt(BaseExp * std::pow(ExpGrowth, static_cast<float>(level - 1)));
}
