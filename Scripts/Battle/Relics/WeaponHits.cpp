/*
 * Carries out what the player's weapons do on a hit, with bonuses read from the components of the
 * player's node. Strike is the full path: it adjusts the damage, deals it and heals the player if
 * the target died. The other functions are single steps that can be called alone. A component that
 * is absent just leaves out its own effect.
 */
#include "Battle/Relics/WeaponHits.h"

#include <algorithm>

#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/CombatImpactSignatures.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/SkillLoadout.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float WeakestPush = 2.2f;  // units a second, before the player's bonus

}  // namespace

void WeaponHits::Strike(const SceneNode& player, BattleUnit& target, WeaponBlow blow,
                        const CombatImpactContext& context) {
    // A target that was dead before is left alone. The check after the blow therefore finds only
    // kills made by this one, and no kill heals twice.
    if (target.IsDead()) return;
    const auto* stats = player.Get<PlayerStats>();
    const float damage = stats ? stats->ApplyHarvestBonus(blow.Damage, target) : blow.Damage;
    CombatImpact::Strike(target, damage, RelicDeliveryRules::FormDamageType(context.Form), blow.IsCritical, context);
    if (target.IsDead()) HealOnKill(player);
}

void WeaponHits::HealOnKill(const SceneNode& player) {
    const auto* stats = player.Get<PlayerStats>();
    if (!stats) return;
    // Both bonuses add up as fractions of the maximum: 0.02 and 0.03 with 200 HP heal 10.
    const float hp = stats->Totals().OnKillHealHpPercent + stats->Totals().KillHealHpPercent;
    auto* health = player.Get<PlayerHealth>();
    if (health && hp > 0.0f) health->HealLiving(hp * stats->Totals().TotalMaxHp, false);
    auto* mana = player.Get<PlayerMana>();
    if (mana && stats->Totals().KillHealMpPercent > 0.0f)
        mana->Restore(stats->Totals().KillHealMpPercent * stats->Totals().TotalMaxMana);
}

void WeaponHits::TrimSkillCooldowns(const SceneNode& player) {
    const auto* stats = player.Get<PlayerStats>();
    auto* skills = player.Get<SkillLoadout>();
    if (stats && skills) skills->TrimActiveCooldowns(stats->Totals().HitCooldownCutSeconds);
}

void WeaponHits::Push(const SceneNode& player, BattleUnit& target, const CombatImpactContext& blow, bool isCritical) {
    const auto* stats = player.Get<PlayerStats>();
    if (!stats || stats->Totals().KnockbackBonus <= 0.0f || target.IsDead()) return;
    const CombatImpactTier tier = CombatImpactFeedback::ResolveTier(isCritical, false);
    // The minimum applies before the bonus: with a bonus of 0.5, a recoil of 1.5 becomes 2.2 × 1.5
    // = 3.3, and one of 4 becomes 6.
    const float push = std::max(WeakestPush, CombatImpactSignatures::Resolve(blow, tier).Recoil);
    CombatImpactFeedback::ApplyRecoil(target, blow.ImpactDir, push * (1.0f + stats->Totals().KnockbackBonus));
}
