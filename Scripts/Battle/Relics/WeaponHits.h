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

// One whole blow of the weapon that the context names: executes if it may, and a kill heals.
void Strike(const SceneNode& player, BattleUnit& target, WeaponBlow blow, const CombatImpactContext& context);

// --- Its parts, for weapons that leave some of them out ---
void HealOnKill(const SceneNode& player);
void TrimSkillCooldowns(const SceneNode& player);
// Only relics that promise a push give one. It replaces the weaker one of the blow itself and goes its way.
void Push(const SceneNode& player, BattleUnit& target, const CombatImpactContext& blow, bool isCritical);

}  // namespace WeaponHits

// For weapons that stay on their enemies: only the first hit on each one shortens the cooldowns.
class FirstHitCooldownTrim {
public:
    void OnHit(const SceneNode& player, const BattleUnit& target) {
        if (_known.insert(target.Id()).second) WeaponHits::TrimSkillCooldowns(player);
    }

private:
    std::unordered_set<uint32_t> _known;
};
