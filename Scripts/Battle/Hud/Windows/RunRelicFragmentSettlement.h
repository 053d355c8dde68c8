// Turns the relics that a run leaves behind into fragments for the relic cabinet.
#pragma once

#include <span>
#include <string>
#include <vector>

class IDataService;
struct RunRelicItem;

// What one relic pays.
struct RelicFragmentSettleLine {
    std::string English;   // as in the run
    std::string RelicKey;  // see RelicMetagameKey
    int RunTier = 1;
    int Fragments = 0;
};

namespace RunRelicFragmentSettlement {

// One line for each relic, the equipped ones first; none for a relic without a word.
std::vector<RelicFragmentSettleLine> Collect(std::span<const RunRelicItem> equipped, std::span<const RunRelicItem> bag);
void Apply(IDataService* data, const std::vector<RelicFragmentSettleLine>& lines);

}  // namespace RunRelicFragmentSettlement
