// How the worn relics fill the capacity, cell by cell: a tap takes one off, dragging changes their order, the button beside
// them buys more. Below the backpack's relics.
#pragma once

#include <functional>
#include <vector>

#include "Battle/Hud/ButtonBlinker.h"
#include "Battle/Hud/Windows/CapacityExpansion.h"

class RelicCapacityReorderHost;

class RelicCapacitySection {
public:
    std::function<void(int equippedIndex)> OnChipTapped;

    void Make(BattleHud& hud, Ui::Parent bar, CapacityExpansion& expansion);
    void Refresh();

private:
    struct Row {
        Ref<UiRect> place;
        int cells = 0;
        int used = 0, open = 0;  // open = unlocked, used or not
    };
    int IndexNow(int shown) const;  // of the relic whose chip this is; -1 when it is gone
    void AddRow(Row& row, const char* name, const char* caption, Color color, float bottom, float top);
    void ShowFigures(const RelicEquipment& worn);
    void ShowRows(const RelicEquipment& worn);
    void AddChip(Row& row, int equippedIndex, int cells, const RelicEquipment& worn);

    BattleHud* _hud = nullptr;
    Ref<SceneNode> _section;
    Ref<UiText> _figures;
    Row _base, _extra;
    std::vector<int> _shown;  // InstanceIds of the relics, in the order of their chips
    Ref<Button> _expand;
};
