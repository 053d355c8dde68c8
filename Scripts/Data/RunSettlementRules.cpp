/*
 * Decides what a finished run is worth and has an unfinished one paid. The rules only compute from
 * their arguments; PayUnfinishedRun alone changes saved data.
 */
#include "Data/RunSettlementRules.h"

#include <algorithm>

#include "Core/RelicUpgradeEconomy.h"
#include "Core/RunRecords.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/TutorialConfig.h"

namespace RunSettlementRules {

bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount) {
    // Exactly 45 seconds is still too short. Beyond that, one diamond or one extra relic is
    // enough.
    return combatElapsedSec <= ZeroSettlementSeconds || (runDiamondsPicked <= 0 && extraRelicCount <= 0);
}

int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds) {
    return static_cast<int>(std::ranges::count_if(instanceIds, [&](int id) { return !prepInstanceIds.contains(id); }));
}

std::vector<RelicFragmentSettleLine> CollectFragments(std::span<const RunRelicItem> relics) {
    std::vector<RelicFragmentSettleLine> lines;
    for (const RunRelicItem& relic : relics) {
        std::string key = RelicMetagameKey::ForEnglish(relic.English);
        // A relic without a word has no key to store fragments under.
        if (key.empty()) continue;
        lines.push_back({.English = relic.English,
                         .RelicKey = std::move(key),
                         .RunTier = relic.QualityTier,
                         .Fragments = RelicUpgradeEconomy::FragmentsFromRunRelic(relic.QualityTier)});
    }
    return lines;
}

void PayUnfinishedRun(IDataService* data) {
    if (!data) return;
    data->SaveTogether([data] {
        // The tutorial mark belongs to a run that counts as played, so it is saved together with
        // the payment.
        if (data->PayUnfinishedRun()) TutorialConfig::MarkInRunTeachCompleted();
    });
}

}  // namespace RunSettlementRules
