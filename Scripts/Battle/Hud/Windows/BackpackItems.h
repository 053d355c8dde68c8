// The backpack's consumables. One is used at once, or put on the quick bar: by choosing it and a slot, in any order, or by
// dragging it there.
#pragma once

#include <array>
#include <vector>

#include "Battle/Hud/Windows/BackpackPage.h"
#include "Battle/Player/PlayerInventory.h"

class BackpackItems : public BackpackPage {
public:
    void Refresh() override;

protected:
    void MakeBar(Image& bar) override;
    void Deselect() override { _selected = _armedSlot = None; }

private:
    static constexpr int None = -1;
    struct Row {  // of a backpack slot; hidden while it is empty
        Ref<Image> box, icon;
        Ref<UiText> name, description, count;
    };
    struct QuickSlot {
        Ref<Image> box, icon;
        Ref<UiText> caption;
    };

    void AddRow(int slot);
    void AddQuickSlot(const UiRect& slots, int slot);
    void ShowQuickSlot(int slot);
    void TapRow(int slot);
    void TapQuickSlot(int slot);
    void Assign(int backpackSlot, int quickSlot);
    bool CanUse(int slot) const;
    void UseSelected();

    std::vector<Row> _rows;
    Ref<Button> _useNow;
    std::array<QuickSlot, PlayerInventory::QuickBarSize> _quickSlots;
    int _selected = None;   // a backpack slot
    int _armedSlot = None;  // the quick slot that gets the next item that is tapped
};
