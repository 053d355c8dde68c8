#include "Data/RelicCabinetUpgrade.h"

#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/RelicUpgradeEconomy.h"
#include "Engine/Base/Text.h"

namespace RelicCabinetUpgrade {

Result TryUpgrade(IDataService* data, std::string_view englishOrKey, DictService* dict, int& newTier,
                  std::string& error) {
    newTier = RelicUpgradeEconomy::MinTier;
    error.clear();
    if (!data) return error = "数据未就绪", Result::InvalidKey;

    const std::string key = RelicMetagameKey::CanonicalKey(Text::Trim(englishOrKey), dict);
    if (key.empty()) return error = "无效法宝", Result::InvalidKey;

    const int tier = data->GetRelicMetagameTier(key);
    newTier = tier;
    const int cost = RelicUpgradeEconomy::FragmentCostToNext(tier);
    if (cost == 0) return error = "已满阶，无法再升", Result::AlreadyMaxTier;

    const int fragments = data->GetRelicFragmentCount(key);
    if (fragments < cost) {
        error = RelicUpgradeEconomy::CabinetShortageMessage(tier, fragments);
        return Result::NotEnoughFragments;
    }

    // Price and tier reach the save together: a kill in between must not take the fragments for nothing.
    newTier = tier + 1;
    data->SaveTogether([&] {
        data->SetRelicFragmentCount(key, fragments - cost);
        data->SetRelicMetagameTier(key, newTier);
    });
    return Result::Success;
}

}  // namespace RelicCabinetUpgrade
