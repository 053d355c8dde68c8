/*
 * Prices the equipped and bagged relics by their run tier, one line each, and adds the fragments
 * of such lines to the saved data.
 */
#include "Battle/Hud/Windows/RunRelicFragmentSettlement.h"

#include "Core/RelicUpgradeEconomy.h"
#include "Core/RunRecords.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"

namespace RunRelicFragmentSettlement {

std::vector<RelicFragmentSettleLine> Collect(std::span<const RunRelicItem> equipped,
                                             std::span<const RunRelicItem> bag) {
    std::vector<RelicFragmentSettleLine> lines;
    // The braced list copies two spans, not the relics behind them.
    for (const auto& relics : {equipped, bag}) {
        for (const RunRelicItem& relic : relics) {
            std::string key = RelicMetagameKey::ForEnglish(relic.English);
            if (key.empty()) continue;
            lines.push_back({.English = relic.English,
                             .RelicKey = std::move(key),
                             .RunTier = relic.QualityTier,
                             .Fragments = RelicUpgradeEconomy::FragmentsFromRunRelic(relic.QualityTier)});
        }
    }
    return lines;
}

void Apply(IDataService* data, const std::vector<RelicFragmentSettleLine>& lines) {
    if (!data) return;
    // One SaveTogether around the loop, so all lines go into the same save.
    data->SaveTogether([&] {
        for (const RelicFragmentSettleLine& line : lines) {
            // Collect keeps lines that pay nothing, so they are skipped here. A word on two lines
            // is paid twice.
            if (line.Fragments > 0 && !line.RelicKey.empty()) data->AddRelicFragments(line.RelicKey, line.Fragments);
        }
    });
}

}  // namespace RunRelicFragmentSettlement
