// The consumables that were packed for a run out of the warehouse. What is left of them returns to it; what was found
// in the cave doesn't.
#pragma once

#include <vector>

class PlayerInventory;
struct MetaInventoryRecord;

namespace PackedItems {

// All of them without an inventory: the run hasn't begun.
std::vector<MetaInventoryRecord> Left(const PlayerInventory* inventory);

}  // namespace PackedItems
