/*
 * Answers the battle's questions about place: whether one can stand somewhere, what is near, how
 * deep it lies and where a free spot is. A position is tested against the inner bounds, the
 * obstacle rectangles and the cave grid, in that order; features are found through the list of
 * tagged rectangles. The random pickers draw points from the plan's floors and put them through
 * the same walkability test. They read the plan, grid and lists that generation fills, so they are
 * of use only after it.
 */
#include "Battle/Map/BattleMap.h"

#include <algorithm>
#include <cmath>

#include "Battle/Map/LootDropPlacement.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"

namespace {

constexpr float EdgeMargin = 30.0f;
constexpr float ZoneStart = 60.0f;  // radius around the start in which the risk is 0
// The risk climbs evenly from 0 at 60 to 1 at 340: at 200 it is (200 - 60) / 280 = 0.5.
constexpr float RiskMaxDistance = 340.0f;
constexpr float WallRootBleed = 0.19f;  // how far one may step into a wall, in cells

SceneState<Ref<BattleMap>> s_current;

}  // namespace

void BattleMap::SetRunVocabLevel(int vocabLevel) { _runVocabLevel = std::max(1, vocabLevel); }
float BattleMap::ZoneStartRadius() const { return ZoneStart; }

// --- Where one can be ---

bool BattleMap::IsInsideInnerBounds(Vector2 pos) const {
    // The map is centred on the origin, so one limit serves both sides.
    return std::fabs(pos.x) <= MapWidth() / 2.0f - _settings.wallThickness &&
           std::fabs(pos.y) <= MapHeight() / 2.0f - _settings.wallThickness;
}

bool BattleMap::IsInsideEdgeMargin(Vector2 pos) const {
    return std::fabs(pos.x) <= MapWidth() / 2.0f - _settings.wallThickness - EdgeMargin &&
           std::fabs(pos.y) <= MapHeight() / 2.0f - _settings.wallThickness - EdgeMargin;
}

bool BattleMap::QueryWalkableForMovement(Vector2 pos) const {
    if (!IsInsideInnerBounds(pos) || IsBlockedByObstacle(pos)) return false;
    // When the tile pictures are missing, _grid stays unbuilt and the unseen grid answers instead,
    // so rock still stops units.
    return (_grid.IsBuilt() ? _grid : _unseenGrid).IsWalkableForMovement(pos, WallRootBleed);
}

std::optional<CaveCell> BattleMap::TryWorldToCaveCell(Vector2 world) const {
    // Tells only that the cell lies in the grid; it may be rock.
    const CaveCell cell = _grid.CellAt(world);
    return _grid.Contains(cell) ? std::optional(cell) : std::nullopt;
}

bool BattleMap::IsBlockedByObstacle(Vector2 pos) const {
    return std::ranges::any_of(_obstacleRects, [pos](const ::Rect& rect) { return rect.Contains(pos); });
}

void BattleMap::RegisterObstacle(const ::Rect& rect) {
    // Slivers of 0.01 or less in either direction are dropped and block nothing.
    if (rect.width > 0.01f && rect.height > 0.01f) _obstacleRects.push_back(rect);
}

// --- What stands where ---

void BattleMap::AddTaggedRect(const ::Rect& rect, TileTag tag) { _taggedRects.push_back({rect, tag}); }
int BattleMap::CountTag(TileTag tag) const {
    return static_cast<int>(std::ranges::count(_taggedRects, tag, &TaggedRect::Tag));
}

namespace {

template <class Wanted>
bool AnyNear(const std::vector<TaggedRect>& rects, Vector2 p, float radius, Wanted wanted) {
    // Measures to the rectangle's centre, not its edge: a point one unit outside a square 10 wide
    // is at least 6 from the centre, so a radius of 5 misses it.
    return std::ranges::any_of(rects, [&](const TaggedRect& tagged) {
        return wanted(tagged.Tag) && Distance(tagged.Rect.Center(), p) <= radius;
    });
}

}  // namespace

bool BattleMap::IsNearTagged(Vector2 p, float radius, TileTag tag) const {
    return AnyNear(_taggedRects, p, radius, [tag](TileTag other) { return other == tag; });
}

bool BattleMap::IsRewardSpotOccupied(Vector2 p, float radius) const {
    using enum TileTag;
    return AnyNear(_taggedRects, p, radius, [](TileTag tag) {
        // An emptied chest counts here but not in HasSupplyNear: its place stays taken, while the
        // area no longer counts as supplied by it.
        return tag == SlowMud || tag == RuneSpring || tag == CrystalField || tag == ShopZone || tag == ChestZone ||
               tag == EmptiedChest || tag == SpellingAltar;
    });
}

bool BattleMap::HasSupplyNear(Vector2 center, float radius) const {
    using enum TileTag;
    return AnyNear(_taggedRects, center, radius,
                   [](TileTag tag) { return tag == RuneSpring || tag == ShopZone || tag == ChestZone; });
}

void BattleMap::MarkChestEmptied(Vector2 chest) {
    for (TaggedRect& tagged : _taggedRects) {
        if (tagged.Tag == TileTag::ChestZone && tagged.Rect.Contains(chest)) tagged.Tag = TileTag::EmptiedChest;
    }
}

bool BattleMap::EnsureSupplyNear(Vector2 center, float radius) {
    return FeaturePlacer(*this, _makers).EnsureSupplyNear(center, radius);
}

int BattleMap::SpawnTreasureChestsAround(Vector2 center, float radius, int count, float minSpacing) {
    return FeaturePlacer(*this, _makers).PlaceChestsAround(center, radius, count, minSpacing);
}

