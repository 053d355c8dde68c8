// The consumables in the warehouse, to be packed into a quick slot one by one.
#pragma once

#include <functional>

class MetaLoadoutDraft;

namespace MetaWarehouseOverlay {

void Show(MetaLoadoutDraft& draft, int quickSlot, std::function<void()> onChanged);

}  // namespace MetaWarehouseOverlay
