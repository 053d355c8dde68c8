// The opening story, told once to every new player before the first lesson.
// A page is typed out character by character, so its length and its punctuation decide how long that takes.
#pragma once

#include <array>

namespace TutorialStoryTexts {

extern const std::array<const char*, 3> OpeningStoryPages;

}  // namespace TutorialStoryTexts
