// Where relics, skills and consumables are chosen before a run. Until there is a screen for it, the run begins at once
// with the first of the starter words, as many as fit.
#pragma once

#include <string>

namespace RunLoadoutOverlay {

void Show(const std::string& battleSceneName);

}  // namespace RunLoadoutOverlay
