#include "Meta/Loadout/PrepRelicRules.h"

#include <algorithm>

#include <fmt/format.h>

#include "Data/RelicCapacityProgress.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/Text.h"
#include "UI/UiPalette.h"
#include "Word/RelicCapacityRules.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr std::string_view WeaponLetters = "BDEFIMRT";
constexpr const char* SortKey = "vellumkeep.prep_relic_list_sort";

}  // namespace

int PrepRelicLoadoutRules::TypeSortRank(std::string_view english) {
    const char letter = RelicDeliveryRules::FirstLetter(english);
    if (letter == 0) return static_cast<int>(WeaponLetters.size()) + 1;
    return static_cast<int>(std::min(WeaponLetters.find(letter), WeaponLetters.size()));
}

bool PrepRelicLoadoutRules::IsBefore(std::string_view a, std::string_view b, PrepRelicListSortMode mode) {
    const auto key = [mode](std::string_view english) {
        return std::tuple(mode == PrepRelicListSortMode::Type ? TypeSortRank(english) : 0,
                          RelicCapacityRules::LetterCost(english), Text::Lower(english));
    };
    return key(a) < key(b);
}

bool PrepRelicSearch::MatchesAny(std::string_view query, std::initializer_list<std::string_view> fields) {
    const std::string wanted = Text::Lower(Text::Trim(query));
    if (wanted.empty()) return true;
    return std::ranges::any_of(
        fields, [&](std::string_view field) { return Text::Lower(field).find(wanted) != std::string::npos; });
}

PrepRelicListSortMode PrepRelicListSortSettings::Read() {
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
    const int earned = freeCap - RelicCapacityProgress::MinFreeCap;
    const std::string more =
        earned > 0 ? fmt::format("<color=#{}> +{}</color>", Colors::ToHex(UiPalette::Success), earned) : "";
    return fmt::format("开局容量 {}{}  ·  已占 {}/{}  ·  {} 件  ·  {}", RelicCapacityProgress::MinFreeCap, more, used,
                       cap, selectedCount, nextHint);
}
