// Where loot may lie: on walkable ground, clear of walls.
#pragma once

#include "Engine/Base/Math.h"

class BattleMap;

namespace LootDropPlacement {

// The point and eight points around it are walkable. False without a map.
bool HasWallClearance(const BattleMap* map, Vector2 pos, float clearRadius);

}  // namespace LootDropPlacement
