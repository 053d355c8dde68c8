// The relic words that can be taken along, and the capacity bar in which those that are lie.
#pragma once

#include <string>

#include "Engine/UI/Ui.h"
#include "Meta/Loadout/PrepRelicRules.h"

class RunLoadout;

class LoadoutRelicColumn : public Component {
public:
    void Build();
    void Refresh();

private:
    RunLoadout& Loadout() const;
    void BuildSearch();
    void BuildCapacityBlock();
    void ShowRows();
    void AddRow(int relic);
    void ShowStatus();
    void ShowBar();
    void Toggle(int relic);

    std::string _search;
    PrepRelicListSortMode _sort = PrepRelicListSortMode::Capacity;
    Ref<ScrollView> _list;
    Ref<UiText> _status, _sortLabel;
    Ref<UiRect> _bar;
};
