/*
 * Holds the rules for listing and searching relics, and the line about their capacity. The
 * functions keep no state of their own; only the chosen sorting is stored, in the preferences.
 */
#include "Meta/Loadout/PrepRelicRules.h"

#include <algorithm>

#include <fmt/format.h>

#include "Data/RelicCapacityProgress.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/Text.h"
#include "UI/UiPalette.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr const char* SortKey = "vellumkeep.prep_relic_list_sort";

}  // namespace

int PrepRelicLoadoutRules::TypeSortRank(std::string_view english) {
    const std::string_view letters = RelicDeliveryRules::WeaponLetters();
    const char letter = RelicDeliveryRules::FirstLetter(english);
    // Has to come before the search, as 0 stands for a word without letters. With three weapon
    // letters, weapons rank 0 to 2, other words 3 and words without letters 4.
    if (letter == 0) return static_cast<int>(letters.size()) + 1;
    return static_cast<int>(std::min(letters.find(letter), letters.size()));
}

bool PrepRelicSearch::Matches(std::string_view query, std::string_view lowerCaseText) {
    return lowerCaseText.find(Text::Lower(Text::Trim(query))) != std::string_view::npos;
}

PrepRelicListSortMode PrepRelicListSortSettings::Read() {
    // Any stored number but 1 reads as Capacity, so the values of the enum must stay as they are.
    return Preferences::GetInt(SortKey) == 1 ? PrepRelicListSortMode::Type : PrepRelicListSortMode::Capacity;
}

void PrepRelicListSortSettings::Write(PrepRelicListSortMode mode) {
    Preferences::SetInt(SortKey, static_cast<int>(mode));
    Preferences::Save();
}

std::string PrepRelicListSortSettings::ButtonLabel(PrepRelicListSortMode mode) {
    return mode == PrepRelicListSortMode::Type ? "类型排序" : "容量排序";
}

std::string PrepRelicCapacityCopy::FormatStatusLine(int freeCap, int used, int cap, int selectedCount,
                                                    const std::string& nextHint) {
    // With a MinFreeCap of 20, a freeCap of 23 shows 20 and a green +3; at 20 or less the addition
    // is left out.
    const int earned = freeCap - RelicCapacityProgress::MinFreeCap;
    const std::string more =
        earned > 0 ? fmt::format("<color=#{}> +{}</color>", Colors::ToHex(UiPalette::Success), earned) : "";
    return fmt::format("开局容量 <color=#{}>{}</color>{}  ·  已占 {}/{}  ·  {} 件  ·  {}",
                       Colors::ToHex(UiPalette::White), RelicCapacityProgress::MinFreeCap, more, used, cap,
                       selectedCount, nextHint);
}
