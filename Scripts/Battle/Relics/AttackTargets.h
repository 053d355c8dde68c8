// Which units the automatic attack and its weapons may aim at, and the nearest of them. Crystals are among them.
#pragma once

#include <span>
#include <vector>

#include "Battle/Units/BattleUnit.h"

struct AttackReach {
    float Range = 0.0f;
    bool IsMelee = false;  // a swung blade reaches from body to body and finds the hidden
};

namespace AttackTargets {

BattleUnit* FindNearest(const SceneNode& player, const AttackReach& reach, std::span<BattleUnit* const> exclude = {});
std::vector<BattleUnit*> FindAllInMeleeReach(const SceneNode& player, float range);
Vector2 AimPoint(const BattleUnit& unit);  // the middle of its body

}  // namespace AttackTargets
