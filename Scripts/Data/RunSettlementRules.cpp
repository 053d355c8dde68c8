#include "Data/RunSettlementRules.h"

#include <algorithm>
#include <utility>

#include "Core/RelicUpgradeEconomy.h"
#include "Core/RunRecords.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Math.h"

namespace {

constexpr double ZeroSettlementSeconds = 45.0;

}  // namespace

namespace RunSettlementRules {

bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount) {
    return combatElapsedSec <= ZeroSettlementSeconds || (runDiamondsPicked <= 0 && extraRelicCount <= 0);
}

int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds) {
    return static_cast<int>(std::ranges::count_if(instanceIds, [&](int id) { return !prepInstanceIds.contains(id); }));
}

std::vector<RelicFragmentSettleLine> CollectFragments(std::span<const RunRelicItem> relics) {
    std::vector<RelicFragmentSettleLine> lines;
    for (const RunRelicItem& relic : relics) {
        std::string key = RelicMetagameKey::ForEnglish(relic.English);
        if (key.empty()) continue;
        lines.push_back({.English = relic.English,
                         .RelicKey = std::move(key),
                         .RunTier = relic.QualityTier,
                         .Fragments = RelicUpgradeEconomy::FragmentsFromRunRelic(relic.QualityTier)});
    }
    return lines;
}

void PayFragments(IDataService* data, const std::vector<RelicFragmentSettleLine>& lines) {
    if (!data) return;
    data->SaveTogether([&] {
        for (const RelicFragmentSettleLine& line : lines) {
            if (line.Fragments > 0 && !line.RelicKey.empty()) data->AddRelicFragments(line.RelicKey, line.Fragments);
        }
    });
}

void RestoreDiamondBalance(IDataService* data, int diamondAtCombatStart) {
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    player.Diamond = std::max(0, diamondAtCombatStart);
    data->UpdatePlayerData(player);
}

void RecordCompletedRun(IDataService* data) {
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    player.TotalRuns = Math::AddSaturated(std::max(player.TotalRuns, 0), 1);
    data->UpdatePlayerData(player);
}

void PayUnfinishedRun(IDataService* data) {
    if (!data) return;
    data->SaveTogether([data] {
        PlayerData& player = data->GetOrCreatePlayerData();
        const UnfinishedRun run = std::exchange(player.Unfinished, {});
        if (run.Diamonds > 0) {
            player.Diamond = Math::AddSaturated(player.Diamond, run.Diamonds);
            data->UpdatePlayerData(player);
        }
        for (const auto& [itemId, left] : run.Items) data->AddMetaInventoryCount(itemId, std::max(left, 0));
        for (const auto& [key, count] : run.Fragments) {
            if (count > 0 && !key.empty()) data->AddRelicFragments(key, count);
        }
        if (!run.HasEnded) return;
        RecordCompletedRun(data);
        TutorialConfig::MarkInRunTeachCompleted();
    });
}

}  // namespace RunSettlementRules
