// Rolls the tiers of chests, and the loot that jumps out of them. Better chests stand farther from the start.
#pragma once

#include "Core/ItemType.h"
#include "Engine/Base/Math.h"

namespace ChestLootTable {

// What came out of one chest.
struct OpenResult {
    int ConsumableCount = 0;
    int GoldCount = 0;  // heaps, whatever they are worth
    int DiamondCount = 0;
};

ChestTier RollRandomTier(float risk01);  // the deeper in the cave, the better
OpenResult Open(ChestTier tier, Vector2 center, float dropRateBonus);

}  // namespace ChestLootTable
