/*
 * Turns a used item into an instant effect, a gradual heal or a timed bonus. Heals and bonuses
 * wait in two lists that OnFrame works through, heals by game time and bonuses by real time. A
 * bonus is added to PlayerStats once at the start, and the same number is subtracted at the end.
 * Both lists report their remaining time to the indicators over the player's head.
 */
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

void PlayerPotionEffects::OnCreate() { Node().GetOrAdd<PlayerDurationBuffIndicators>(); }

void PlayerPotionEffects::Begin(ItemType type) {
    // BeginHeal and Strengthen use _stats without a check of their own and rely on this one.
    if (!_stats) return;
    const PlayerTotals& totals = _stats->Totals();
    const ItemMeta::Item& item = ItemMeta::Of(type);
    switch (type) {
        case ItemType::SmallHpPotion:
        case ItemType::LargeHpPotion: return BeginHeal(type);
        case ItemType::SmallManaPotion:
        case ItemType::LargeManaPotion:
            if (_mana) _mana->RestorePercent(item.share);
            return;
        // A share of what the player has when it is drunk …
        case ItemType::AttackPotion:
            // The bonus is a fixed number from here on: with a total attack of 50 and a share of
            // 0.2 it is 10, even if the total changes while the potion works.
            return Strengthen(type, &PlayerTotals::WeaponAtkBonus, totals.TotalAtk * item.share);
        case ItemType::DefensivePotion: return Strengthen(type, &PlayerTotals::DefBonus, totals.TotalDef * item.share);
        // … and one that follows later changes.
        case ItemType::SpeedPotion: return Strengthen(type, &PlayerTotals::MoveSpeedBonusPercent, item.share);
        case ItemType::AttackSpeedPotion: return Strengthen(type, &PlayerTotals::WeaponSpeedBonusPercent, item.share);
        case ItemType::HintScroll: return BattleNotices::HintScrollUsed();
        case ItemType::ExpScroll: GameManager::Instance().RunExp += item.exp; return;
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
    _heals.push_back({.total = _health->MaxHp() * ItemMeta::Of(type).share,
                      .duration = ConsumableBuffRules::ScaledDuration(type, _stats->Totals().TotalDurationPercent)});
}

void PlayerPotionEffects::HealLittleByLittle(float delta) {
    if (_heals.empty()) return;
    float remaining = 0.0f;
    for (Heal& heal : _heals) {
        if (delta > 0.0f && _health && !_health->IsDead()) {
            heal.elapsed += delta;
            // What was given so far goes in and is then increased by the new part, so the heal
            // keeps count of its progress toward the total.
            const float amount = HpPotionHeal::AdvanceChunk(heal.total, heal.duration, heal.elapsed, heal.healed);
            heal.healed += amount;
            _health->Heal(amount, false);
            BattlePlayerSideThreatQueries::ForEachRegisteredThreat(
                [amount](BattleUnit& summon) { summon.OnOwnerHealed(amount); });
        }
        // All heals share one icon, which shows the one that lasts longest: with 1.5 and 4 seconds
        // left it counts from 4.
        remaining = std::max(remaining, heal.duration - heal.elapsed);
    }
    // Heals end with the player's death. Heal would raise even a dead player, and a rest that was
    // kept would go on working after a revival.
    if (!_health || _health->IsDead()) _heals.clear();
    std::erase_if(_heals, [](const Heal& heal) { return heal.elapsed >= heal.duration; });
    // When the last heal has ended this passes 0 and removes the icon. It has to happen in this
    // same call, because the next one returns at the top.
    _indicators->SetRemaining(ItemType::SmallHpPotion, _heals.empty() ? 0.0f : remaining);
}

// --- Strengthening ---

void PlayerPotionEffects::Strengthen(ItemType type, float PlayerTotals::*total, float bonus) {
    const float seconds = ConsumableBuffRules::ScaledDuration(type, _stats->Totals().TotalDurationPercent);
    const auto running = std::ranges::find(_buffs, type, &Buff::type);
    if (running != _buffs.end()) {
        // A second potion changes the time alone. The bonus stays as it was first worked out, so
        // it must not be added again.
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
        // Subtracts the stored bonus, not a newly computed one, so the stat returns to where it
        // was. The entry is erased right after the loop, so this happens once for each buff.
        if (buff.remaining <= 0.0f) _stats->AddBonus(buff.total, -buff.bonus);
    }
    std::erase_if(_buffs, [](const Buff& buff) { return buff.remaining <= 0.0f; });
}

void PlayerPotionEffects::OnDisable() {
    for (const Buff& buff : _buffs) {
        if (_stats) _stats->AddBonus(buff.total, -buff.bonus);  // neighbours may be gone already
    }
    // With the lists empty, a later OnFrame or OnDisable can't subtract the same bonuses again.
    _buffs.clear();
    _heals.clear();
}
