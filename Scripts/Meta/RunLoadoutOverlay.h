// Opens the screen on which relics, skills and consumables are chosen before a run.
#pragma once

#include <memory>
#include <string>

#include "Engine/Scene/Routine.h"

class RunLoadout;

namespace RunLoadoutOverlay {

void Show(const std::string& battleSceneName);
// The same over two frames, for whoever knows thousands of words: one works out what there is, the next shows it.
Routine CoShow(std::string battleSceneName);

}  // namespace RunLoadoutOverlay
