// Where loot may lie: on walkable ground, clear of walls.
#pragma once

#include "Engine/Base/Math.h"

class BattleMap;

namespace LootDropPlacement {

Vector2 Resolve(Vector2 desired);           // the nearest good place on the current map; without one the point itself
float ScalePickupRadius(float baseRadius);  // enlarges a pickup's trigger, so that the player needn't aim at it

// The point and eight points around it are walkable. False without a map.
bool HasWallClearance(const BattleMap* map, Vector2 pos, float clearRadius);

}  // namespace LootDropPlacement
