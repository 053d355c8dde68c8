/*
 * Shows the worn relics as a header, a bar of coloured segments and a column of clickable chips.
 * Nothing is updated piece by piece: Refresh destroys the lane's children and builds them anew
 * from RelicEquipment, when the equipment changes, when a player is bound or when the lane's width
 * changes. Rows are placed by their distance from the lane's upper edge, and the lane's height is
 * set last, from the rows that were made. Chips are bound by their index in the worn list, which a
 * click passes on to RelicDetail.
 */
#include "Battle/Hud/RelicLane.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Battle/Hud/Windows/RelicDetail.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/Kit.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicCapacityBarVisual.h"
#include "UI/Relics/RelicCapacityReorderHost.h"
#include "UI/TmpTextHelper.h"
#include "UI/UiFontSizes.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr Vector2 TopLeft{0.005f, 0.748f};  // under the task card
constexpr float LowestChip = 0.1f;          // of the screen

// Canvas units, from the lane's upper edge.
constexpr float HeaderHeight = 28.0f, BarHeight = 18.0f, ChipHeight = 48.0f, Gap = 8.0f;
// 28 + 18 + 8 = 54 down to the first chip; each further one lies 56 lower.
constexpr float FirstChip = HeaderHeight + BarHeight + Gap;
constexpr float ChipStep = ChipHeight + Gap;
constexpr float Indent = 10.0f, Margin = 6.0f;
constexpr float BarEdge = 3.0f, SegmentGap = 1.5f;  // the bar's frame, and a pixel of a small screen
constexpr float LargestGap = 0.3f;                  // of a cell: a relic of one letter is seen in a long bar, too

constexpr float HeaderFont = 16.0f, ChipFont = 15.0f, MoreFont = UiFontSizes::Smallest, MarkFont = 16.0f;
constexpr float ChipShade = 0.28f, ChipAlpha = 0.88f;  // of the tier's colour
constexpr float SegmentShade = 0.62f;

Ui::Place RowAt(float top, float height) {
    // Both anchors are at the lane's upper edge, so a row keeps its place and height when Refresh
    // changes the lane's height afterwards. The bar's row, 18 high at 28, reaches from 28 to 46
    // below that edge.
    return Ui::Place(0.0f, 1.0f, 1.0f, 1.0f).Inset(0.0f, -(top + height), 0.0f, top);
}

