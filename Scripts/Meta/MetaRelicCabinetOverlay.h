// "局外背包": all words that the player has mastered, as relics that fragments raise, and the consumables in the warehouse.
#pragma once

#include <functional>

namespace MetaRelicCabinetOverlay {

void Show(std::function<void()> onClosed);

}  // namespace MetaRelicCabinetOverlay
