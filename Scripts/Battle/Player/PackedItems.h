// The consumables that were packed for a run out of the warehouse. What is left of them returns; what was found besides
// stays in the cave.
#pragma once

#include <vector>

class PlayerInventory;
struct MetaInventoryRecord;

namespace PackedItems {

// All of them without an inventory: the run hasn't begun.
std::vector<MetaInventoryRecord> Left(const PlayerInventory* inventory);

}  // namespace PackedItems
