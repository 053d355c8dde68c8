// The mastered words as relics that can be raised to higher tiers. So far it only knows whether there is one to raise.
#pragma once

class DictService;
class IDataService;

namespace RelicCabinetCatalog {

bool HasAnyUpgradeable(IDataService* data, DictService* dict);

}  // namespace RelicCabinetCatalog
