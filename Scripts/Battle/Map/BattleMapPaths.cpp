// Finding ways and places to go: the part of BattleMap that movers and the boss's arrival rely on.
#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Battle/Map/ObstacleDetour.h"

bool BattleMap::TryFindShortestWalkPath(Vector2 fromWorld, Vector2 toWorld, std::vector<Vector2>& outWaypoints) const {
    if (!_grid.FindPath(fromWorld, toWorld, outWaypoints)) return false;
    for (const ::Rect& obstacle : _obstacleRects)
        ObstacleDetour(*this, obstacle).Lead(fromWorld, toWorld, outWaypoints);
    return true;
}

float BattleMap::EstimateWalkPathDistance(Vector2 fromWorld, Vector2 toWorld) const {
    std::vector<Vector2> path;
    if (!_grid.FindPath(fromWorld, toWorld, path) || path.size() < 2) return CaveGrid::Unreachable;
    float distance = 0.0f;
    for (size_t i = 1; i < path.size(); ++i) distance += Distance(path[i - 1], path[i]);
    return distance;
}

// --- One step along walls ---

namespace {

constexpr float Tolerance = 0.0001f;  // a step must bring a mover at least this much closer, squared

// Chooses among steps that a mover could take instead of the one it wanted.
class StepChooser {
public:
    StepChooser(const BattleMap& map, Vector2 current, std::optional<Vector2> goal)
        : _map(map), _current(current), _goal(goal) {}

    // The better of two that are walkable and improve on the goal; the first on ties and without a goal.
    std::optional<Vector2> Better(Vector2 first, Vector2 second) const {
        const bool firstCounts = Counts(first), secondCounts = Counts(second);
        if (firstCounts && secondCounts) return _goal && ToGoal(second) < ToGoal(first) ? second : first;
        if (firstCounts) return first;
        if (secondCounts) return second;
        return {};
    }

    // The best of eight directions, when it improves on the goal.
    std::optional<Vector2> BestCardinalStep(float length) const {
        if (length < 0.000001f) return {};
        std::optional<Vector2> best;
        for (int i = 0; i < 8; ++i) {
            const Vector2 pos = _current + Math::DirectionOf(static_cast<float>(i) * 45.0f) * length;
            if (_map.IsWalkableForMovement(pos) && (!best || ToGoal(pos) < ToGoal(*best))) best = pos;
        }
        return best && Improves(*best) ? best : std::nullopt;
    }

private:
    float ToGoal(Vector2 pos) const { return SqrDistance(pos, *_goal); }
    bool Improves(Vector2 pos) const { return !_goal || ToGoal(pos) < ToGoal(_current) - Tolerance; }
    bool Counts(Vector2 pos) const { return _map.IsWalkableForMovement(pos) && Improves(pos); }

    const BattleMap& _map;
    const Vector2 _current;
    const std::optional<Vector2> _goal;
};

}  // namespace

Vector2 BattleMap::ResolveWalkablePosition(Vector2 current, Vector2 delta, std::optional<Vector2> goal) const {
    if (delta.SqrLength() < 0.000001f) return current;
    if (IsWalkableForMovement(current + delta)) return current + delta;

    const StepChooser steps(*this, current, goal);
    const float length = delta.Length();
    if (goal) {
        if (const auto step = steps.BestCardinalStep(length)) return *step;
    }
    if (const auto slide = steps.Better({current.x + delta.x, current.y}, {current.x, current.y + delta.y})) {
        return *slide;
    }

    const Vector2 aside = delta.Normalized().Perpendicular() * length;
    if (const auto step = steps.Better(current + aside, current - aside)) return *step;
    return goal ? steps.BestCardinalStep(0.72f * length).value_or(current) : current;
}

// --- Where a boss appears ---

namespace {

constexpr int SampledBossPlaces = 240;  // besides the middle of every floor

// How far a boss keeps off: at a spring the player would heal without end, at the altar or the teacher it bars the way.
float RoomFromBosses(TileTag tag) {
    constexpr float PlacesToBe = 8.0f, ThingsToTake = 4.0f;
    using enum TileTag;
    if (tag == SpellingAltar || tag == RuneSpring || tag == ShopZone) return PlacesToBe;
    return tag == ChestZone || tag == CrystalField ? ThingsToTake : 0.0f;
}

}  // namespace

Vector2 BattleMap::PickWalkablePositionInRingWithMinPathDistance(Vector2 center, float minDist, float maxDist,
                                                                 Vector2 pathOrigin, float minPathDistance) const {
    std::vector<Vector2> candidates;
    for (const ::Rect& floor : _plan.floors) candidates.push_back(floor.Center());
    for (int i = 0; i < SampledBossPlaces; ++i) candidates.push_back(SamplePointFromWalkable());

    // The distances of all cells, from the player and from the start, instead of two path searches for each candidate.
    // Without a grid nothing is known and every place counts as far enough.
    const bool known = _grid.IsBuilt();
    const std::vector<float> fromPlayer = _grid.DistancesFrom(center), fromStart = _grid.DistancesFrom(pathOrigin);
    const auto isFar = [&](const std::vector<float>& distances, Vector2 pos, float least) {
        return !known || _grid.DistanceAt(distances, pos) >= least;
    };
    // A boss that is stuck, or that the player can't reach, would end the run: such places are never taken.
    std::erase_if(candidates, [&](Vector2 pos) {
        return !IsWalkableForMovement(pos) || (known && _grid.DistanceAt(fromPlayer, pos) == CaveGrid::Unreachable);
    });
    std::vector<Vector2> free = candidates;
    for (const TaggedRect& tagged : _taggedRects) {
        const float room = RoomFromBosses(tagged.Tag);
        if (room == 0.0f) continue;
        std::erase_if(free, [&](Vector2 pos) { return Distance(pos, tagged.Rect.Center()) <= room; });
    }
    if (!free.empty()) candidates = std::move(free);

    const auto nearestWithin = [&](float farthest, float leastFromPlayer, float leastFromStart) {
        std::optional<Vector2> best;
        for (const Vector2 pos : candidates) {
            const float sqr = SqrDistance(pos, center);
            if (sqr < minDist * minDist || sqr > farthest * farthest) continue;
            if (best && sqr >= SqrDistance(*best, center)) continue;
            if (isFar(fromPlayer, pos, leastFromPlayer) && isFar(fromStart, pos, leastFromStart)) best = pos;
        }
        return best;
    };

    const float leastFromPlayer = 0.55f * minDist;
    for (int pass = 0; pass <= 6; ++pass) {
        const float farthest = maxDist + 12.0f * static_cast<float>(pass);
        if (const auto place = nearestWithin(farthest, leastFromPlayer, minPathDistance)) return *place;
    }
    if (const auto place =
            nearestWithin(CaveGrid::Unreachable, std::min(leastFromPlayer, 80.0f), minPathDistance * 0.5f)) {
        return *place;
    }
    const Vector2 fallback = BossSpawnPlacement::ChooseFarthestFromPlayer(center, candidates, minDist, maxDist,
                                                                          BossSpawnPlacement::HardMinPlayerDistance);
    return Distance(fallback, center) >= 1.0f ? fallback : GetRandomPositionAwayFrom(center, minDist);
}
