// A relic's numbers as the player reads them: "攻击 +12.0".
#pragma once

#include <string>
#include <vector>

#include "Word/WordRelicCalculator.h"

namespace RelicStatFormatter {

// One short phrase for everything that the relic gives, in a fixed order.
std::vector<std::string> Describe(const RelicStats& stats);

}  // namespace RelicStatFormatter
