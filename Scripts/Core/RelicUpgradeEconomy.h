// What it costs to raise a relic word's permanent tier, and how much of it a run's relics bring. Both are counted in
// fragments of that word.
#pragma once

#include <array>
#include <string>

namespace RelicUpgradeEconomy {

inline constexpr int MinTier = 1;
inline constexpr int MaxTier = 8;
inline constexpr std::array<int, MaxTier> FragmentCostFromTier = {0, 5, 10, 20, 40, 80, 160, 320};  // [present tier]

int ClampTier(int tier);
int FragmentCostToNext(int currentTier);  // 0: there is no next tier
int FragmentsFromRunRelic(int runTier);
bool CanAffordUpgrade(int currentTier, int fragmentCount);
std::string CabinetUpgradeButtonLabel(int currentTier, int fragmentCount);
std::string CabinetShortageMessage(int currentTier, int fragmentCount);

}  // namespace RelicUpgradeEconomy
