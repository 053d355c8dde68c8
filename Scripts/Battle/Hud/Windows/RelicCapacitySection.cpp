/*
 * Shows the worn relics as chips on two rows of cells, with figures above them and a button for
 * more capacity beside them. Make builds the fixed parts and connects the chips' callbacks, and
 * has to run before Refresh, which rewrites the figures and fills both rows anew from
 * RelicEquipment. _shown keeps the relics' instance ids in painted order, so that a tap or a drag
 * can be traced to the place where the relic is now. Each row counts its used cells as chips are
 * added, and that count places the next one.
 */
#include "Battle/Hud/Windows/RelicCapacitySection.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Player/RelicEquipment.h"
#include "Core/GameManager.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/Relics/RelicCapacityBarVisual.h"
#include "UI/Relics/RelicCapacityReorderHost.h"
#include "Word/RelicCapacityReorder.h"

namespace {

// The rows are high enough for fingers.
constexpr float BaseBottom = 0.42f, BaseTop = 0.79f, ExtraBottom = 0.03f, ExtraTop = 0.4f;
constexpr float RowLeft = 0.104f, RowRight = 0.852f;
constexpr float FiguresFont = 30.0f, SmallestFigures = 18.0f;
constexpr float MarkFont = 22.0f;
constexpr int HatchCell = 16;

// PlaceOf supplies the horizontal extent; the vertical one is stretched over the whole row.
Ui::Place CellsOf(int first, int count, int rowCells) {
    Ui::Place place = RelicCapacityBarVisual::PlaceOf(first, count, rowCells);
    place.anchorMin.y = 0.0f;
    place.anchorMax.y = 1.0f;
    return place;
}

}  // namespace

void RelicCapacitySection::Make(BattleHud& hud, Ui::Parent bar, CapacityExpansion& expansion) {
    // Kept as a pointer and used by the chips' callbacks, so the HUD must outlive this section.
    _hud = &hud;
    const UiRect& section = Ui::Create("RelicCapacityBar", bar, {0.012f, 0.04f, 0.988f, 0.96f});
    _section = section.Node();
    _figures = HudText::Create(
        "Occupancy", section, {0.02f, 0.8f, 0.988f, 0.97f}, "",
        {.size = FiguresFont, .smallest = SmallestFigures, .wrap = false, .overflow = Overflow::Ellipsis});
    AddRow(_base, "CapacityBaseRow", "默认法宝容量", UiPalette::P23, BaseBottom, BaseTop);
    AddRow(_extra, "CapacityExtraRow", "可扩展容量", UiPalette::Warning, ExtraBottom, ExtraTop);
    // The button's callback holds a reference to expansion, which must therefore live as long as
    // the button. The label stays empty until Refresh writes it.
    _expand =
        GameButton::Create(RelicCapacityReorder::ExpandButtonName, section, {0.862f, ExtraBottom, 0.992f, BaseTop}, "",
                           {.fill = UiPalette::CtaPressed, .label = {.size = 20.0f, .bold = true, .smallest = 11.0f}},
                           [&expansion] { expansion.Offer(); });
    _expand->Node().Add<ButtonBlinker>();

    RelicCapacityReorderHost& chips = RelicCapacityReorderHost::On(*_section);
    // The host reports the index that the chip was painted with. IndexNow turns it into the
    // present one, and a tap on a relic that is gone does nothing.
    chips.OnChipClicked = [this](int shown) {
        if (const int index = IndexNow(shown); index >= 0) OnChipTapped(index);
    };
    chips.OnChipMoved = [this](int shown, int insertAt) {
        const int index = IndexNow(shown);
        // The sound plays just for a move that was really made.
        if (index >= 0 && _hud->OfPlayer<RelicEquipment>()->TryMoveEquipped(index, insertAt))
            UiAudio::Play(UiAudio::Kind::Select);
    };
}

