/*
 * Shows the backpack as a list of rows and the quick bar as a strip of slots, and lets taps pair
 * an item with a slot. A tap changes _selected or _armedSlot, may assign, and then calls Refresh,
 * which draws everything again from PlayerInventory; no copy of the stock is kept here. MakeBar
 * must have run before Refresh, since it makes the quick slots and the button that Refresh
 * updates. Rows are hidden when their slot empties, never removed, so an index in _rows is also
 * the backpack slot.
 */
#include "Battle/Hud/Windows/BackpackItems.h"

#include <fmt/format.h>

#include "Battle/Hud/QuickBar.h"
#include "Battle/Hud/Windows/BackpackSlotUI.h"
#include "Battle/Hud/Windows/GoodsRow.h"
#include "Core/ItemMeta.h"
#include "Engine/Base/EnumNames.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/ItemUiIcon.h"
#include "UI/Kit.h"
#include "UI/UiFontSizes.h"

namespace {

constexpr float RowHeight = 116.0f, IconSize = 96.0f, TextLeft = 128.0f;
constexpr float NameFont = 28.0f, DescriptionFont = 22.0f, CountFont = 28.0f;
constexpr float NoticeSeconds = 1.2f;

// In the bar.
constexpr float Bottom = 0.1f, Top = 0.9f;
constexpr float FirstSlot = 0.326f, SlotWidth = 0.1585f, SlotStep = 0.1685f;
constexpr float EmptyCaptionLeft = 0.06f, CaptionLeft = 0.3f;

}  // namespace

// --- The bar ---

