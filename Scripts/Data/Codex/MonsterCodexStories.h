// The stories of the monster codex: one for every letter from a to t at each of the four quality tiers, for its melee
// and its ranged monster alike. MonsterCodexLore decides when they are shown.
#pragma once

#include <string_view>

namespace MonsterCodexStories {

// For letters 'a' to 't' and tiers 0 to 3. Each has MinStoryChars to MaxStoryChars characters (MonsterCodexId).
std::string_view Story(char letter, int qualityTier);

}  // namespace MonsterCodexStories
