/*
 * Checks a relic's key, tier and fragments in turn, and writes only when all three allow the
 * upgrade. A refusal changes nothing and returns the reason with a text for the player.
 */
#include "Data/RelicCabinetUpgrade.h"

#include "Core/RelicUpgradeEconomy.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Engine/Base/Text.h"

namespace RelicCabinetUpgrade {

Outcome TryUpgrade(IDataService* data, std::string_view englishOrKey, DictService* dict) {
    constexpr int LowestTier = RelicUpgradeEconomy::MinTier;
    if (!data) return {Result::InvalidKey, LowestTier, "数据未就绪"};
    // The canonical key is used for all reads and writes below, so they concern the same entry.
    const std::string key = RelicMetagameKey::CanonicalKey(Text::Trim(englishOrKey), dict);
    if (key.empty()) return {Result::InvalidKey, LowestTier, "无效法宝"};

    const int tier = data->GetRelicMetagameTier(key);
    const int cost = RelicUpgradeEconomy::FragmentCostToNext(tier);
    // A cost of 0 marks the highest tier.
    if (cost == 0) return {Result::AlreadyMaxTier, tier, "已满阶，无法再升"};
    const int fragments = data->GetRelicFragmentCount(key);
    if (fragments < cost) {
        return {Result::NotEnoughFragments, tier, RelicUpgradeEconomy::CabinetShortageMessage(tier, fragments)};
    }

    // Saved together: were the game killed between two writes, the fragments would be gone without the tier.
    data->SaveTogether([&] {
        // Can't go below 0 after the check above: 12 fragments at a cost of 10 leave 2.
        data->SetRelicFragmentCount(key, fragments - cost);
        data->SetRelicMetagameTier(key, tier + 1);
    });
    return {Result::Success, tier + 1, ""};
}

}  // namespace RelicCabinetUpgrade
