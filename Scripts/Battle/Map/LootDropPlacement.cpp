/*
 * Decides where loot lies and how large its trigger is. Resolve hands the search to the current
 * map with the distances set here, while HasWallClearance tests a single point on a map that the
 * caller supplies.
 */
#include "Battle/Map/LootDropPlacement.h"

#include <algorithm>

#include "Battle/Map/BattleMap.h"

namespace {

constexpr float PickupRadiusMul = 1.15f;
constexpr float WallClearRadius = 0.75f;
constexpr float SearchRadius = 2.8f, SearchRingStep = 0.35f;

}  // namespace

Vector2 LootDropPlacement::Resolve(Vector2 desired) {
    const BattleMap* map = BattleMapCache::Current();
    return map ? map->ResolveLootDropPosition(desired, WallClearRadius, SearchRadius, SearchRingStep) : desired;
}

float LootDropPlacement::ScalePickupRadius(float baseRadius) { return std::max(0.01f, baseRadius * PickupRadiusMul); }

bool LootDropPlacement::HasWallClearance(const BattleMap* map, Vector2 pos, float clearRadius) {
    if (!map || !map->IsWalkableForMovement(pos)) return false;
    // With a radius near zero the eight samples would only repeat the test above.
    if (clearRadius <= 0.0001f) return true;
    for (int i = 0; i < 8; ++i) {
        if (!map->IsWalkableForMovement(pos + Math::DirectionOf(static_cast<float>(i) * 45.0f) * clearRadius)) {
            return false;
        }
    }
    return true;
}
