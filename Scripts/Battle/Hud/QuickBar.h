// Four consumables within the thumb's reach: a tap or the keys 1 to 4 use one.
#pragma once

#include <array>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Player/PlayerInventory.h"

class QuickBar : public HudPanel {
public:
    void Build() override;
    void BindPlayer(SceneNode& player) override;

private:
    void Refresh();

    std::array<Ref<Image>, PlayerInventory::QuickBarSize> _icons;
    std::array<Ref<UiText>, PlayerInventory::QuickBarSize> _counts;
};

// Assigns an item that is dragged here from the backpack's list to a quick slot. Also for the quick slots that the
// backpack shows.
class QuickSlotDrop : public Component, public IDrop {
public:
    int SlotIndex = 0;

    void OnDrop(PointerEvent& event) override;
};

class QuickBarSlotUI : public QuickSlotDrop, public IPointerClick {
public:
    void OnPointerClick(PointerEvent& event) override;
};
