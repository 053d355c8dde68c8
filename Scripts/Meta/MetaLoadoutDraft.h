// What the player packs for a run. So far only the way back: what was taken out of the warehouse returns to it when the
// run can't begin.
#pragma once

namespace MetaLoadoutDraft {

void ReturnCarriedToWarehouse();

}  // namespace MetaLoadoutDraft
