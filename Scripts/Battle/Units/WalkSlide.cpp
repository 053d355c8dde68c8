/*
 * Moves a walker towards a goal in short pieces and brings one that stands in rock back to the
 * floor. Toward lets the map resolve each piece, has IsSegmentClear sample the straight line to
 * the result, and halves the piece while that line is blocked. CorrectIfStuck relies on
 * SnapToWalkable, which searches growing square rings of cells. Nothing is kept between calls.
 */
#include "Battle/Units/WalkSlide.h"

#include <algorithm>
#include <limits>

#include "Battle/Map/BattleMap.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float NoWay = 1e-5f;
constexpr float ShortSegmentSq = 0.008f;  // only its end is tested
constexpr float ShortestPiece = 0.02f;
constexpr int LargestSnapRing = 12;  // cells

// Gives an offset, not a point. It doesn't overshoot: a goal nearer than `length` yields the whole
// way, which also avoids a division by zero when both points are equal.
Vector2 StepToward(Vector2 from, Vector2 goal, float length) {
    const Vector2 way = goal - from;
    const float distance = way.Length();
    return distance > length ? way / distance * length : way;
}

}  // namespace

bool WalkSlide::IsSegmentClear(const BattleMap* map, Vector2 from, Vector2 to) const {
    if (!map) return true;
    const float sqrLength = SqrDistance(from, to);
    // The limit is a squared length: about 0.09 units, less than the default sample spacing of
    // 0.12.
    if (sqrLength < ShortSegmentSq) return map->IsWalkableForMovement(to);
    // A way of 0.5 gives ceil(4.17) = 5 intervals, so six points, both ends included.
    const int samples = std::max(2, Math::CeilToInt(std::sqrt(sqrLength) / segmentSample));
    for (int i = 0; i <= samples; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(samples);
        if (!map->IsWalkableForMovement(from + (to - from) * t)) return false;
    }
    return true;
}

Vector2 WalkSlide::Toward(const BattleMap* map, Vector2 from, Vector2 goal, float maxDistance) const {
    if (maxDistance < NoWay) return from;
    if (!map) return from + StepToward(from, goal, maxDistance);

    Vector2 current = from;
    float remaining = maxDistance;
    for (int piece = 0; piece < subSteps && remaining > NoWay; ++piece) {
        float length = std::min(remaining, maxSubStep);
        if (Distance(current, goal) < 1e-6f) return current;
        Vector2 next = map->ResolveWalkablePosition(current, StepToward(current, goal, length), goal);
        for (int tries = 0; !IsSegmentClear(map, current, next); ++tries) {
            length *= 0.5f;
            // With the defaults 0.18 becomes 0.09, 0.045 and 0.0225. The next half, 0.011, is
            // below ShortestPiece, and the walk ends at the last good point.
            if (tries == halvings || length < ShortestPiece) return current;
            next = map->ResolveWalkablePosition(current, StepToward(current, goal, length), goal);
        }
        const float moved = Distance(next, current);
        if (moved < NoWay) return current;
        remaining -= moved;
        current = next;
    }
    return current;
}

Vector2 WalkSlide::SnapToWalkable(const BattleMap* map, Vector2 world, Vector2 preferNear) {
    if (!map || map->IsWalkableForMovement(world)) return world;
    const std::optional<CaveCell> center = map->TryWorldToCaveCell(world);
    if (!center) return world;
    for (int ring = 0; ring <= LargestSnapRing; ++ring) {
        std::optional<Vector2> nearest;
        float best = std::numeric_limits<float>::max();
        for (int dy = -ring; dy <= ring; ++dy) {
            const bool isEdgeRow = std::abs(dy) == ring;
            // Ring 2 visits all five cells of its outer rows but only dx = -2 and 2 in between.
            // Ring 0 counts as an edge row, else its step would be 0 and the loop endless.
            for (int dx = -ring; dx <= ring; dx += isEdgeRow ? 1 : 2 * ring) {
                if (!map->GetCaveCellWalkable(center->x + dx, center->y + dy)) continue;
                const Vector2 place = map->GetCaveCellWorld(center->x + dx, center->y + dy);
                const float distance = SqrDistance(place, preferNear);
                if (distance >= best || !map->IsWalkableForMovement(place)) continue;
                best = distance;
                nearest = place;
            }
        }
        if (nearest) return *nearest;
    }
    return world;
}

void WalkSlide::CorrectIfStuck(PhysicsBody* body, const BattleMap* map, Vector2 preferNear) {
    if (!body || !map || map->IsWalkableForMovement(body->Position())) return;
    const Vector2 place = SnapToWalkable(map, body->Position(), preferNear);
    // Tested again because SnapToWalkable returns the old point when no ring has floor.
    if (map->IsWalkableForMovement(place)) body->MoveTo(place);
}
