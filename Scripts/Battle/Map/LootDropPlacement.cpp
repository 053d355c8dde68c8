#include "Battle/Map/LootDropPlacement.h"

#include "Battle/Map/BattleMap.h"

bool LootDropPlacement::HasWallClearance(const BattleMap* map, Vector2 pos, float clearRadius) {
    if (!map || !map->IsWalkableForMovement(pos)) return false;
    if (clearRadius <= 0.0001f) return true;
    for (int i = 0; i < 8; ++i) {
        if (!map->IsWalkableForMovement(pos + Math::DirectionOf(static_cast<float>(i) * 45.0f) * clearRadius)) {
            return false;
        }
    }
    return true;
}
