// Raises a relic word's permanent tier by one, paid with its fragments: the relic cabinet's upgrade button.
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
    int Tier = 1;       // the relic's, from now on
    std::string Error;  // for the player; empty on success
};
Outcome TryUpgrade(IDataService* data, std::string_view englishOrKey, DictService* dict);

}  // namespace RelicCabinetUpgrade