void RelicCapacitySection::AddRow(Row& row, const char* name, const char* caption, Color color, float bottom,
                                  float top) {
    HudText::Create("Caption", *_section, {0.004f, bottom, 0.098f, top}, caption,
                    {.size = 22.0f,
                     .color = color.WithAlpha(0.95f),
                     .alignment = Alignment::MiddleLeft,
                     .smallest = 12.0f,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
    // An empty holder: ShowRows destroys and rebuilds what is inside, while the caption stays
    // outside it and is made just once.
    row.place = Ui::Create(name, *_section, {RowLeft, bottom, RowRight, top});
}

// Another finger may have taken a relic out since the chips were painted.
int RelicCapacitySection::IndexNow(int shown) const {
    const std::vector<RunRelicItem>& worn = _hud->OfPlayer<RelicEquipment>()->GetEquippedItems();
    // Painted as A, B, C with A taken out since: a tap on C arrives as 2 and gives 1, a tap on A
    // gives -1. The argument must be an index into _shown.
    const auto found = std::ranges::find(worn, _shown[static_cast<size_t>(shown)], &RunRelicItem::InstanceId);
    return found != worn.end() ? static_cast<int>(found - worn.begin()) : -1;
}

void RelicCapacitySection::Refresh() {
    const auto* worn = _hud->OfPlayer<RelicEquipment>();
    if (!worn) return;
    ShowFigures(*worn);
    ShowRows(*worn);
}

void RelicCapacitySection::ShowFigures(const RelicEquipment& worn) {
    // Locked is what expansions could still add: a hard cap of 40 with a limit of 30 gives 10.
    const int remaining = worn.RemainingCapacity(), locked = worn.HardCap() - worn.CapacityLimit();
    std::string figures =
        fmt::format("已占用 {} · 空余 {}",
                    RelicCapacityBarVisual::FormatUsed(worn.UsedCapacity(), worn.CapacityLimit()), remaining);
    if (locked > 0) figures += fmt::format(" · 未解锁 {}", locked);
    _figures->SetText(figures);

    const bool canExpand = worn.CanExpandMore();
    const int cost = RelicCapacityRules::GetExpandCostForTier(worn.NextExpandTierIndex());
    _expand->Node().FindChild("T")->Get<UiText>()->SetText(canExpand ? fmt::format("扩展容量\n{}金币", cost)
                                                                     : "容量已满");
    _expand->SetInteractable(canExpand);
    // The hint depends on the run's gold, so a change of gold calls for a Refresh just as a change
    // of relics does.
    _expand->Get<ButtonBlinker>()->SetBlinking(worn.ShouldHintExpandCapacity(GameManager::Instance().RunGold));
}

// Relics fill the first row and go on in the second: one that reaches into it has a chip in both.
void RelicCapacitySection::ShowRows(const RelicEquipment& worn) {
    using namespace RelicCapacityBarVisual;
    // A negative bonus counts as none, so it can't make the second row shorter.
    const int bonus = std::max(0, worn.LetterUBonus());
    const int extraCells = bonus + RelicCapacityRules::MaxExtraCapacity;
    _base.cells = BaseRowCells;
    _base.open = worn.BaseCap();
    _extra.cells = ExtraRowScaleUnits(extraCells);
    // Bonus cells are open without being bought: 5 bought cells and a bonus of 3 give 8. The limit
    // keeps the open part within the row.
    _extra.open = std::min(worn.ExtraCapacity() + bonus, extraCells);

    RelicCapacityReorderHost::On(*_section).BeginPaint();
    // Marks the first row's frame while few cells remain. Once the used capacity reaches the base
    // capacity the mark goes away.
    const bool isShort = worn.RemainingCapacity() <= FewCells && worn.UsedCapacity() < worn.BaseCap();
    for (Row* row : {&_base, &_extra}) {
        // Back to zero before chips are added, as AddChip starts from this count.
        row->used = 0;
        row->place->Node().DestroyChildren();
        Kit::OutlineBox("Frame", *row->place, {}, FrameFill(row == &_base && isShort));
    }
    _shown.clear();
    for (int i = 0; i < worn.EquippedCount(); ++i) {
        // Pushed for every relic in step with i, so the index bound to a chip is also its index in
        // _shown.
        _shown.push_back(worn.GetEquipped(i)->InstanceId);
        const int cost = RelicCapacityRules::LetterCost(worn.GetEquipped(i)->English);
        // Works with the cells that earlier relics have left. With 2 free in the first row, a
        // relic that costs 5 takes those 2 and 3 in the second.
        const Split cells = AllocateAcrossRows(cost, _base.open - _base.used, _extra.open - _extra.used);
        AddChip(_base, i, cells.toBase, worn);
        AddChip(_extra, i, cells.toExtra, worn);
    }

    // Runs after the chips, when used is final: the free segment covers the open cells behind
    // them, and a full row gets none.
    const auto addFree = [](const Row& row, const char* name) {
        if (row.open > row.used) Ui::Create(name, *row.place, CellsOf(row.used, row.open - row.used, row.cells));
    };
    addFree(_base, "Seg_BaseEmpty");
    addFree(_extra, RelicCapacityReorder::ExtraEmptySegmentName);
    // Locked cells follow the open ones: with 20 cells and 15 open, the grey box starts at cell 15
    // and covers 5.
    if (const int locked = _base.cells - _base.open; locked > 0) {
        Image& grey = Kit::LightBox("Seg_LockedGrey", *_base.place, CellsOf(_base.open, locked, _base.cells),
                                    {0.22f, 0.24f, 0.3f, 0.92f}, {.chamfer = 2, .border = 1});
        UiText& label =
            HudText::Create("T", grey, {0.04f, 0.05f, 0.96f, 0.95f}, "未解锁", {.color = UiPalette::TextDisabled});
        ApplyLabelStyle(label, locked);
    }
    if (const int locked = _extra.cells - _extra.open; locked > 0) {
        Image& seal = Ui::Panel("Seg_LockedSeal", *_extra.place, CellsOf(_extra.open, locked, _extra.cells),
                                Color::White, HudArt::GetCapacitySealHatch(HatchCell));
        // Tiled, so the hatch repeats over any number of locked cells instead of being stretched.
        seal.SetType(Image::Type::Tiled);
        seal.SetHitTarget(false);
    }
}

void RelicCapacitySection::AddChip(Row& row, int equippedIndex, int cells, const RelicEquipment& worn) {
    // A relic that lies wholly in one row has no cells in the other, and so no chip there.
    if (cells == 0) return;
    const RunRelicItem& relic = *worn.GetEquipped(equippedIndex);
    Image& chip = RelicCapacityBarVisual::AddSegment(
        "Tut_CapChip_" + relic.English, *row.place, CellsOf(row.used, cells, row.cells),
        {equippedIndex, relic.English, relic.QualityTier}, cells, worn.Englishes(), MarkFont);
    // Both parts of a split relic are bound to the same index, so either can be tapped or dragged.
    RelicCapacityReorderHost::On(*_section).BindChip(chip.Rect(), equippedIndex);
    // Raised last, since the chip's own place is computed from the count before it.
    row.used += cells;
}
