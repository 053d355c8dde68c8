// What developers can order during a run, by a word and its numbers; CheatLine is where they type it. To have another
// command, write its function and name it in the table.
#pragma once

#include <string>
#include <string_view>

struct BattleRun;

namespace CheatCommands {

// Carries out a line and shows above the player what came of it; answers the same text.
std::string Apply(BattleRun& run, std::string_view line);

}  // namespace CheatCommands
