// What one of the player's skill slots holds, on the character's sheet: the skill, its level and all of its numbers.
#pragma once

#include "Engine/UI/Ui.h"

class PlayerStats;
class SkillLoadout;

namespace SkillCard {

// The card isn't updated later. Without skills it shows an empty slot.
void Create(Ui::Parent parent, const Ui::Place& place, int slot, const SkillLoadout* skills, const PlayerStats* stats);

}  // namespace SkillCard
