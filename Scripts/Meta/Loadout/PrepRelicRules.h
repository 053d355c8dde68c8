// In which order the loadout lists relic words, which of them a search finds, and what it says about their capacity.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

enum class PrepRelicListSortMode { Capacity = 0, Type = 1 };  // by letters, or by weapon type first

namespace PrepRelicLoadoutRules {

int TypeSortRank(std::string_view english);  // weapons in their letters' order, then parts, then words without letters
bool IsBefore(std::string_view a, std::string_view b, PrepRelicListSortMode mode);

}  // namespace PrepRelicLoadoutRules

namespace PrepRelicSearch {

inline constexpr const char* Placeholder = "搜索法宝全文（单词、释义、词条）";
bool MatchesAny(std::string_view query, std::initializer_list<std::string_view> fields);  // a blank query always does

}  // namespace PrepRelicSearch

// Remembered on this device.
namespace PrepRelicListSortSettings {

PrepRelicListSortMode Read();
void Write(PrepRelicListSortMode mode);
std::string ButtonLabel(PrepRelicListSortMode mode);

}  // namespace PrepRelicListSortSettings

namespace PrepRelicCapacityCopy {

std::string FormatStatusLine(int freeCap, int used, int cap, int selectedCount, const std::string& nextHint);

}  // namespace PrepRelicCapacityCopy
