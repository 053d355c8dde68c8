// The opening story, told once to every new player before the first lesson.
// A page is typed out unit by unit, so its length and its punctuation set how long it plays.
#pragma once

#include <array>

namespace TutorialStoryTexts {

extern const std::array<const char*, 3> OpeningStoryPages;

}  // namespace TutorialStoryTexts
