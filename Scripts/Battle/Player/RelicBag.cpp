/*
 * Keeps the unworn relics sorted, and notes changes in a flag so that several moves can be
 * announced as one.
 */
#include "Battle/Player/RelicBag.h"

#include <utility>

#include "Word/RelicCapacityRules.h"

const RunRelicItem* RelicBag::At(int index) const {
    return index >= 0 && index < static_cast<int>(_relics.size()) ? &_relics[static_cast<size_t>(index)] : nullptr;
}

// Put gets a copy, so the relic is still intact for the second event.
void RelicBag::PickUp(RunRelicItem relic) {
    Put(relic);
    TellIfChanged();
    OnRelicPickedUp(relic);
}

// Sorting may shift other relics, so indices from before no longer hold.
void RelicBag::Put(RunRelicItem relic) {
    _relics.push_back(std::move(relic));
    RelicBagOrder::Sort(_relics);
    _changed = true;
}

std::optional<RunRelicItem> RelicBag::Take(int index) {
    if (!At(index)) return {};
    const auto taken = _relics.begin() + index;
    std::optional<RunRelicItem> relic = std::move(*taken);
    _relics.erase(taken);
    _changed = true;
    return relic;
}

void RelicBag::TellIfChanged() {
    // The flag is cleared before the event, so a listener may change the bag again.
    if (std::exchange(_changed, false)) OnChanged();
}
