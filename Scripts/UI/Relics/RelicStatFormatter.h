// A relic's numbers as the player reads them: short phrases such as "攻击 +12.0" in lists, with explanations in its
// details. Texts have tags.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Word/RelicDeliveryRules.h"
#include "Word/WordRelicCalculator.h"

namespace RelicStatFormatter {

// One short phrase for everything that the relic gives, in a fixed order; explained ones tell what it means, small and
// grey.
std::vector<std::string> Describe(const RelicStats& stats, bool explain = false);

std::string BuildBrief(const RelicStats& stats);     // all phrases in one line; empty when there is none
std::string BuildUnbroken(const RelicStats& stats);  // the same for labels: lines end between phrases only
// Capacity, weapon type, role and explained phrases, line by line. Without a role (Unknown) its line is left out.
std::string BuildLines(const RelicStats& stats, std::string_view wordEnglish, RelicEquipRole role);

std::string FormatEffectivenessLine(RelicEquipRole role);
std::string WrapExplanation(std::string_view explanation);        // " (…)", small and grey; nothing for no text
std::string WrapDangerExplanation(std::string_view explanation);  // red

}  // namespace RelicStatFormatter
