// The enemies that are in play: letter monsters, bosses and crystals join it when they are made and leave it with their
// death. It goes with the scene.
#pragma once

#include <span>
#include <vector>

#include "Battle/Units/UnitList.h"

namespace BattleEnemyRegistry {

UnitList& Units();

void Register(BattleUnit* unit);
inline void Unregister(BattleUnit* unit) { Units().Remove(unit); }
inline int ActiveCount() { return Units().Count(); }
const std::vector<Ref<BattleUnit>>& Bosses();  // listed apart, because every hit alerts them
// The newest first. `action` may do anything: see UnitList.
template <class Action>
void ForEach(Action action) {
    Units().ForEach(std::move(action));
}

}  // namespace BattleEnemyRegistry

// Finds targets for the player's side, nearer than `maxRange`. Of equally near units it takes the one that joined later.
namespace BattleEnemyQueries {

// Living, not charmed.
bool IsTarget(const BattleUnit& unit);
BattleUnit* FindNearestEnemy(Vector2 from, float maxRange, std::span<BattleUnit* const> exclude = {});
std::vector<BattleUnit*> CollectNearestEnemies(Vector2 from, float maxRange, int count,
                                               std::span<BattleUnit* const> exclude = {});

}  // namespace BattleEnemyQueries
