// The four quick slots at the bottom of the loadout, and the link to the shop.
#pragma once

#include <array>

#include "Engine/UI/Ui.h"
#include "Meta/MetaLoadoutDraft.h"

class LoadoutQuickSlots : public Component {
public:
    void Build();
    void Refresh();

private:
    void Open(int slot);
    void OpenShop();

    struct Slot {
        Ref<Image> icon;
        Ref<UiText> empty, count;
    };
    std::array<Slot, MetaLoadoutDraft::QuickSlotCount> _slots;
};
