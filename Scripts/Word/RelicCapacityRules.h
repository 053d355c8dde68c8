// Each letter of a word takes one cell of relic capacity. More cells can be bought during a run, for run gold.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "Core/RunRecords.h"

namespace RelicCapacityRules {

int LetterCost(std::string_view english);  // A to Z only
int SumLetterCost(const std::vector<RunRelicItem>& items);

inline constexpr int ExpandStep = 2;  // cells of one purchase
inline constexpr std::array ExpandCosts = {100, 130, 169, 220, 286, 372, 484, 629, 818, 1063, 1382, 1797, 2336};
inline constexpr int MaxExpandTiers = static_cast<int>(ExpandCosts.size());
inline constexpr int MaxExtraCapacity = ExpandStep * MaxExpandTiers;

int GetExpandCostForTier(int tierIndex0);  // 0 when there is no such purchase
bool CanAffordExpand(int nextTierIndex, int runGold);

}  // namespace RelicCapacityRules

// The order of the bag in which unequipped relics lie: few letters first, then by the alphabet.
namespace RelicBagOrder {

bool IsBefore(const RunRelicItem& a, const RunRelicItem& b);
void Sort(std::vector<RunRelicItem>& bag);

}  // namespace RelicBagOrder
