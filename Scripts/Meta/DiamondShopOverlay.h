// Sells consumables for diamonds. They go into the warehouse, one at a time.
#pragma once

#include <functional>

namespace DiamondShopOverlay {

void Show(std::function<void()> onClosed = nullptr);

}  // namespace DiamondShopOverlay
