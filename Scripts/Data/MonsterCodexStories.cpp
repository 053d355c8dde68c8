/*
 * Returns an empty text for every letter and tier.
 */
#include "Data/MonsterCodexStories.h"

std::string_view MonsterCodexStories::Story(char /*letter*/, int /*qualityTier*/) { return {}; }
