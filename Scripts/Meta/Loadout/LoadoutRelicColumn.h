// The list of relic words that can be picked, and the capacity bar with the picked ones.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/UI/Ui.h"
#include "Meta/Loadout/LoadoutRelicSearch.h"
#include "Meta/Loadout/PrepRelicRules.h"

class RunLoadout;

class LoadoutRelicColumn : public Component {
public:
    void Build();
    void Refresh();
    void FlashGrownCapacity();
    // Lists these words, by their WordEntry::Identity, before all others, which stay sorted as the player likes. {}
    // ends that.
    void PutFirst(std::vector<std::string> words);
    UiRect* RowOf(std::string_view word);  // by its WordEntry::Identity; none when the list doesn't show it

    void OnDestroy() override;

private:
    RunLoadout& Loadout() const;
    void BuildSearch();
    void BuildCapacityBlock();
    void Sort();
    void ShowRows();
    std::string RowName(int relic) const;
    std::string BookOf(int relic) const;
    void FillRow(UiRect& row, int relic);
    bool IsBlocked(int relic) const;
    void ShowStatus();
    Routine CoFlashGrownCapacity();
    void ShowBar();
    void Toggle(int relic);

    std::optional<LoadoutRelicSearch> _search;
    std::string _query;
    std::vector<std::string> _first;
    std::vector<int> _order, _shown;  // all relics in the chosen order, and those of them that the search finds
    Ref<TextField> _searchField;
    Ref<Button> _sortButton;
    PrepRelicListSortMode _sort = PrepRelicListSortMode::Capacity;
    Ref<ScrollView> _list;
    Ref<LongList> _rows;
    Ref<UiText> _status;
    Ref<UiRect> _bar;
};