// --- Depth ---

float BattleMap::DistanceFromStart(Vector2 pos) const { return Distance(pos, _plan.start); }

float BattleMap::RiskFactor01(Vector2 pos) const {
    return Math::Clamp01((DistanceFromStart(pos) - ZoneStart) / std::max(1.0f, RiskMaxDistance - ZoneStart));
}

// --- Picking places ---

Vector2 BattleMap::GetStartPosition() const {
    // When the grid offers no cell, the planned start itself is tested, and a random place is the
    // last resort.
    if (const auto cell = _grid.FindNearestWalkable(_plan.start)) return _grid.CellCentre(*cell);
    return IsWalkableForMovement(_plan.start) ? _plan.start : GetRandomPositionInBounds();
}

Vector2 BattleMap::SamplePointFromWalkable() const {
    if (_plan.floors.empty()) return {};
    // Each floor is equally likely whatever its size, so small ones are drawn more densely. The
    // point is not tested for obstacles or walkability; callers must do that.
    const ::Rect& floor = _plan.floors[static_cast<size_t>(Random::Range(0, static_cast<int>(_plan.floors.size())))];
    const float x = Random::Range(floor.x + 0.2f, floor.x + floor.width - 0.2f);
    const float y = Random::Range(floor.y + 0.2f, floor.y + floor.height - 0.2f);
    return {x, y};
}

Vector2 BattleMap::GetRandomPositionInBounds() const {
    for (int attempt = 0; attempt < 40; ++attempt) {
        const Vector2 pos = SamplePointFromWalkable();
        if (IsWalkableForMovement(pos)) return pos;
    }
    return {};
}

Vector2 BattleMap::GetRandomPositionAwayFrom(Vector2 avoidCenter, float minDist) const {
    Vector2 best = avoidCenter;
    float bestSqr = -1.0f;
    for (int attempt = 0; attempt < 80; ++attempt) {
        const Vector2 pos = SamplePointFromWalkable();
        if (!IsWalkableForMovement(pos)) continue;
        const float sqr = SqrDistance(pos, avoidCenter);
        if (sqr >= minDist * minDist) return pos;
        if (sqr > bestSqr) best = pos, bestSqr = sqr;
    }
    // Squares are compared, so 0.25 means half the distance. For a minDist of 20, a best find at
    // 12 is accepted (144 against 100); one at 8 is not (64), and the floor centres are searched
    // for something farther.
    if (bestSqr >= minDist * minDist * 0.25f && bestSqr > 1.0f) return best;

    for (const ::Rect& floor : _plan.floors) {
        const float sqr = SqrDistance(floor.Center(), avoidCenter);
        if (sqr > bestSqr && IsWalkableForMovement(floor.Center())) best = floor.Center(), bestSqr = sqr;
    }
    return bestSqr > 1.0f ? best : GetRandomPositionInBounds();
}

std::optional<Vector2> BattleMap::TryPickWalkableInRingFromStart(float minDist, float maxDist, bool insideEdge) const {
    for (int attempt = 0; attempt < 220; ++attempt) {
        const Vector2 pos = SamplePointFromWalkable();
        const float distance = DistanceFromStart(pos);
        if (distance < minDist || distance > maxDist || !IsWalkableForMovement(pos)) continue;
        // The last attempts take places near the edge as well.
        if (!insideEdge || attempt > 150 || IsInsideEdgeMargin(pos)) return pos;
    }
    return {};
}

Vector2 BattleMap::ResolveLootDropPosition(Vector2 desired, float clearRadius, float searchRadius,
                                           float ringStep) const {
    const auto isClear = [&](Vector2 pos) { return LootDropPlacement::HasWallClearance(this, pos, clearRadius); };
    if (isClear(desired)) return desired;

    // At least 0.15, because with a step of 0 the loop would not end.
    const float step = std::max(0.15f, ringStep);
    // The small extra keeps the outermost ring when the added steps overshoot by rounding: a step
    // of 0.3 and a radius of 0.9 give rings at 0.3, 0.6 and 0.9.
    const float limit = std::max(searchRadius, ringStep) + 0.0001f;
    std::optional<Vector2> nearest;
    for (float radius = step; radius <= limit; radius += step) {
        for (int i = 0; i < 12; ++i) {
            const Vector2 pos = desired + Math::DirectionOf(static_cast<float>(i) * 30.0f) * radius;
            if (!IsWalkableForMovement(pos)) continue;
            // Remembers the nearest spot one can stand on, in case none has the full clearance.
            if (!nearest || SqrDistance(pos, desired) < SqrDistance(*nearest, desired)) nearest = pos;
            if (isClear(pos)) return pos;
        }
    }
    // Next comes the nearest walkable cell, even without clearance, then the spot remembered from
    // the rings, and last the wanted point itself, so there is a result in each case.
    if (const auto cell = _grid.FindNearestWalkable(desired)) {
        const Vector2 centre = _grid.CellCentre(*cell);
        if (isClear(centre) || IsWalkableForMovement(centre)) return centre;
    }
    return nearest.value_or(desired);
}

// --- The current map ---

BattleMap* BattleMapCache::Current() {
    // Searches the scene only while no map is remembered; SetCurrent with null makes the next call
    // search again.
    if (!*s_current) *s_current = Scene::Find<BattleMap>();
    return s_current->Get();
}
void BattleMapCache::SetCurrent(BattleMap* map) { *s_current = map; }