void BackpackItems::MakeBar(Image& bar) {
    const UiRect& actions = Ui::Create("ItemActions", bar, {0.012f, 0.08f, 0.988f, 0.92f});
    _useNow = GameButton::Create(
        "UseNowBtn", actions, {0.01f, Bottom, 0.168f, Top}, "立即使用",
        {.fill = UiPalette::SuccessPressed,
         .label = {.size = 24.0f, .smallest = UiFontSizes::Smallest, .wrap = false, .overflow = Overflow::Ellipsis},
         .sound = UiAudio::Kind::Confirm},
        [this] { UseSelected(); });
    HudText::Create("QuickBarHeading", actions, {0.176f, Bottom, 0.318f, Top}, "快捷物品栏",
                    {.size = 20.0f,
                     .color = UiPalette::TextWeak,
                     .bold = true,
                     .smallest = 13.0f,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
    const UiRect& slots = Ui::Create("QuickSlots", actions, {});
    for (int i = 0; i < PlayerInventory::QuickBarSize; ++i) AddQuickSlot(slots, i);
}

void BackpackItems::AddQuickSlot(const UiRect& slots, int slot) {
    QuickSlot& made = _quickSlots[static_cast<size_t>(slot)];
    const float left = FirstSlot + static_cast<float>(slot) * SlotStep;
    Image& box =
        Ui::Panel("SlotBtn_" + std::to_string(slot), slots, {left, Bottom, left + SlotWidth, Top}, Color::White);
    // The slot number is captured by value, because the tap comes long after this call has
    // returned.
    UiAudio::Bind(Ui::MakeButton(box, [this, slot] { TapQuickSlot(slot); }), UiAudio::Kind::Select);
    // Tells the drop target which quick slot it stands for.
    box.Node().Add<QuickSlotDrop>().SlotIndex = slot;
    made.box = box;
    made.icon = Ui::Picture("Item", box, {0.04f, 0.22f, 0.28f, 0.86f}, nullptr, Color::Clear);
    made.caption = HudText::Create("Caption", box, {EmptyCaptionLeft, 0.08f, 0.96f, 0.92f}, "",
                                   {.size = 22.0f, .smallest = 14.0f, .wrap = false, .overflow = Overflow::Ellipsis});
}

void BackpackItems::ShowQuickSlot(int slot) {
    // Dereferenced without a test: Refresh, which calls this, has already returned if the player
    // has no inventory.
    const auto& inventory = *Hud().OfPlayer<PlayerInventory>();
    const std::optional<ItemType> type = inventory.GetQuickBarItem(slot);
    const int count = type ? inventory.GetCount(*type) : 0;
    // A type with a count of 0 is drawn as empty, just like no type at all. So the type is read
    // below only when there is one.
    const bool isFilled = count > 0;
    const QuickSlot& shown = _quickSlots[static_cast<size_t>(slot)];
    ItemUiIcon::Apply(shown.icon.Get(), isFilled ? type : std::nullopt);
    shown.caption->SetText(isFilled ? fmt::format("{}  x{}", ItemMeta::GetName(*type), count) : "空");
    shown.caption->SetColor(isFilled ? UiPalette::TextPrimary : UiPalette::TextDisabled);
    shown.caption->SetAlignment(isFilled ? Alignment::MiddleLeft : Alignment::MiddleCenter);
    // A filled slot moves its caption to 0.3, clear of the icon that ends at 0.28; an empty one
    // uses the whole width to centre its word.
    shown.caption->Rect().SetAnchors({isFilled ? CaptionLeft : EmptyCaptionLeft, 0.08f}, {0.96f, 0.92f});
    const bool isArmed = slot == _armedSlot;
    shown.box->SetSprite(HudArt::GetOutlineBox(UiPalette::SurfaceCard.WithAlpha(0.92f),
                                               isArmed ? UiPalette::Warning : UiPalette::P12.WithAlpha(0.45f), 2,
                                               isArmed ? 3 : 2));
    shown.box->SetType(Image::Type::Sliced);
}

// --- The list ---

void BackpackItems::AddRow(int slot) {
    Image& box = GoodsRow::Create("", List(), RowHeight, [this, slot] { TapRow(slot); });
    box.Node().Add<BackpackSlotUI>().Bind(slot, *Hud().OfPlayer<PlayerInventory>());
    // Rows may be made for slots that are still empty, so each starts hidden and Refresh shows
    // those with a stack.
    box.Node().SetActive(false);
    const auto add = [&box](const char* name, const Ui::Place& place, const Ui::LabelLook& look) -> UiText& {
        return HudText::Create(name, box, place, "", look);
    };
    _rows.push_back(
        {.box = box,
         .icon = GoodsRow::AddIcon(box, IconSize),
         .name = add("Name", Ui::Place(0.0f, 0.5f, 0.8f, 0.88f).Inset(TextLeft, 0.0f, 0.0f, 0.0f),
                     {.size = NameFont, .alignment = Alignment::MiddleLeft}),
         .description = add("Description", Ui::Place(0.0f, 0.08f, 0.8f, 0.5f).Inset(TextLeft, 0.0f, 0.0f, 0.0f),
                            {.size = DescriptionFont,
                             .color = UiPalette::P23.WithAlpha(0.95f),
                             .alignment = Alignment::TopLeft,
                             .overflow = Overflow::Truncate}),
         .count = add("Count", {0.82f, 0.18f, 0.98f, 0.82f},
                      {.size = CountFont, .color = UiPalette::Warning, .alignment = Alignment::MiddleRight})});
}

void BackpackItems::Refresh() {
    const auto* inventory = Hud().OfPlayer<PlayerInventory>();
    if (!inventory) return;
    // The chosen stack may have been used up since the last refresh. _selected can also be None
    // here, so this and CanUse rely on GetBackpackSlot giving nothing for -1.
    if (!inventory->GetBackpackSlot(_selected)) _selected = None;
    bool isEmpty = true;
    for (int i = 0; i < PlayerInventory::BackpackSize; ++i) {
        // Rows are made only as far as the last filled slot needs them. With slots 0 and 3 filled,
        // row 0 is made first, slots 1 and 2 are passed over, and slot 3 then adds rows 1 to 3, of
        // which only the last is shown.
        const std::optional<PlayerInventory::Stack> stack = inventory->GetBackpackSlot(i);
        isEmpty &= !stack;
        while (stack && static_cast<int>(_rows.size()) <= i) AddRow(static_cast<int>(_rows.size()));
        // An empty slot beyond the rows made so far has nothing to hide.
        if (static_cast<int>(_rows.size()) <= i) continue;
        // Taken only after rows were added, because growing the vector can move its elements and
        // leave an earlier reference dangling.
        const Row& row = _rows[static_cast<size_t>(i)];
        row.box->Node().SetActive(stack.has_value());
        if (!stack) continue;
        row.box->Node().SetName("BpRow_" + EnumNames::Of(stack->type));
        ItemUiIcon::Apply(row.icon.Get(), stack->type);
        row.name->SetText(ItemMeta::GetName(stack->type));
        row.name->SetColor(i == _selected ? UiPalette::Warning : UiPalette::TextPrimary);
        row.description->SetText(ItemMeta::GetBackpackDesc(stack->type));
        row.count->SetText(fmt::format("x{}", stack->count));
        GoodsRow::ShowSelected(*row.box, i == _selected);
    }
    for (int i = 0; i < PlayerInventory::QuickBarSize; ++i) ShowQuickSlot(i);
    ShowHint(isEmpty, "还没有药剂和卷轴。\n打开宝箱、打倒怪物，或者去商店，就会得到。");
    // Comes after _selected was corrected above, so the button goes dead once the chosen stack is
    // gone.
    _useNow->SetInteractable(CanUse(_selected));
}

// --- Choosing: an item and a slot belong together, whichever is tapped first ---

void BackpackItems::TapRow(int slot) {
    // After a tap at most one of _armedSlot and _selected is set: each handler uses up or clears
    // the armed slot before an item stays chosen.
    if (_armedSlot != None) {
        Assign(slot, _armedSlot);
        _armedSlot = None;
        // The item stays chosen after it was assigned, so it can be used at once or put on another
        // slot with one more tap.
        _selected = slot;
    } else {
        // A second tap on the same row takes the choice back.
        _selected = _selected == slot ? None : slot;
    }
    Refresh();
}

void BackpackItems::TapQuickSlot(int slot) {
    // A chosen item goes straight into the slot and stays chosen. Only without one does the tap
    // arm the slot, or disarm it when it was armed already.
    if (_selected != None) {
        Assign(_selected, slot);
        _armedSlot = None;
    } else {
        _armedSlot = _armedSlot == slot ? None : slot;
    }
    Refresh();
}

void BackpackItems::Assign(int backpackSlot, int quickSlot) {
    auto* inventory = Hud().OfPlayer<PlayerInventory>();
    const std::optional<PlayerInventory::Stack> stack = inventory->GetBackpackSlot(backpackSlot);
    if (!stack) return;
    // The quick bar gets the type, not the backpack slot; ShowQuickSlot then looks up the count by
    // that type.
    inventory->AssignToQuickBar(stack->type, quickSlot);
    // Slots count from 0 inside but from 1 for the player: slot 0 is announced as 1.
    Tell(fmt::format("已装配到快捷栏 {}", quickSlot + 1), NoticeSeconds);
}

// Revival scrolls work by themselves when the player falls.
bool BackpackItems::CanUse(int slot) const {
    // The player must have an inventory when this is called: Refresh returns early without one,
    // and UseSelected tests it first.
    const auto stack = Hud().OfPlayer<PlayerInventory>()->GetBackpackSlot(slot);
    return stack && stack->type != ItemType::RevivalPotion;
}

void BackpackItems::UseSelected() {
    auto* inventory = Hud().OfPlayer<PlayerInventory>();
    // Asked again at the press, since the stock may have changed after Refresh set the button. It
    // also makes sure that there is a stack before its type is read.
    if (inventory && CanUse(_selected)) inventory->Use(inventory->GetBackpackSlot(_selected)->type);
}
