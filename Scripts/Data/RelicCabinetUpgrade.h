// Raises a relic word's permanent tier by one for its fragments. The relic cabinet's upgrade button calls it.
#pragma once

#include <string>
#include <string_view>

class DictService;
class IDataService;

namespace RelicCabinetUpgrade {

enum class Result { Success = 0, InvalidKey = 1, AlreadyMaxTier = 2, NotEnoughFragments = 3 };

inline constexpr bool RequiresConfirmDialog = false;  // one tap is enough

struct Outcome {
    RelicCabinetUpgrade::Result Result = RelicCabinetUpgrade::Result::Success;
    int Tier = 1;       // the relic's permanent tier after this
    std::string Error;  // a text for the player; empty on success
};
Outcome TryUpgrade(IDataService* data, std::string_view englishOrKey, DictService* dict);

}  // namespace RelicCabinetUpgrade
