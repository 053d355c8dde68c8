// What one of the player's skill slots holds, on the character's sheet: the skill, its level and all of its numbers.
#pragma once

#include "Engine/UI/Ui.h"

class PlayerStats;
class SkillLoadout;

namespace SkillCard {

// Shows the present moment. Without skills the slot is empty.
void Create(Ui::Parent parent, const Ui::Place& place, int slot, const SkillLoadout* skills, const PlayerStats* stats);

}  // namespace SkillCard
