/*
 * Measures units against the player and picks those within reach. Melee counts the gap between the
 * two bodies, everything else the distance between their centres. FindNearest ranks units by the
 * same kind of distance that IsValid checks, and both searches walk the registry anew on each
 * call.
 */
#include "Battle/Relics/AttackTargets.h"

#include <algorithm>

#include "Battle/Relics/MeleeRangeQuery.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Engine/Physics/Collider.h"

namespace {

// Without a shape a unit is a point.
Bounds BodyOf(const SceneNode& unit) {
    const auto* shape = unit.GetInChildren<Collider>();
    return shape ? shape->WorldBounds() : Bounds{unit.Position(), unit.Position()};
}

bool IsInMeleeReach(const SceneNode& player, const BattleUnit& unit, float range) {
    return MeleeRangeQuery::IsWithinAabbSurfaceRange(BodyOf(player), BodyOf(unit.Node()), range);
}

bool IsValid(const SceneNode& player, const BattleUnit& unit, const AttackReach& reach) {
    if (!BattleEnemyQueries::IsTarget(unit) || unit.IsPlayer() || unit.IsPlayerSummon()) return false;
    if (reach.IsMelee) return IsInMeleeReach(player, unit, reach.Range);
    return !unit.IsHiddenFromAim() &&
           MeleeRangeQuery::IsWithinCenterRange(player.Position(), unit.Node().Position(), reach.Range);
}

}  // namespace

BattleUnit* AttackTargets::FindNearest(const SceneNode& player, const AttackReach& reach,
                                       std::span<BattleUnit* const> exclude) {
    const Vector2 from = player.Position();
    const Bounds body = BodyOf(player);
    BattleUnit* nearest = nullptr;
    float best = 0.0f;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        // Squares are enough, because these values are only compared with one another; the range
        // is left to IsValid.
        const float distance = reach.IsMelee ? MeleeRangeQuery::AabbSurfaceGapSq(body, BodyOf(unit.Node()))
                                             : SqrDistance(from, unit.Node().Position());
        // A tie keeps the unit found first. The best distance changes only after all checks, so a
        // nearer unit that is invalid or excluded doesn't shut out one farther away.
        if ((nearest && distance >= best) || !IsValid(player, unit, reach)) return;
        if (std::ranges::find(exclude, &unit) != exclude.end()) return;
        best = distance;
        nearest = &unit;
    });
    return nearest;
}

std::vector<BattleUnit*> AttackTargets::FindAllInMeleeReach(const SceneNode& player, float range) {
    std::vector<BattleUnit*> found;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        if (BattleEnemyQueries::IsTarget(unit) && IsInMeleeReach(player, unit, range)) found.push_back(&unit);
    });
    return found;
}

// A unit without a collider has a body of no size, so this gives its position.
Vector2 AttackTargets::AimPoint(const BattleUnit& unit) { return BodyOf(unit.Node()).Center(); }
