#include "Battle/Units/BattleGridPathNavigator.h"

#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleEnemyRegistry.h"

namespace {

constexpr float RecalcInterval = 0.42f;
constexpr float RecalcIntervalBusy = 0.72f;  // while many enemies live
constexpr int BusyMonsterThreshold = 18;
constexpr float GoalMoveRecalcSq = 4.84f;
constexpr float WaypointReachSq = 0.1156f;

}  // namespace

void BattleGridPathNavigator::Reset() {
    _waypoints.clear();
    _index = 0;
    _recalcTimer = 0.0f;
}

void BattleGridPathNavigator::SearchWhenDue(const BattleMap& map, Vector2 current, Vector2 goal, float deltaTime) {
    _recalcTimer -= deltaTime;
    if (_recalcTimer > 0.0f && !_waypoints.empty() && SqrDistance(goal, _lastGoal) <= GoalMoveRecalcSq) return;
    _recalcTimer = BattleEnemyRegistry::ActiveCount() >= BusyMonsterThreshold ? RecalcIntervalBusy : RecalcInterval;
    _lastGoal = goal;
    _index = 1;  // skips the first waypoint: it is the middle of the mover's own cell
    map.TryFindShortestWalkPath(current, goal, _waypoints);
}

std::optional<Vector2> BattleGridPathNavigator::MoveStep(const BattleMap* map, Vector2 current, Vector2 goal,
                                                         float maxStep, float deltaTime) {
    if (maxStep < 0.000001f || !map) return {};
    SearchWhenDue(*map, current, goal, deltaTime);

    const float reachSq = std::max(WaypointReachSq, maxStep * maxStep);  // fast units would miss a smaller circle
    while (_index < _waypoints.size() && SqrDistance(_waypoints[_index], current) <= reachSq) ++_index;
    const Vector2 way = (_index < _waypoints.size() ? _waypoints[_index] : goal) - current;
    if (way.SqrLength() < 0.00000001f) return {};

    // The next waypoint gives the direction; what counts as progress along walls is the way to the goal itself.
    const Vector2 next = map->ResolveWalkablePosition(current, way.Normalized() * maxStep, goal);
    return SqrDistance(next, current) > 1e-10f ? std::optional(next) : std::nullopt;
}
