/*
 * Lays out the quick slots with the shop link beside them, and opens the right overlay when one is
 * tapped. The assignments belong to the loadout of the RunLoadoutScreen; this component keeps only
 * references to the widgets and copies the state into them in Refresh. Build must therefore run
 * before Refresh. Changes made in an overlay come back through its callback, which triggers a new
 * Refresh.
 */
#include "Meta/Loadout/LoadoutQuickSlots.h"

#include <algorithm>

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"
#include "Meta/DiamondShopOverlay.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "Meta/MetaWarehouseOverlay.h"
#include "UI/ItemUiIcon.h"
#include "UI/UiAudio.h"

using namespace UiPalette;

void LoadoutQuickSlots::Build() {
    // The button is as high as both lines: the link to the shop alone is too thin for a thumb.
    Image& shop = Ui::Panel("ShopBtn", *this, {0.0304f, 0.004f, 0.16f, 0.098f}, Color::White.WithAlpha(0.0f));
    Ui::Label(
        "QuickLabel", shop, {0.0f, 0.47f, 1.0f, 1.0f}, "快捷物品栏",
        {.size = 30.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true, .smallest = 18.0f});
    UiText& hint =
        Ui::Label("Hint", shop, {0.0f, 0.0f, 1.0f, 0.49f}, "前往钻石商城购买物品 ▶",
                  {.size = 18.0f, .color = ElementIce, .alignment = Alignment::MiddleLeft, .smallest = 12.0f});
    Button& button = Ui::MakeButton(shop, [this] { OpenShop(); });
    // The panel is fully transparent, so the visible hint serves as the button's target instead.
    button.SetTarget(&hint);
    UiAudio::Bind(button, UiAudio::Kind::PanelOpen);

    for (int i = 0; i < MetaLoadoutDraft::QuickSlotCount; ++i) {
        // Centres are spaced evenly across the width: slot 0 is at 0.2, slot 3 at 0.2 + 0.05 * 3 =
        // 0.35.
        const Vector2 centre{0.2f + 0.05f * static_cast<float>(i), 0.056f};
        Image& slot = Ui::Panel(fmt::format("QuickSlot{}", i), *this, Ui::Place::At(centre, {76.0f, 76.0f}), P10);
        Ui::Outline(slot, P23.WithAlpha(0.92f), {2.0f, -2.0f});
        // Leaves a rim of 3 units of the slot's colour, and takes no touches, so that they reach
        // the slot's button.
        Ui::Panel("Inner", slot, Ui::Place().Inset(3.0f), P07).SetHitTarget(false);
        _slots[static_cast<size_t>(i)] = {
            .icon = Ui::Picture("Icon", slot, {0.1f, 0.14f, 0.9f, 0.94f}, nullptr),
            .empty = Ui::Label("EmptyLabel", slot, {}, "空", {.size = 23.0f, .color = P24, .bold = true}),
            .count = Ui::Label("Count", slot, {0.3f, 0.02f, 0.96f, 0.4f}, "",
                               {.size = 20.0f, .color = White, .alignment = Alignment::BottomRight, .bold = true})};
        Ui::Outline(*_slots[static_cast<size_t>(i)].count, P07.WithAlpha(0.92f), {1.0f, -1.0f});
        UiAudio::Bind(Ui::MakeButton(slot, [this, i] { Open(i); }), UiAudio::Kind::Select);
    }
}

void LoadoutQuickSlots::Refresh() {
    for (int i = 0; i < MetaLoadoutDraft::QuickSlotCount; ++i) {
        const auto& assignment = Get<RunLoadoutScreen>()->Loadout().quickSlots.GetSlot(i);
        const Slot& slot = _slots[static_cast<size_t>(i)];
        ItemUiIcon::Apply(slot.icon.Get(), assignment.IsEmpty() ? std::nullopt : assignment.ItemType);
        slot.empty->SetVisible(assignment.IsEmpty());
        slot.count->SetText(assignment.IsEmpty() ? "" : fmt::format("×{}", assignment.Count));
    }
}

void LoadoutQuickSlots::Open(int slot) {
    if (!Get<RunLoadoutScreen>()->Reacts(fmt::format("QuickSlot{}", slot))) return;
    IDataService& data = *DataServiceLocator::Data();
    // A single item of any type in the warehouse is enough. With none there is nothing to choose
    // from, so the tap leads to the shop instead.
    const bool hasAny = std::ranges::any_of(ItemMeta::AllButGold(), [&](ItemType type) {
        return data.GetMetaInventoryCount(ItemMeta::GetInventoryId(type)) > 0;
    });
    if (!hasAny) return OpenShop();
    // The overlay holds a Ref rather than a plain pointer, so its callback does nothing if this
    // component is gone by then.
    MetaWarehouseOverlay::Show(Get<RunLoadoutScreen>()->Loadout().quickSlots, slot, [self = Ref(this)] {
        if (self) self->Refresh();
    });
}

void LoadoutQuickSlots::OpenShop() {
    // Also covers the way here from Open: a slot that reacts during the lesson still doesn't lead
    // to the shop.
    if (Get<RunLoadoutScreen>()->IsLed()) return;
    DiamondShopOverlay::Show([screen = Ref(Get<RunLoadoutScreen>())] {
        if (screen) screen->Refresh();
    });
}
