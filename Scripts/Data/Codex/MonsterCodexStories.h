// The stories that the monster codex tells: one for every letter from a to t at each of the four quality tiers, the
// same for its melee and its ranged form. Only the texts live here; MonsterCodexLore decides when they are shown.
#pragma once

#include <string_view>

namespace MonsterCodexStories {

// For letters 'a' to 't' and tiers 0 to 3, each between MonsterCodexId's MinStoryChars and MaxStoryChars long.
std::string_view Story(char letter, int qualityTier);

}  // namespace MonsterCodexStories
