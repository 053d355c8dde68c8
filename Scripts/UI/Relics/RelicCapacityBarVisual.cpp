/*
 * Turns letter counts into places along a row and paints relics there as coloured chips with a
 * word and, if needed, a warning mark. AllocateAcrossRows splits a cost over two rows, PlaceOf
 * makes a place from cells, and AddSegment paints the chip in it. Role and warnings come from
 * RelicDeliveryRules, the colour from RelicTierColors. Nothing is remembered between calls.
 */
#include "UI/Relics/RelicCapacityBarVisual.h"

#include <algorithm>

#include <fmt/format.h>

#include "Engine/UI/UiGroup.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/HudArt.h"
#include "UI/RelicTierColors.h"
#include "UI/UiFontSizes.h"
#include "UI/UiPalette.h"
#include "Word/RelicCapacityRules.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float SmallestLabel = 8.0f;
constexpr float ChipEdge = 3.0f;        // canvas units: the height of its bevel
constexpr float TierShade = 0.62f;      // × the tier's colour, under a white word
constexpr float DisabledShade = 0.35f;  // darker, under the red text on weapons that don't fire
constexpr const char* MarkName = "OrphanPartWarn";
constexpr float SmallestMark = 12.0f, LargestMark = 28.0f;  // font sizes

std::string LabelOf(const std::string& english, RelicEquipRole role, int cells) {
    // Only letters take cells: whoever counted characters would cut "ice cream" short.
    const bool isWhole = cells >= RelicCapacityRules::LetterCost(english);
    // "ice cream" is whole with 8 cells, but the limit passed on is its 9 characters, so that the
    // space costs no letter at the end.
    if (isWhole) return RelicDeliveryRules::FormatCapacityBarLabel(english, role, static_cast<int>(english.size()));
    // A relic that goes on in the next row may have one cell here: too little for more than its first letter.
    if (cells == 1) return RelicDeliveryRules::TruncateEnglish(english, 1);
    return RelicDeliveryRules::FormatCapacityBarLabel(english, role, cells);
}

}  // namespace

