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

// Shares of the player's own numbers.
constexpr float AttackBonus = 0.25f;
constexpr float SpeedBonus = 0.3f;
constexpr float AttackSpeedBonus = 0.5f;
constexpr float DefenseBonus = 0.3f;

// A word is hunted until it falls, not until its ceremony is over.
std::string WhyNoHint() {
    const GameManager& run = GameManager::Instance();
    const std::vector<int>& words = run.RunTaskWordIds;
    const auto task = static_cast<size_t>(run.CurrentTaskIndex);
    if (words.empty()) return "";
    const bool hasFallen = task < words.size() && std::ranges::count(run.BossCompletedWordIds, words[task]) > 0;
    if (task + (hasFallen ? 1 : 0) >= words.size()) return "所有任务已结束，提示卷轴不再有用";
    return hasFallen ? "BOSS 已被击败，下个任务再用吧" : "";
}

}  // namespace

void PlayerPotionEffects::OnCreate() { Node().GetOrAdd<PlayerDurationBuffIndicators>(); }

std::string PlayerPotionEffects::WhyUseless(ItemType type) const {
    const bool isGrownUp = GameManager::Instance().PlayerLevel >= LevelProgression::HighestLevel;
    switch (type) {
        case ItemType::SmallHpPotion:
        case ItemType::LargeHpPotion: return IsAnybodyHurt() ? "" : "生命已满";
        case ItemType::SmallManaPotion:
        case ItemType::LargeManaPotion: return _mana && _mana->ManaNormalized() >= 1.0f ? "法力已满" : "";
        case ItemType::HintScroll: return WhyNoHint();
        case ItemType::ExpScroll: return isGrownUp ? "已达最高等级，经验卷轴不再有用" : "";
        case ItemType::RevivalPotion: return "倒下时会自动生效";
        default: return "";
    }
}

void PlayerPotionEffects::Begin(ItemType type) {
    if (!_stats) return;
    switch (type) {
        case ItemType::SmallHpPotion:
        case ItemType::LargeHpPotion: return BeginHeal(type);
        case ItemType::SmallManaPotion:
            if (_mana) _mana->RestorePercent(SmallManaShare);
            return;
        case ItemType::LargeManaPotion:
            if (_mana) _mana->RestorePercent(LargeManaShare);
            return;
        case ItemType::AttackPotion: return Strengthen(type, &PlayerTotals::WeaponAtkBonusPercent, AttackBonus);
        case ItemType::SpeedPotion: return Strengthen(type, &PlayerTotals::MoveSpeedBonusPercent, SpeedBonus);
        case ItemType::AttackSpeedPotion:
            return Strengthen(type, &PlayerTotals::WeaponSpeedBonusPercent, AttackSpeedBonus);
        case ItemType::DefensivePotion: return Strengthen(type, &PlayerTotals::DefBonusPercent, DefenseBonus);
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

bool PlayerPotionEffects::IsAnybodyHurt() const {
    bool isHurt = !_health || _health->HpNormalized() < 1.0f;
    BattlePlayerSideThreatQueries::ForEachRegisteredThreat(
        [&isHurt](const BattleUnit& summon) { isHurt = isHurt || summon.NeedsOwnersPotion(); });
    return isHurt;
}

// The duration bonus is no use here: it would only make the same amount come later.
void PlayerPotionEffects::BeginHeal(ItemType type) {
    if (!_health) return;
    const ItemMeta::Item& potion = ItemMeta::Of(type);
    _heals.push_back({.total = _health->MaxHp() * potion.heals, .duration = potion.seconds});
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

void PlayerPotionEffects::Strengthen(ItemType type, float PlayerTotals::*total, float share) {
    const float seconds = ConsumableBuffRules::ScaledDuration(type, _stats->Totals().TotalDurationPercent);
    const auto running = std::ranges::find(_buffs, type, &Buff::type);
    if (running != _buffs.end()) {
        running->remaining = RelicDurationRules::ExtendRemain(running->remaining, seconds);
        return;
    }
    _buffs.push_back({type, seconds, total, share});
    _stats->AddBonus(total, share);
}

void PlayerPotionEffects::RunDownBuffs(float delta) {
    for (Buff& buff : _buffs) {
        buff.remaining -= delta;
        _indicators->SetRemaining(buff.type, buff.remaining);
        if (buff.remaining <= 0.0f) _stats->AddBonus(buff.total, -buff.share);
    }
    std::erase_if(_buffs, [](const Buff& buff) { return buff.remaining <= 0.0f; });
}

void PlayerPotionEffects::OnDisable() {
    for (const Buff& buff : _buffs) {
        if (_stats) _stats->AddBonus(buff.total, -buff.share);  // neighbours may be gone already
    }
    _buffs.clear();
    _heals.clear();
}
