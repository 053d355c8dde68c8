// The relics that the player carries: each with what the dictionary says and what it gives, and a button that puts it on.
// The bar below shows those that are worn.
#pragma once

#include <map>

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
    static constexpr int None = 0;

    // Relics are given by their InstanceId: indices change when another pointer puts a relic on meanwhile.
    Image& MakeRow(const RunRelicItem& relic);
    int IndexOf(int relic) const;  // in the bag; -1 when it isn't there
    void TapRow(int relic);
    void PutOn(int relic);
    void TakeOff(int equippedIndex);

    std::map<int, Ref<Image>> _rows;  // of each relic that was ever in the bag, hidden while it isn't
    RelicCapacitySection _capacity;
    CapacityExpansion _expansion;
    int _selected = None;
};
