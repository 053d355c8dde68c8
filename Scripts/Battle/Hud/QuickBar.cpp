/*
 * Lays the quick slots into the cluster that PlayerBars has made, so that panel has to be built
 * first. Refresh reads the whole inventory state anew whenever the inventory reports a change, and
 * keeps no copy. Taps and drops take the opposite way: the slot components change the inventory
 * directly, through the current player, and do not touch the icons themselves.
 */
#include "Battle/Hud/QuickBar.h"

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Battle/Hud/PlayerBars.h"
#include "Battle/Hud/Windows/BackpackSlotUI.h"
#include "UI/ItemUiIcon.h"
#include "UI/Kit.h"

namespace {

constexpr Vector2 CountSize{52.0f, 30.0f}, CountPlace{-10.0f, 10.0f};  // from the slot's lower right corner
constexpr float CountFont = 20.0f;

PlayerInventory* Inventory() {
    const BattleUnit* player = BattleUnits::Player();
    return player ? player->Get<PlayerInventory>() : nullptr;
}

}  // namespace

void QuickBar::Build() {
    const UiRect& cluster = Hud().Panel<PlayerBars>()->Cluster();
    for (int i = 0; i < PlayerInventory::QuickBarSize; ++i) {
        const float left = BottomCluster::SlotLeft(i);
        Image& slot = Kit::LightBox("QSlot_" + std::to_string(i + 1), cluster,
                                    {left, 0.1f, left + BottomCluster::SlotWidth, 0.9f},
                                    UiPalette::SurfaceCard.WithAlpha(0.92f), {.chamfer = 3, .border = 2});
        slot.SetHitTarget(true);
        // Counted from 0 as in the inventory, while the node's name counts from 1.
        slot.Node().Add<QuickBarSlotUI>().SlotIndex = i;
        _icons[i] = Ui::Picture("Icon", slot, {0.1f, 0.22f, 0.9f, 0.92f}, nullptr, Color::Clear);
        const Vector2 corner{1.0f, 0.0f};
        _counts[i] = HudText::Create(
            "Count", slot, Ui::Place::At(corner, CountSize, CountPlace, corner), "",
            {.size = CountFont, .color = UiPalette::Warning, .alignment = Alignment::BottomRight, .wrap = false});
        HudText::AddOutline(*_counts[i]);
    }
}

void QuickBar::BindPlayer(SceneNode& player) {
    auto* inventory = player.Get<PlayerInventory>();
    if (!inventory) return;
    inventory->OnInventoryChanged.Add(this, &QuickBar::Refresh);
    // The event tells of later changes only; what the player already carries has to be shown now.
    Refresh();
}

void QuickBar::Refresh() {
    const auto* inventory = Hud().OfPlayer<PlayerInventory>();
    if (!inventory) return;
    for (int i = 0; i < PlayerInventory::QuickBarSize; ++i) {
        const std::optional<ItemType> type = inventory->GetQuickBarItem(i);
        const int count = type ? inventory->GetCount(*type) : 0;
        // An assigned item that has run out looks like an empty slot, but its assignment is left
        // alone here, so it shows again once the count is above 0.
        ItemUiIcon::Apply(_icons[i].Get(), count > 0 ? type : std::nullopt);
        _counts[i]->SetText(count > 0 ? std::to_string(count) : "");
    }
}

void QuickSlotDrop::OnDrop(PointerEvent& event) {
    // Anything dragged from elsewhere than a backpack row has no stack and is ignored.
    const auto* row = event.dragged ? event.dragged->Get<BackpackSlotUI>() : nullptr;
    const std::optional<PlayerInventory::Stack> stack = row ? row->DraggedStack() : std::nullopt;
    // A drop also reaches slots that a window covers: only the one that is visible at this point takes the item.
    const SceneNode* seen = Pointers::ElementAt(event.position);
    if (stack && seen && seen->IsUnder(Node())) Inventory()->AssignToQuickBar(stack->type, SlotIndex);
}

void QuickBarSlotUI::OnPointerClick(PointerEvent&) {
    if (PlayerInventory* inventory = Inventory()) inventory->UseQuickSlot(SlotIndex);
}
