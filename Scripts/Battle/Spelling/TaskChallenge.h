// Spelling as the way to something in the cave: which words chests and altars ask for, and where the challenge opens.
#pragma once

#include <vector>

class SceneNode;
struct WordEntry;

namespace TaskChallenge {

std::vector<const WordEntry*> Words();  // of the run's tasks, in their order
const WordEntry* CurrentWord();         // after the last task that one's; none without a run
SceneNode* Canvas();                    // the battle's interface, if there is one

void GrantGoldBonus();  // what the player's relics promise for a solved word

}  // namespace TaskChallenge
