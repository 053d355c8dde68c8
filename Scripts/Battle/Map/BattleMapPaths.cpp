// Finding ways and places to go: the part of BattleMap that movers and the boss's arrival rely on.
#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Engine/Physics/Shape.h"

namespace {

// Leads a way around an obstacle that the grid doesn't know: past its corners, by the shorter side.
class Detour {
public:
    Detour(const BattleMap& map, const Rect& obstacle)
        : _map(map), _body(Shape{obstacle.Center(), obstacle.Size() / 2.0f}.ShrunkBy(Touch)) {}

    // The way's own ends are where the walker is and wants to, not the middles of their cells.
    void Lead(Vector2 start, Vector2 goal, std::vector<Vector2>& way) const {
        const auto point = [&](size_t i) { return i == 0 ? start : i < way.size() ? way[i] : goal; };
        size_t before = 0, after = way.size();
        while (before < after && IsClear(point(before), point(before + 1))) ++before;
        if (before == after) return;
        while (IsClear(point(after - 1), point(after))) --after;

        // Who comes from the side needn't pass the cell before it, nor the one behind it.
        for (const size_t from : {before - (before > 0), before}) {
            for (const size_t to : {after + (after < way.size()), after}) {
                const std::vector<Vector2> around = Around(point(from), point(to));
                if (!around.empty()) return Replace(way, from + 1, to, around);
            }
        }
    }

private:
    static constexpr float Touch = 0.02f;  // who leans against it isn't in it
    static constexpr float Gap = 0.35f;    // between it and who walks past
    static constexpr float SampleSpacing = 0.3f;

    bool IsClear(Vector2 a, Vector2 b) const {
        const auto met = _body.Meet(a, (b - a).Normalized());
        return !_body.Touches(a) && (!met || *met > Distance(a, b));
    }

    // The same without a wall between them.
    bool IsFloor(Vector2 a, Vector2 b) const {
        if (!IsClear(a, b)) return false;
        const int samples = Math::CeilToInt(Distance(a, b) / SampleSpacing);
        for (int i = 1; i < samples; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(samples);
            if (!_map.IsWalkableForMovement(Math::Lerp(a, b, t))) return false;
        }
        return true;
    }

    // What lies between two places of the way gives way to something else.
    static void Replace(std::vector<Vector2>& way, size_t begin, size_t end, const std::vector<Vector2>& by) {
        const auto rest =
            way.erase(way.begin() + static_cast<std::ptrdiff_t>(begin), way.begin() + static_cast<std::ptrdiff_t>(end));
        way.insert(rest, by.begin(), by.end());
    }

    // The corners on the shortest way; none when there is no way.
    std::vector<Vector2> Around(Vector2 from, Vector2 to) const {
        constexpr Vector2 Sides[] = {{-1.0f, 1.0f}, {1.0f, 1.0f}, {1.0f, -1.0f}, {-1.0f, -1.0f}};
        std::vector<Vector2> best;
        float shortest = CaveGrid::Unreachable;
        for (size_t first = 0; first < 4; ++first) {
            for (const size_t turn : {size_t{1}, size_t{3}}) {
                std::vector<Vector2> way;
                float length = 0.0f;
                Vector2 last = from;
                for (size_t i = first; way.size() < 4; i = (i + turn) % 4) {
                    const Vector2 corner = _body.center + Sides[i] * (_body.half + Vector2{Gap, Gap});
                    if (!_map.IsWalkableForMovement(corner) || !IsFloor(last, corner)) break;
                    length += Distance(last, corner);
                    last = corner;
                    way.push_back(corner);
                    if (length + Distance(corner, to) >= shortest || !IsFloor(corner, to)) continue;
                    shortest = length + Distance(corner, to);
                    best = way;
                }
            }
        }
        return best;
    }

    const BattleMap& _map;
    const Shape _body;
};

}  // namespace

bool BattleMap::TryFindShortestWalkPath(Vector2 fromWorld, Vector2 toWorld, std::vector<Vector2>& outWaypoints) const {
    if (!_grid.FindPath(fromWorld, toWorld, outWaypoints)) return false;
    for (const ::Rect& obstacle : _obstacleRects) Detour(*this, obstacle).Lead(fromWorld, toWorld, outWaypoints);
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

// A boss at a spring heals without end; at the altar or the teacher it bars the way to them.
constexpr float FromPlacesToBe = 8.0f, FromThingsToTake = 4.0f;

bool IsTaken(const BattleMap& map, Vector2 pos) {
    using enum TileTag;
    const auto isNear = [&](float radius, TileTag tag) { return map.IsNearTagged(pos, radius, tag); };
    return isNear(FromPlacesToBe, SpellingAltar) || isNear(FromPlacesToBe, RuneSpring) ||
           isNear(FromPlacesToBe, ShopZone) || isNear(FromThingsToTake, ChestZone) ||
           isNear(FromThingsToTake, CrystalField);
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
    // A boss that is stuck, or that the player can't get to, would end the run: not even a last resort.
    std::erase_if(candidates, [&](Vector2 pos) {
        return !IsWalkableForMovement(pos) || (known && _grid.DistanceAt(fromPlayer, pos) == CaveGrid::Unreachable);
    });
    std::vector<Vector2> free = candidates;
    std::erase_if(free, [this](Vector2 pos) { return IsTaken(*this, pos); });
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
