// The relic words and skills of the last confirmed loadout. Two texts of the player record keep them, so that the next
// loadout can start with the same ones.
#pragma once

#include <string>
#include <vector>

#include "Core/SkillId.h"

struct PlayerData;

namespace LastClearPrepLoadoutRules {

bool HasRemembered(const PlayerData& player);

void Remember(PlayerData& player, const std::vector<std::string>& englishes, const std::vector<SkillId>& skills);
std::vector<std::string> RememberedEnglishes(const PlayerData& player);  // in the order in which they were equipped
std::vector<SkillId> RememberedSkills(const PlayerData& player);         // names that no skill has are left out

// Takes over the other save's loadout when that save is newer, or when this one has none.
void MergeCloud(PlayerData& local, const PlayerData& remote);

}  // namespace LastClearPrepLoadoutRules
