// Which skills a player may use. This part of SkillCatalog reads the save.
#pragma once

#include <set>

#include "Core/SkillCatalog.h"

class IDataService;

namespace SkillCatalog {

// Without `data` the game's own service is asked.
bool IsUnlockedForPlay(SkillId id, IDataService* data = nullptr);
// True also for a skill that was unlocked for the next run only.
bool CanEquipInLoadout(SkillId id, IDataService* data, const std::set<SkillId>& runSessionUnlocked);

}  // namespace SkillCatalog
