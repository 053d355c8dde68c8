// The relics that the player carries: each with what the dictionary says and what it gives, and a button that puts it on.
// The bar below shows those that are worn.
#pragma once

#include <vector>

#include "Battle/Hud/Windows/BackpackPage.h"
#include "Battle/Hud/Windows/RelicCapacitySection.h"

class BackpackRelics : public BackpackPage {
public:
    void Refresh() override;
    bool CloseQuestion() { return _expansion.Close(); }

protected:
    void MakeBar(Image& bar) override;
    void Deselect() override;

private:
    static constexpr int None = -1;
    struct Row {  // of a place in the bag; hidden once the bag is shorter
        Ref<Image> box, icon;
        Ref<UiText> title, info, stats;
    };

    void AddRow(int index);
    void Show(const Row& row, const RunRelicItem& relic) const;
    void TapRow(int index);
    void PutOn(int index);
    void TakeOff(int equippedIndex);

    std::vector<Row> _rows;
    RelicCapacitySection _capacity;
    CapacityExpansion _expansion;
    int _selected = None;  // in the bag
};
