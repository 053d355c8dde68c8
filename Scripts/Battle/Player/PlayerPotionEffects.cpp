#include "Battle/Player/PlayerPotionEffects.h"

#include <algorithm>

#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerController.h"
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

// Shares of the player's own numbers.
constexpr float AttackBonus = 0.25f;
constexpr float SpeedBonus = 0.3f;
constexpr float AttackSpeedBonus = 0.5f;
constexpr float DefenseBonus = 0.3f;

}  // namespace

void PlayerPotionEffects::OnCreate() { Node().GetOrAdd<PlayerDurationBuffIndicators>(); }

void PlayerPotionEffects::Begin(ItemType type) {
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
        case ItemType::SpeedPotion:
        case ItemType::AttackSpeedPotion:
        case ItemType::DefensivePotion: return BeginOrExtendBuff(type);
        case ItemType::HintScroll: return BattleNotices::HintScrollUsed();
        case ItemType::ExpScroll: GameManager::Instance().RunExp += ExpScrollExp; return;
        default: return;
    }
}

void PlayerPotionEffects::OnFrame() {
    HealLittleByLittle(Clock::Delta());
    RunDownBuffs(Clock::RealDelta());
}

// --- Healing, on the game clock. Several potions work at the same time. ---

void PlayerPotionEffects::BeginHeal(ItemType type) {
    const auto spec = HpPotionHeal::TryGetSpec(type);
    if (!_health || !spec) return;
    _heals.push_back(
        {.total = _health->MaxHp() * spec->maxHpPercent,
         .duration = ConsumableBuffRules::ScaledDuration(type, _stats ? _stats->TotalDurationPercent : 0.0f)});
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

void PlayerPotionEffects::BeginOrExtendBuff(ItemType type) {
    const float seconds = ConsumableBuffRules::ScaledDuration(type, _stats ? _stats->TotalDurationPercent : 0.0f);
    const auto running = std::ranges::find(_buffs, type, &Buff::type);
    if (running != _buffs.end()) {
        running->remaining = RelicDurationRules::ExtendRemain(running->remaining, seconds);
    } else {
        _buffs.push_back({type, seconds, Strengthen(type)});
    }
}

std::function<void()> PlayerPotionEffects::Strengthen(ItemType type) {
    switch (type) {
        case ItemType::AttackPotion: {
            const float bonus = _stats ? _stats->TotalAtk * AttackBonus : 0.0f;
            if (_attack) _attack->TempAtkBonus += bonus;
            return [this, bonus] {
                if (_attack) _attack->TempAtkBonus -= bonus;
            };
        }
        case ItemType::AttackSpeedPotion:
            if (_attack) _attack->RawTempAttackSpeedMul += AttackSpeedBonus;
            return [this] {
                if (_attack) _attack->RawTempAttackSpeedMul -= AttackSpeedBonus;
            };
        case ItemType::DefensivePotion: {
            const float bonus = _stats ? _stats->TotalDef * DefenseBonus : 0.0f;
            if (_stats) _stats->AddTempDefBonus(bonus);
            return [this, bonus] {
                if (_stats) _stats->AddTempDefBonus(-bonus);
            };
        }
        default:
            if (_stats && _controller) _controller->SetMoveSpeed(_stats->TotalMoveSpeed * (1.0f + SpeedBonus));
            return [this] {
                if (_stats && _controller) _controller->SetMoveSpeed(_stats->TotalMoveSpeed);
            };
    }
}

void PlayerPotionEffects::RunDownBuffs(float delta) {
    for (Buff& buff : _buffs) {
        buff.remaining -= delta;
        _indicators->SetRemaining(buff.type, buff.remaining);
        if (buff.remaining <= 0.0f) buff.takeBack();
    }
    std::erase_if(_buffs, [](const Buff& buff) { return buff.remaining <= 0.0f; });
}

// Neighbours may be gone already.
void PlayerPotionEffects::OnDisable() {
    for (const Buff& buff : _buffs) buff.takeBack();
    _buffs.clear();
    _heals.clear();
}