namespace RelicCapacityBarVisual {

// --- Cells ---

int ExtraRowScaleUnits(int extraTotal) { return std::max(1, extraTotal); }

float OccupancyFraction(int letterUnits, int rowUnits) {
    // Empty or negative counts give 0 instead of a division by zero. 13 of 26 cells give 0.5; more
    // cells than the row has give more than 1.
    return letterUnits > 0 && rowUnits > 0 ? static_cast<float>(letterUnits) / static_cast<float>(rowUnits) : 0.0f;
}

Split AllocateAcrossRows(int cost, int baseRemaining, int extraRemaining) {
    // The base row is filled first. A cost of 7 with 4 cells left there and 2 in the extra row
    // gives {4, 2}, and one letter has no place. Negative numbers count as 0.
    const int toBase = std::min(std::max(0, cost), std::max(0, baseRemaining));
    return {toBase, std::min(std::max(0, cost) - toBase, std::max(0, extraRemaining))};
}

// --- Segments ---

Ui::Place PlaceOf(int firstCell, int cells, int rowCells) {
    // 5 cells from cell 13 on, in a row of 26, reach from 0.5 to about 0.69. The insets leave 4
    // canvas units between neighbours.
    const float left = OccupancyFraction(firstCell, rowCells), right = OccupancyFraction(firstCell + cells, rowCells);
    return Ui::Place(left, 0.1f, std::min(1.0f, right), 0.9f).Inset(2.0f, 1.0f, 2.0f, 1.0f);
}

Image& AddSegment(std::string name, Ui::Parent row, const Ui::Place& place, const Relic& relic, int cells,
                  const std::vector<std::string>& allEquipped, float markSize) {
    const RelicEquipRole role = RelicDeliveryRules::RoleAt(relic.equippedIndex, allEquipped);
    const bool isDanger = RelicDeliveryRules::CapacityBarLabelIsDanger(role);
    const Color tier = RelicTierColors::GetColor(relic.qualityTier);
    const Color fill = Colors::Scale(tier, isDanger ? DisabledShade : TierShade).WithAlpha(1.0f);
    Image& segment = Ui::Panel(std::move(name), row, place, Color::White, HudArt::GetOutlineBox(fill, {}, 1, 1));
    ClipSegment(segment);

    // Asked apart from the role's danger: that one sets shade, text colour and wrapping, this one
    // the mark and the room the label leaves for it.
    const bool isUseless = RelicDeliveryRules::ShouldMarkCapacityDanger(relic.equippedIndex, allEquipped);
    UiText& label = Ui::Label(
        "T", segment,
        Ui::Place(0.04f, 0.05f, 0.96f, 0.95f).Inset(0.0f, ChipEdge, isUseless ? MarkWidth(markSize) : 0.0f, ChipEdge),
        LabelOf(relic.english, role, cells),
        {.color = isDanger ? UiPalette::Danger : UiPalette::White, .bold = true, .font = BattleHudFontProvider::Get()});
    BattleHudFontProvider::ApplyTextStyle(&label);
    // Has to come before the check of ShownSize, which depends on the limits and the wrapping set
    // here.
    ApplyLabelStyle(label, cells, isDanger);
    // In a short chip the mark alone tells that the weapon doesn't fire.
    if (isDanger && label.ShownSize() < UiFontSizes::Smallest) label.SetText("");
    Ui::Outline(label, Color::Black.WithAlpha(0.75f), {1.0f, -1.0f});

    AttachOrphanPartMark(segment, isUseless, markSize);
    return segment;
}

// One letter gives 12, two give 16, three 20, and four or more stop at 22.
float LabelFontMax(int letterUnits) { return static_cast<float>(std::clamp(4 * letterUnits + 8, 10, 22)); }

void ApplyLabelStyle(UiText& label, int letterUnits, bool wrap) {
    TextStyle style = label.Style();
    style.alignment = Alignment::MiddleCenter;
    style.wrap = wrap;
    style.overflow = Overflow::Truncate;
    style.smallestFit = SmallestLabel;
    style.largestFit = LabelFontMax(letterUnits);
    label.SetStyle(std::move(style));
    // Taps and drags are meant for the chip, not for the text on it.
    label.SetHitTarget(false);
}

void ClipSegment(Ui::Parent segment) { segment.node.GetOrAdd<RectMask>(); }

// A mark of size 20 takes 16 units. AddSegment keeps the same width free, so that word and sign
// don't overlap.
float MarkWidth(float fontSize) { return 0.8f * std::clamp(fontSize, SmallestMark, LargestMark); }

// The sign alone would be three pixels wide: the red behind it is what players notice.
void AttachOrphanPartMark(Ui::Parent segment, bool warn, float fontSize) {
    if (!warn || segment.node.FindChild(MarkName)) return;
    // Both anchors lie on the right edge, so the negative inset makes the width: at size 20 the
    // plate begins 16 units before the edge and ends 2 before it, however wide the chip is.
    Image& plate =
        Ui::Panel(MarkName, segment, Ui::Place(1.0f, 0.1f, 1.0f, 0.9f).Inset(-MarkWidth(fontSize), 0.0f, 2.0f, 0.0f),
                  UiPalette::Danger);
    plate.SetHitTarget(false);
    Ui::Label("Sign", plate, {}, "!",
              {.size = std::clamp(fontSize, SmallestMark, LargestMark), .bold = true, .wrap = false})
        .SetOutline(0.3f, UiPalette::P07);
}

// --- What is left ---

std::string FormatUsed(int used, int limit) {
    const std::string figures = fmt::format("{}/{}", used, limit);
    // 6/11 leaves 5 cells and stays plain, 7/11 leaves 4 and turns yellow. So does a bar that is
    // over its limit.
    return limit - used > FewCells ? figures : "<color=#F5C842>" + figures + "</color>";
}

Color FrameFill(bool hasFewLeft) {
    const Color& warning = UiPalette::Warning;
    if (hasFewLeft) return {warning.r * 0.25f, warning.g * 0.22f, warning.b * 0.08f, 0.55f};
    return {0.12f, 0.14f, 0.18f, 0.72f};
}

}  // namespace RelicCapacityBarVisual
