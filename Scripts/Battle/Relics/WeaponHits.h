// What the player's weapons have in common when they hit: the weak are executed, kills heal, hits shorten the cooldowns
// of skills and push. `player` is who wields the weapon.
#pragma once

#include <unordered_set>

#include "Battle/Units/CombatImpact.h"

struct WeaponBlow {
    float Damage = 0.0f;
    bool IsCritical = false;
};

namespace WeaponHits {

// A full hit by the weapon that the context names: with the execute bonus, and a kill heals the player.
void Strike(const SceneNode& player, BattleUnit& target, WeaponBlow blow, const CombatImpactContext& context);

// --- Single effects, for weapons that don't have all of them ---
void HealOnKill(const SceneNode& player);
void TrimSkillCooldowns(const SceneNode& player);
// Only with a knockback bonus. Replaces the weaker recoil of the hit itself, in the same direction.
void Push(const SceneNode& player, BattleUnit& target, const CombatImpactContext& blow, bool isCritical);

}  // namespace WeaponHits

// For weapons that hit the same enemy again and again: only the first hit on each one shortens the cooldowns.
class FirstHitCooldownTrim {
public:
    void OnHit(const SceneNode& player, const BattleUnit& target) {
        if (_known.insert(target.Id()).second) WeaponHits::TrimSkillCooldowns(player);
    }

private:
    std::unordered_set<uint32_t> _known;
};
