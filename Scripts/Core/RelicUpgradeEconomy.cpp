/*
 * Answers costs, affordability and button texts from one table of prices; FragmentCostToNext does
 * the lookup for the others.
 */
#include "Core/RelicUpgradeEconomy.h"

#include <algorithm>

#include "Engine/Base/Math.h"

namespace RelicUpgradeEconomy {

int ClampTier(int tier) { return Math::Clamp(tier, MinTier, MaxTier); }

int FragmentCostToNext(int currentTier) {
    // Tier 8 must not reach the table, whose last index is 7. Tier 3 costs 20.
    const bool hasNext = currentTier >= MinTier && currentTier < MaxTier;
    return hasNext ? FragmentCostFromTier[static_cast<size_t>(currentTier)] : 0;
}

// A tier 3 relic brings 3 fragments, and one of tier 0 still brings 1.
int FragmentsFromRunRelic(int runTier) { return ClampTier(runTier); }

bool CanAffordUpgrade(int currentTier, int fragmentCount) {
    const int cost = FragmentCostToNext(currentTier);
    // Without the first test, a cost of 0 at the top tier would count as affordable.
    return cost > 0 && fragmentCount >= cost;
}

std::string CabinetUpgradeButtonLabel(int currentTier, int fragmentCount) {
    const int cost = FragmentCostToNext(currentTier);
    if (cost == 0) return "已满阶";
    return fragmentCount >= cost ? "可升阶" : "还差" + std::to_string(cost - fragmentCount) + "碎片升阶";
}

std::string CabinetShortageMessage(int currentTier, int fragmentCount) {
    return "碎片不足 · 差 " + std::to_string(std::max(0, FragmentCostToNext(currentTier) - fragmentCount));
}

}  // namespace RelicUpgradeEconomy
