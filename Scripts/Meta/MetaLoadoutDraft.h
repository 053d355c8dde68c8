// What the player packs for a run. So far only the way back: what was taken out of the warehouse returns to it when the
// run can't begin.
#pragma once

class PlayerInventory;

namespace MetaLoadoutDraft {

// At most what is left of it in the backpack; all of it for a run that hasn't begun.
void ReturnCarriedToWarehouse(const PlayerInventory* inventory);

}  // namespace MetaLoadoutDraft
