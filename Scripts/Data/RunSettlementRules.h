// What the player gets at the end of a run: whether it counts at all, and how many fragments its relics become.
#pragma once

#include <set>
#include <span>
#include <string>
#include <vector>

class IDataService;
struct RunRelicItem;

// The fragments that one relic becomes.
struct RelicFragmentSettleLine {
    std::string English;   // as the run showed it
    std::string RelicKey;  // see RelicMetagameKey
    int RunTier = 1;
    int Fragments = 0;
};

namespace RunSettlementRules {

inline constexpr double ZeroSettlementSeconds = 45.0;

// A run that was too short, or in which nothing was found: it doesn't count, and the player keeps none of its diamonds.
bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount);
// How many of these relics (RunRelicItem's InstanceId) were not brought into the run.
int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds);

// A line for each relic that has a word.
std::vector<RelicFragmentSettleLine> CollectFragments(std::span<const RunRelicItem> relics);

// Pays what UnfinishedRun holds: when the player leaves a run, when a run couldn't begin, and at the start after the
// game was closed during a run.
void PayUnfinishedRun(IDataService* data);

}  // namespace RunSettlementRules
