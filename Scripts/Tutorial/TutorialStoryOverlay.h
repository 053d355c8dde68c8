// The opening story: pages that are typed out on a black screen, and the two ways past them.
#pragma once

#include <functional>

namespace TutorialStoryOverlay {

inline constexpr const char* ObjectName = "TutorialStoryOverlay";

// Runs the action once the story was read or skipped; not when the whole teaching is skipped, which opens the menu anew.
void Show(std::function<void()> onStartTrial);

}  // namespace TutorialStoryOverlay
