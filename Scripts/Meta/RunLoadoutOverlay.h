// Opens the screen on which relics, skills and consumables are chosen before a run.
#pragma once

#include <string>

namespace RunLoadoutOverlay {

void Show(const std::string& battleSceneName);

}  // namespace RunLoadoutOverlay
