// The player's attributes, and every number that follows from them and from the equipped relics. Rebuilt as a whole when
// something changes. Bonuses of potions survive a rebuild: AddBonus.
#pragma once

#include <vector>

#include "Core/RunRecords.h"
#include "Engine/Scene/Component.h"
#include "Word/RelicGunMods.h"

class BattleUnit;
class SkillLoadout;
struct SkillCaster;

enum class BaseAttributeType { Agility = 0, Intelligence = 1, Strength = 2 };

// Names ending in Percent hold fractions: 0.1 is 10 %. Caps are applied where it says so.
struct PlayerTotals {
    float TotalAtk = 0.0f;
    float TotalAttackSpeed = 0.0f;  // volleys a second, capped
    float TotalMoveSpeed = 0.0f;    // units a second, capped
    float TotalMaxHp = 0.0f;
    float TotalHpRegen = 0.0f;   // a second
    float TotalCritRate = 0.0f;  // 0..1
    float TotalCritDmg = 0.0f;   // multiplies
    float TotalAttackRange = 0.0f;
    float TotalDef = 0.0f;
    float TotalResist = 0.0f;
    float SpellDamageMultiplier = 0.0f;
    float TotalMaxMana = 0.0f;
    float ManaRegenPerSec = 0.0f;
    RelicGunMods EquippedGunMods;
    bool GunFeedsSecondDelivery = false;
    float HitCooldownCutSeconds = 0.0f;  // off running cooldowns for each hit
    int RelicCapacityBonus = 0;
    float TotalDurationPercent = 0.0f;
    float OnKillHealHpPercent = 0.0f;
    float ExpBonusPercent = 0.0f;
    float GoldBonusPercent = 0.0f;
    float TotalSpellingChallengeChanceBonus = 0.0f;  // capped
    float DropRateBonusPercent = 0.0f;               // capped
    float GoldAttackBonusPercent = 0.0f;             // for every 100 gold of the run
    float KillHealHpPercent = 0.0f, KillHealMpPercent = 0.0f;
    float ChallengeGoldBonus = 0.0f, DiamondDropRateBonusPercent = 0.0f;
    float DebuffBurdenReduction = 0.0f;
    float TotalSkillRange = 0.0f;
    float TotalHarvestThreshold = 0.0f;  // share of hit points below which a blow executes, capped
    float KnockbackBonus = 0.0f;
    float SummonDamageBonusPercent = 0.0f;
    float ShopPriceMultiplier = 1.0f;

    // What only potions give. Summons and skills have none of it.
    float WeaponAtkBonus = 0.0f, DefBonus = 0.0f;
    float WeaponSpeedBonusPercent = 0.0f, MoveSpeedBonusPercent = 0.0f;

    bool operator==(const PlayerTotals&) const = default;
};

class PlayerStats : public Component {
public:
    static constexpr float BaseAttackRange = 14.0f;
    static constexpr float HarvestExecuteDamage = 1'000'000'000.0f;  // hits of this and more count as executions

    // --- Rebuilding ---
    void RebuildFromEquippedRelics(std::vector<RunRelicItem> equipped, int vocabId);
    void Rebuild();  // with the same relics: after a change of skills
    void AddBaseAttribute(BaseAttributeType type, int amount);

    // A bonus for a while, which survives rebuilds: AddBonus(&PlayerTotals::GoldBonusPercent, 1.0f). To end it, the
    // caller adds the same amount with a minus.
    void AddBonus(float PlayerTotals::*total, float amount);

    const PlayerTotals& Totals() const { return _totals; }
    int Agility() const { return _agility; }
    int Intelligence() const { return _intelligence; }
    int Strength() const { return _strength; }
    float SkillAuraMpCostMultiplier() const { return _skillAuraMpCostMultiplier; }

    float WeaponAtk() const { return _totals.TotalAtk + _totals.WeaponAtkBonus; }
    float EffectiveDef() const { return _totals.TotalDef + _totals.DefBonus; }
    float TotalEvasionChance() const;
    float TotalSpellDamageTakenReduction() const;
    float TotalDebuffBurdenReduction() const;
    float SkillRangeRadiusMultiplier() const;
    SkillCaster AsSkillCaster() const;  // the numbers that skills use
    float AttackRangeForDelivery(bool gunFed) const { return gunFed ? _totals.TotalAttackRange : BaseAttackRange; }

    // --- Rolls and rules ---
    struct Roll {
        float damage = 0.0f;
        bool isCritical = false;
    };
    Roll RollOutgoingDamage(float baseDamage) const;
    Roll RollWeaponDamage() const { return RollOutgoingDamage(WeaponAtk()); }
    float ApplyHarvestBonus(float damage, const BattleUnit& target) const;  // the execute rule
    float ApplyExpGainBonus(int baseExp) const;
    float MitigateIncomingSpellDamage(float damage) const;

private:
    struct Bonus {
        float PlayerTotals::*total;
        float amount;
    };

    void ResetToCore();
    void Accumulate(const RelicStats& relic);
    void ApplyGunChannel(const std::vector<RelicStats>& relics);
    void ApplySkillAuras();
    void ApplyCaps();
    void TellNeighbours();

    PlayerTotals _totals;
    std::vector<Bonus> _bonuses;          // in _totals as well
    std::vector<RunRelicItem> _equipped;  // as of the last rebuild
    int _agility = 15, _intelligence = 15, _strength = 15;
    float _attackSpeedBase = 1.0f, _attackRangePct = 0.0f;
    float _evasionChanceRaw = 0.0f, _spellMitigationRaw = 0.0f;
    float _skillAuraSpellDamageMultiplier = 1.0f, _skillAuraMpCostMultiplier = 1.0f;
};

// Experience to get from one level to the next.
namespace LevelProgression {

inline constexpr int HighestLevel = 20;
int GetExpNeededForLevel(int level);

}  // namespace LevelProgression
