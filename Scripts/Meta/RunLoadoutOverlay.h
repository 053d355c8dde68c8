// Opens the screen on which relics, skills and consumables are chosen before a run.
#pragma once

#include <memory>
#include <string>

#include "Engine/Scene/Routine.h"

class RunLoadout;

namespace RunLoadoutOverlay {

void Show(const std::string& battleSceneName);
// The same in two frames, because it takes long for players who know thousands of words: one collects what can be
// chosen, the next builds the screen.
Routine CoShow(std::string battleSceneName);

}  // namespace RunLoadoutOverlay
