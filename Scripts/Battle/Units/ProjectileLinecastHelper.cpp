/*
 * Looks for the first obstacle on a straight way from two sources: the map, sampled for rock, and
 * the fixed colliders that the line crosses. TryGetWallBlockPoint compares both by distance from
 * the start and returns the nearer. The line of sight and the clipped end are built on it, so they
 * agree on what a wall is.
 */
#include "Battle/Units/ProjectileLinecastHelper.h"

#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleUnit.h"
#include "Engine/Physics/Physics.h"

namespace {

constexpr float NoLength = 0.00001f;
constexpr float MapSampleSpacing = 0.2f;

// The cave's rock has no colliders: samples along the way ask the map. The answer is the last free one.
std::optional<float> FindRock(Vector2 from, Vector2 direction, float length) {
    const BattleMap* map = BattleMapCache::Current();
    if (!map) return {};
    // A way that starts in rock is blocked at its very start.
    if (!map->QueryWalkableForMovement(from)) return 0.0f;
    // Rounding up keeps the samples at most 0.2 apart, and the last one falls on the end: a length
    // of 0.5 gives three, about 0.167 apart.
    const int samples = std::max(1, Math::CeilToInt(length / MapSampleSpacing));
    const float spacing = length / static_cast<float>(samples);
    for (int i = 1; i <= samples; ++i) {
        if (map->QueryWalkableForMovement(from + direction * (spacing * static_cast<float>(i)))) continue;
        return spacing * static_cast<float>(i - 1);
    }
    return {};
}

}  // namespace

bool ProjectileLinecastHelper::IsBlockingWall(const Collider* collider, const SceneNode* ownerRoot) {
    if (!collider || collider->IsTrigger()) return false;
    if (ownerRoot && collider->Node().IsUnder(*ownerRoot)) return false;
    return !BattleUnits::Of(collider);
}

std::optional<Vector2> ProjectileLinecastHelper::TryGetWallBlockPoint(Vector2 from, Vector2 to,
                                                                      const SceneNode* ownerRoot) {
    const float length = Distance(from, to);
    // Guards the division below. So short a way counts as free.
    if (length < NoLength) return {};
    const Vector2 direction = (to - from) / length;

    const std::optional<float> rock = FindRock(from, direction, length);
    for (const Hit& hit : Physics::LineThroughFixed(from, to)) {
        // Rock at the same distance or nearer wins. Leaving the loop here needs the hits to come
        // nearest first.
        if (rock && *rock <= hit.distance) break;
        if (IsBlockingWall(hit.collider, ownerRoot)) return hit.point;
    }
    return rock ? std::optional(from + direction * *rock) : std::nullopt;
}

bool ProjectileLinecastHelper::HasClearLineOfSight(Vector2 from, Vector2 to, const SceneNode* ownerRoot) {
    return !TryGetWallBlockPoint(from, to, ownerRoot);
}

Vector2 ProjectileLinecastHelper::ClipEndToWallOrRange(Vector2 from, Vector2 to, float maxDistance,
                                                       const SceneNode* ownerRoot) {
    const float length = Distance(from, to);
    if (length < NoLength) return from;
    // The range is cut first, so walls beyond it don't matter: with 10 to go and a range of 6, the
    // way ends at 6, or at a wall at 4.
    const Vector2 end = from + (to - from) / length * std::min(maxDistance, length);
    return TryGetWallBlockPoint(from, end, ownerRoot).value_or(end);
}
