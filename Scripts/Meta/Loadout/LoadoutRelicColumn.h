// The relic words that can be taken along, and the capacity bar in which those that are lie.
#pragma once

#include <string>
#include <vector>

#include "Engine/UI/Ui.h"
#include "Meta/Loadout/PrepRelicRules.h"

class RunLoadout;

class LoadoutRelicColumn : public Component {
public:
    void Build();
    void Refresh();
    void FlashGrownCapacity();

    void OnFrame() override;

private:
    RunLoadout& Loadout() const;
    void BuildSearch();
    void BuildCapacityBlock();
    void ShowRows();
    bool Matches(int relic);
    void PrepareSearch(size_t relics, double seconds);
    std::string RowName(int relic) const;
    void AddRow(int relic);
    void FillRow(UiRect& row, int relic);
    bool IsBlocked(int relic) const;
    void ShowStatus();
    Routine CoFlashStatus();
    void ShowBar();
    void Toggle(int relic);

    std::string _search;
    std::vector<std::string> _searchTexts;  // of the first relics; soon of all
    Ref<TextField> _searchField;
    Ref<Button> _sortButton;
    PrepRelicListSortMode _sort = PrepRelicListSortMode::Capacity;
    Ref<ScrollView> _list;
    Ref<UiText> _status;
    Ref<UiRect> _bar;
};
