// The modal spelling challenge: fill in a word's missing letters. It can't be asked yet: there is never one to dismiss.
#pragma once

namespace SpellingChallengeOverlay {

inline void DismissActive() {}

}  // namespace SpellingChallengeOverlay