void AddHeader(Ui::Parent lane, const RelicEquipment& worn) {
    HudText::Create("RelicPanelHeader", lane, RowAt(0.0f, HeaderHeight),
                    RelicCapacityBarVisual::FormatUsed(worn.UsedCapacity(), worn.CapacityLimit()),
                    {.size = HeaderFont,
                     .color = UiPalette::TextPrimary,
                     .alignment = Alignment::MiddleLeft,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
}

// The bar is too low for words and for frames around its segments: it shows colours only.
void AddBar(Ui::Parent lane, const RelicEquipment& worn) {
    const Image& bar =
        Kit::LightBox("CapacityMiniBar", lane, RowAt(HeaderHeight, BarHeight),
                      RelicCapacityBarVisual::FrameFill(worn.RemainingCapacity() <= RelicCapacityBarVisual::FewCells),
                      {.chamfer = 1, .border = 1});
    const UiRect& inside = Ui::Create("Inside", bar, Ui::Place().Inset(BarEdge));
    // At least one cell, since a limit of 0 would be divided by below.
    const int cells = std::max(1, worn.CapacityLimit());
    // 50 cells in 200 units are 4 wide each, so the gap shrinks from 1.5 to 1.2 and a single
    // letter still leaves 2.8 of colour.
    const float gap = std::min(SegmentGap, LargestGap * inside.Width() / static_cast<float>(cells));
    int used = 0;
    for (int i = 0; i < worn.EquippedCount(); ++i) {
        const RunRelicItem& relic = *worn.GetEquipped(i);
        const int letters = RelicCapacityRules::LetterCost(relic.English);
        if (letters == 0) continue;
        const float left = RelicCapacityBarVisual::OccupancyFraction(used, cells);
        // The running sum makes each segment start where the one before it ended, so it has to
        // grow between the two edges.
        used += letters;
        const float right = std::min(1.0f, RelicCapacityBarVisual::OccupancyFraction(used, cells));
        Ui::Panel(fmt::format("Seg_{}", i), inside, Ui::Place(left, 0.0f, right, 1.0f).Inset(0.0f, 0.0f, gap, 0.0f),
                  Colors::Scale(RelicTierColors::GetColor(relic.QualityTier), SegmentShade).WithAlpha(1.0f))
            .SetHitTarget(false);
    }
}

// A long word is shortened, its role never: the player has to find the main weapon.
void AddWord(Image& chip, const std::string& english, RelicEquipRole role, bool hasMark) {
    const std::string roleMark = RelicDeliveryRules::FormatHudListRoleMark(role);
    Ui::LabelLook look{.size = ChipFont, .alignment = Alignment::MiddleLeft, .wrap = false};
    UiText& mark = Ui::Label("Role", chip, {}, roleMark, look);
    // The role is measured first because the word gets only what is left. An empty label takes no
    // room.
    const float markWidth = roleMark.empty() ? 0.0f : mark.PreferredSize().x;
    look.overflow = Overflow::Ellipsis;
    look.font = BattleHudFontProvider::GetLatin();
    UiText& word = Ui::Label("Word", chip, {}, TmpTextHelper::NormalizeForLatinFont(english), look);
    BattleHudFontProvider::ApplyTextStyle(&word);
    const float room = chip.Rect().Width() - Indent - Margin - markWidth -
                       (hasMark ? RelicCapacityBarVisual::MarkWidth(MarkFont) : 0.0f);
    // In a chip 160 wide with a role of 20 and no danger mark, the room is 160 - 10 - 6 - 20 =
    // 124. A word of 70.2 gets 72, where the spare unit keeps rounding from shortening it; a word
    // of 150 gets 124 and an ellipsis.
    const float width = std::min(room, std::ceil(word.PreferredSize().x) + 1.0f);
    word.Rect().Fill(Indent, Margin, chip.Rect().Width() - Indent - width, Margin);
    mark.Rect().Fill(Indent + width, Margin, 0.0f, Margin);
}

void AddChip(Ui::Parent lane, const RelicEquipment& worn, int index, float top) {
    const RunRelicItem& relic = *worn.GetEquipped(index);
    const RelicDeliveryRules::Words& words = worn.Englishes();
    const Color fill = Colors::Scale(RelicTierColors::GetColor(relic.QualityTier), ChipShade).WithAlpha(ChipAlpha);
    Image& chip = Kit::LightBox(fmt::format("HudRelicChip_{}_{}", index, relic.English), lane, RowAt(top, ChipHeight),
                                fill, {.chamfer = 2, .border = 1});
    chip.SetHitTarget(true);
    RelicCapacityReorderHost::On(lane.node).BindChip(chip.Rect(), index);
    // Asked once and used twice: AddWord leaves room for the mark that is attached below, so both
    // need the same answer.
    const bool isUseless = RelicDeliveryRules::ShouldMarkCapacityDanger(index, words);
    AddWord(chip, relic.English, RelicDeliveryRules::RoleAt(index, words), isUseless);
    const UiRect& inside = Ui::Create("Inside", chip, Ui::Place().Inset(Margin));
    RelicCapacityBarVisual::AttachOrphanPartMark(inside, isUseless, MarkFont);
}

void AddMore(Ui::Parent lane, int count, float top) {
    HudText::Create("HudRelicOverflow", lane, RowAt(top, ChipHeight).Inset(Indent, Margin, Margin, Margin),
                    fmt::format("+{}", count),
                    {.size = MoreFont,
                     .color = UiPalette::TextSecondary,
                     .alignment = Alignment::MiddleLeft,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
}

}  // namespace

void RelicLane::Build() {
    const Vector2 size{HudLayout::RelicLaneWidth(*Node().Rect()), FirstChip};
    _lane = Ui::Create("RelicPanel", *this, Ui::Place::At(TopLeft, size, {}, {0.0f, 1.0f}));
    // Chips looks up the host on the lane's node, so the lane has to exist by now.
    RelicCapacityReorderHost& chips = Chips();
    chips.Layout = RelicCapacityReorderHost::ChipLayout::Vertical;
    chips.AllowReorder = false;
    chips.OnChipClicked = [this](int index) { Hud().Panel<RelicDetail>()->ShowWorn(index); };
}

RelicCapacityReorderHost& RelicLane::Chips() const { return RelicCapacityReorderHost::On(_lane->Node()); }

void RelicLane::BindPlayer(SceneNode& player) {
    auto* worn = player.Get<RelicEquipment>();
    if (!worn) return;
    worn->OnEquipmentChanged.Add(this, &RelicLane::Refresh);
    Refresh();
}

void RelicLane::OnFrame() {
    // AddWord and AddBar measure in canvas units while they build, so a new width needs new
    // contents, not just a wider lane.
    if (const float width = HudLayout::RelicLaneWidth(*Node().Rect()); width != _lane->Width()) {
        _lane->SetWidth(width);
        Refresh();
    }
    _lane->Node().SetActive(!SpellingChallengeOverlay::IsBlockingGameHotkeys() &&
                            !Hud().IsOpen(BattleGameplayPause::Settlement));
}

int RelicLane::FittingChips() const {
    const float room = Node().Rect()->Height() * (TopLeft.y - LowestChip) - FirstChip;
    // One gap is added because the last chip needs none below it: 48 units hold (48 + 8) / 56 = 1
    // chip and 104 hold 2. Less than one chip's height, or a negative room, gives 0.
    return room < ChipHeight ? 0 : Math::ToInt((room + Gap) / ChipStep);
}

void RelicLane::Refresh() {
    const auto* worn = Hud().OfPlayer<RelicEquipment>();
    if (!worn) return;
    // The old chips go first, then BeginPaint, and only then does AddChip bind new ones.
    _lane->Node().DestroyChildren();
    Chips().BeginPaint();
    AddHeader(*_lane, *worn);
    AddBar(*_lane, *worn);

    const int count = worn->EquippedCount(), fitting = FittingChips();
    // With 5 places, 5 relics get a chip each, but 7 get 4 chips and "+3". Without any place the
    // count is still shown.
    const int shown = count <= fitting ? count : std::max(0, fitting - 1);  // the last place tells how many more
    float bottom = FirstChip;
    for (int i = 0; i < shown; ++i, bottom += ChipStep) AddChip(*_lane, *worn, i, bottom);
    if (count > shown) {
        AddMore(*_lane, count - shown, bottom);
        bottom += ChipStep;
    }
    // Each row moved bottom on by a chip and a gap, so the gap after the last one is taken off:
    // two chips give 54 + 112 - 8 = 158. With no relics the height stays 54.
    _lane->SetHeight(bottom > FirstChip ? bottom - Gap : bottom);
}
