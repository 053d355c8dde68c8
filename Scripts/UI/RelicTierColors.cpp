/*
 * Looks up a tier's colour and name in one table and builds the tags for a relic's name from them.
 * A tier outside 1 to 8 gets the plain text colour and a name made of its number, such as "T9", so
 * callers needn't check the range.
 */
#include "UI/RelicTierColors.h"

#include <fmt/format.h>

#include "UI/UiPalette.h"

namespace {

struct Tier {
    Color color;
    const char* name;
};
const Tier* Find(int tier) {
    static const Tier s_tiers[] = {
        {UiPalette::P24, "粗糙"},
        {UiPalette::P23, "普通"},
        {Colors::Brighten(UiPalette::Success, 0.35f), "精良"},
        {UiPalette::Success, "稀有"},
        {Colors::Brighten(UiPalette::Cta, 0.28f), "史诗"},
        {UiPalette::Cta, "传说"},
        {UiPalette::ElementFire, "神话"},
        {UiPalette::Warning, "至臻"},
    };
    // Tier 1 lies at index 0. The 8 has to follow the number of rows above.
    return tier >= 1 && tier <= 8 ? &s_tiers[tier - 1] : nullptr;
}

}  // namespace

namespace RelicTierColors {

Color GetColor(int tier) {
    const Tier* found = Find(tier);
    return found ? found->color : UiPalette::TextPrimary;
}

std::string GetTierName(int tier) {
    const Tier* found = Find(tier);
    return found ? found->name : fmt::format("T{}", tier);
}

std::string ToRichTextHex(int tier) { return "#" + Colors::ToHex(GetColor(tier)); }

std::string FormatNameRichText(std::string_view name, int tier) {
    // Without a name there are no empty tags either.
    if (name.empty()) return "";
    const std::string colored = fmt::format("<color={}>{}</color>", ToRichTextHex(tier), name);
    return tier <= 2 ? "<b>" + colored + "</b>" : colored;
}

}  // namespace RelicTierColors
