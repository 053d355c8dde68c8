// How relic quality tiers 1 to 8 look and what they are called.
#pragma once

#include <string>
#include <string_view>

#include "Engine/Base/Math.h"

namespace RelicTierColors {

Color GetColor(int tier);
std::string GetTierName(int tier);
std::string ToRichTextHex(int tier);                              // "#RRGGBB"
std::string FormatNameRichText(std::string_view name, int tier);  // coloured; the two plainest tiers are bold

}  // namespace RelicTierColors
