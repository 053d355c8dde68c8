// Which skills a player may use: the part of SkillCatalog that knows the save.
#pragma once

#include <set>

#include "Core/SkillCatalog.h"

class IDataService;

namespace SkillCatalog {

// Without a service of its own the question goes to the game's.
bool IsUnlockedForPlay(SkillId id, IDataService* data = nullptr);
// Also those that were unlocked for this run alone.
bool CanEquipInLoadout(SkillId id, IDataService* data, const std::set<SkillId>& runSessionUnlocked);

}  // namespace SkillCatalog
