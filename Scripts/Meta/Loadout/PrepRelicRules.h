// In which order the loadout lists relic words, which of them a search finds, and what it says about their capacity.
#pragma once

#include <string>
#include <string_view>

enum class PrepRelicListSortMode { Capacity = 0, Type = 1 };  // by letters, or by weapon type first

namespace PrepRelicLoadoutRules {

int TypeSortRank(std::string_view english);  // weapons in their letters' order, then parts, then words without letters

}  // namespace PrepRelicLoadoutRules

namespace PrepRelicSearch {

inline constexpr const char* Placeholder = "搜索法宝全文（单词、释义、词条）";
bool Matches(std::string_view query, std::string_view lowerCaseText);  // a blank query always does

}  // namespace PrepRelicSearch

// Remembered on this device.
namespace PrepRelicListSortSettings {

PrepRelicListSortMode Read();
void Write(PrepRelicListSortMode mode);
std::string ButtonLabel(PrepRelicListSortMode mode);

}  // namespace PrepRelicListSortSettings

namespace PrepRelicCapacityCopy {

inline constexpr float HighlightSeconds = 2.0f;  // for a capacity that has grown since the last visit
std::string FormatStatusLine(int freeCap, int used, int cap, int selectedCount, const std::string& nextHint);

}  // namespace PrepRelicCapacityCopy
