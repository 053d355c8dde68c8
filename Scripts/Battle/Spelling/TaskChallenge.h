// Which words chests and altars ask the player to spell, and on which canvas the challenge opens.
#pragma once

#include <vector>

class SceneNode;
struct WordEntry;

namespace TaskChallenge {

std::vector<const WordEntry*> Words();  // of the run's tasks, in their order
const WordEntry* CurrentWord();         // of the present task, or of the last one when all are done; none without a run
SceneNode* Canvas();                    // the battle's interface, if there is one

void GrantGoldBonus();  // what the player's relics promise for a solved word

}  // namespace TaskChallenge
