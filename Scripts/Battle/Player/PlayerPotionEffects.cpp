#include "Battle/Player/PlayerPotionEffects.h"

#include <algorithm>

#include "Battle/Player/PlayerDurationBuffIndicators.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleNotices.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Core/RelicDurationRules.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float SmallManaShare = 0.4f, LargeManaShare = 0.8f;
constexpr int ExpScrollExp = 200;

constexpr float AttackBonus = 0.25f, DefenseBonus = 0.3f;    // shares of the player's own numbers when it is drunk
constexpr float SpeedBonus = 0.3f, AttackSpeedBonus = 0.5f;  // these follow later changes of the player's numbers

}  // namespace

void PlayerPotionEffects::OnCreate() { Node().GetOrAdd<PlayerDurationBuffIndicators>(); }

void PlayerPotionEffects::Begin(ItemType type) {
    if (!_stats) return;
    const PlayerTotals& totals = _stats->Totals();
    switch (type) {
        case ItemType::SmallHpPotion:
        case ItemType::LargeHpPotion: return BeginHeal(type);
        case ItemType::SmallManaPotion:
            if (_mana) _mana->RestorePercent(SmallManaShare);
            return;
        case ItemType::LargeManaPotion:
            if (_mana) _mana->RestorePercent(LargeManaShare);
            return;
        case ItemType::AttackPotion:
            return Strengthen(type, &PlayerTotals::WeaponAtkBonus, totals.TotalAtk * AttackBonus);
        case ItemType::SpeedPotion: return Strengthen(type, &PlayerTotals::MoveSpeedBonusPercent, SpeedBonus);
        case ItemType::AttackSpeedPotion:
            return Strengthen(type, &PlayerTotals::WeaponSpeedBonusPercent, AttackSpeedBonus);
        case ItemType::DefensivePotion:
            return Strengthen(type, &PlayerTotals::DefBonus, totals.TotalDef * DefenseBonus);
        case ItemType::HintScroll: return BattleNotices::HintScrollUsed();
        case ItemType::ExpScroll: GameManager::Instance().RunExp += ExpScrollExp; return;
        case ItemType::RevivalPotion:
        case ItemType::GoldBag: return;
    }
}

void PlayerPotionEffects::OnFrame() {
    HealLittleByLittle(Clock::Delta());
    RunDownBuffs(Clock::RealDelta());
}

// --- Healing, on the game clock. Several potions work at the same time. ---

void PlayerPotionEffects::BeginHeal(ItemType type) {
    if (!_health) return;
    _heals.push_back({.total = _health->MaxHp() * ItemMeta::Of(type).heals,
                      .duration = ConsumableBuffRules::ScaledDuration(type, _stats->Totals().TotalDurationPercent)});
}

void PlayerPotionEffects::HealLittleByLittle(float delta) {
    if (_heals.empty()) return;
    float remaining = 0.0f;
    for (Heal& heal : _heals) {
        if (delta > 0.0f && _health && !_health->IsDead()) {
            heal.elapsed += delta;
            const float amount = HpPotionHeal::AdvanceChunk(heal.total, heal.duration, heal.elapsed, heal.healed);
            heal.healed += amount;
            _health->Heal(amount, false);
            BattlePlayerSideThreatQueries::ForEachRegisteredThreat(
                [amount](BattleUnit& summon) { summon.OnOwnerHealed(amount); });
        }
        remaining = std::max(remaining, heal.duration - heal.elapsed);
    }
    if (!_health || _health->IsDead()) _heals.clear();
    std::erase_if(_heals, [](const Heal& heal) { return heal.elapsed >= heal.duration; });
    _indicators->SetRemaining(ItemType::SmallHpPotion, _heals.empty() ? 0.0f : remaining);
}

// --- Strengthening ---

void PlayerPotionEffects::Strengthen(ItemType type, float PlayerTotals::*total, float bonus) {
    const float seconds = ConsumableBuffRules::ScaledDuration(type, _stats->Totals().TotalDurationPercent);
    const auto running = std::ranges::find(_buffs, type, &Buff::type);
    if (running != _buffs.end()) {
        running->remaining = RelicDurationRules::ExtendRemain(running->remaining, seconds);
        return;
    }
    _buffs.push_back({type, seconds, total, bonus});
    _stats->AddBonus(total, bonus);
}

void PlayerPotionEffects::RunDownBuffs(float delta) {
    for (Buff& buff : _buffs) {
        buff.remaining -= delta;
        _indicators->SetRemaining(buff.type, buff.remaining);
        if (buff.remaining <= 0.0f) _stats->AddBonus(buff.total, -buff.bonus);
    }
    std::erase_if(_buffs, [](const Buff& buff) { return buff.remaining <= 0.0f; });
}

void PlayerPotionEffects::OnDisable() {
    for (const Buff& buff : _buffs) {
        if (_stats) _stats->AddBonus(buff.total, -buff.bonus);  // neighbours may be gone already
    }
    _buffs.clear();
    _heals.clear();
}
