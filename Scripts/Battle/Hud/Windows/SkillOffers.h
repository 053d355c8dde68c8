// Which skills a level-up offers, and what improving one brings.
#pragma once

#include <string>
#include <vector>

#include "Core/SkillId.h"

class PlayerStats;
class SkillLoadout;

namespace SkillOffers {

// New skills and better ones while a slot is free, only better ones after that. Fewer than asked for when there are no more.
std::vector<SkillId> Draw(const SkillLoadout& skills, int count);

int SlotOf(const SkillLoadout& skills, SkillId id);  // the first that holds it, else -1

// What changes from this level to the next, a line for each number. Without stats, as for a player without any bonus.
std::string DescribeUpgrade(SkillId id, int level, const PlayerStats* stats);

}  // namespace SkillOffers
