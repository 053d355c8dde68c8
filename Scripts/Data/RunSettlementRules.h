// What a run pays: whether it counts at all, the diamonds, and the fragments that its relics turn into.
#pragma once

#include <set>
#include <span>
#include <string>
#include <vector>

class IDataService;
struct RunRelicItem;

// What one relic pays to the relic cabinet.
struct RelicFragmentSettleLine {
    std::string English;   // as in the run
    std::string RelicKey;  // see RelicMetagameKey
    int RunTier = 1;
    int Fragments = 0;
};

namespace RunSettlementRules {

inline constexpr double ZeroSettlementSeconds = 45.0;

// Too short, or nothing found: such a run pays nothing and isn't counted, and takes its diamonds back.
bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount);
// How many of these relics (RunRelicItem's InstanceId) were not brought into the run.
int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds);

// One line for each relic; none for a relic without a word.
std::vector<RelicFragmentSettleLine> CollectFragments(std::span<const RunRelicItem> relics);

// What the run owes when the player leaves it, when it didn't begin, or when the program ended in the middle of it.
void PayUnfinishedRun(IDataService* data);

}  // namespace RunSettlementRules
