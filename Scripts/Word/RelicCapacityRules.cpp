/*
 * Prices words in cells and purchases in gold, and orders the bag by the same cell price.
 */
#include "Word/RelicCapacityRules.h"

#include <algorithm>

#include "Engine/Base/Text.h"

// Counts bytes, so hyphens, blanks and accented letters cost nothing: "well-fed" takes 7 cells.
int RelicCapacityRules::LetterCost(std::string_view english) {
    return static_cast<int>(std::ranges::count_if(
        english, [](char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); }));
}

int RelicCapacityRules::SumLetterCost(const std::vector<RunRelicItem>& items) {
    int sum = 0;
    for (const RunRelicItem& item : items) sum += LetterCost(item.English);
    return sum;
}

int RelicCapacityRules::GetExpandCostForTier(int tierIndex0) {
    return tierIndex0 >= 0 && tierIndex0 < MaxExpandTiers ? ExpandCosts[static_cast<size_t>(tierIndex0)] : 0;
}

bool RelicCapacityRules::CanAffordExpand(int nextTierIndex, int runGold) {
    const int cost = GetExpandCostForTier(nextTierIndex);
    // A cost of 0 means that the tier doesn't exist, so it must be refused however much gold there
    // is.
    return cost > 0 && runGold >= cost;
}

bool RelicBagOrder::IsBefore(const RunRelicItem& a, const RunRelicItem& b) {
    const int costA = RelicCapacityRules::LetterCost(a.English), costB = RelicCapacityRules::LetterCost(b.English);
    if (costA != costB) return costA < costB;
    const int order = Text::CompareIgnoringCase(a.English, b.English);
    // The sort isn't stable, so two relics with the same word need InstanceId to keep a fixed
    // order.
    return order != 0 ? order < 0 : a.InstanceId < b.InstanceId;
}

void RelicBagOrder::Sort(std::vector<RunRelicItem>& bag) { std::ranges::sort(bag, IsBefore); }
