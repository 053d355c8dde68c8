/*
 * Holds the scene's enemies in a UnitList and its bosses in a second list, and searches the first
 * for targets by distance. Unregister touches only the unit list: a boss's entry stays until a
 * later boss registers after it is gone, so whoever reads Bosses has to test each reference and
 * whether that boss still lives.
 */
#include "Battle/Units/BattleEnemyRegistry.h"

#include <algorithm>

#include "Engine/Base/SharedState.h"

namespace {

struct Enemies {
    UnitList units;
    std::vector<Ref<BattleUnit>> bosses;
};
SceneState<Enemies> s_enemies;

}  // namespace

UnitList& BattleEnemyRegistry::Units() { return s_enemies->units; }

const std::vector<Ref<BattleUnit>>& BattleEnemyRegistry::Bosses() { return s_enemies->bosses; }

void BattleEnemyRegistry::Register(BattleUnit* unit) {
    Units().Add(unit);
    if (!unit || !unit->IsBoss()) return;
    // Drops references to bosses that are gone, and this one's own entry, so that registering
    // twice doesn't list it twice.
    std::erase_if(s_enemies->bosses, [unit](const Ref<BattleUnit>& boss) { return !boss || boss == unit; });
    s_enemies->bosses.emplace_back(unit);
}

bool BattleEnemyQueries::IsTarget(const BattleUnit& unit) { return !unit.IsDead() && !unit.IsCharmAlly(); }

BattleUnit* BattleEnemyQueries::FindNearestEnemy(Vector2 from, float maxRange, std::span<BattleUnit* const> exclude) {
    BattleUnit* nearest = nullptr;
    // Distances are compared squared. With a range of 5 this starts at 25; an enemy at distance 3
    // lowers it to 9, and another at 3 no longer replaces it, because equal isn't nearer.
    float best = maxRange * maxRange;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        const float distance = SqrDistance(unit.Node().Position(), from);
        if (distance >= best || !IsTarget(unit) || std::ranges::find(exclude, &unit) != exclude.end()) return;
        best = distance;
        nearest = &unit;
    });
    return nearest;
}

std::vector<BattleUnit*> BattleEnemyQueries::CollectNearestEnemies(Vector2 from, float maxRange, int count,
                                                                   std::span<BattleUnit* const> exclude) {
    std::vector<std::pair<float, BattleUnit*>> found;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        const float distance = SqrDistance(unit.Node().Position(), from);
        if (distance >= maxRange * maxRange || !IsTarget(unit)) return;
        if (std::ranges::find(exclude, &unit) == exclude.end()) found.emplace_back(distance, &unit);
    });
    // Stable, so equally near units keep the order of the walk.
    std::ranges::stable_sort(found, {}, &std::pair<float, BattleUnit*>::first);
    // A negative count becomes 0 first; converted directly to size_t it would be huge and let all
    // through. With three found, a count of 5 gives three and -1 gives none.
    found.resize(std::min(found.size(), static_cast<size_t>(std::max(count, 0))));

    std::vector<BattleUnit*> nearest;
    for (const auto& [distance, unit] : found) nearest.push_back(unit);
    return nearest;
}
