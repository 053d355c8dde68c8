// The relic words and skills of the last confirmed loadout, remembered in two texts of the player record, so that the
// next run can start with the same set-up.
#pragma once

#include <string>
#include <vector>

#include "Core/SkillId.h"

struct PlayerData;

namespace LastClearPrepLoadoutRules {

bool HasRemembered(const PlayerData& player);

void Remember(PlayerData& player, const std::vector<std::string>& englishes, const std::vector<SkillId>& skills);
std::vector<std::string> RememberedEnglishes(const PlayerData& player);  // in the order in which they were equipped
std::vector<SkillId> RememberedSkills(const PlayerData& player);         // what no skill is called is left out

// The later loadout of the two saves wins, whatever the rest of them says; one that remembers nothing never does.
void MergeCloud(PlayerData& local, const PlayerData& remote);

}  // namespace LastClearPrepLoadoutRules
