/*
 * Picks the text for a codex entry: the coming-soon hint for anything outside the revealable
 * letters, otherwise the story of that letter and tier.
 */
#include "Data/Codex/MonsterCodexLore.h"

#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexStories.h"
#include "Engine/Base/Math.h"

std::string_view MonsterCodexLore::BuildStory(char letter, int qualityTier, bool /*isRanged*/) {
    // Asking for the ranged form serves only to get the lower-case letter.
    const char lower = MonsterCodexId::DisplayLetter(letter, true);
    if (lower < 'a' || lower >= 'a' + MonsterCodexId::RevealableLetterCount) return ComingSoonBody;
    // A tier out of range gets the nearest story: 7 is read as 3.
    return MonsterCodexStories::Story(lower, Math::Clamp(qualityTier, 0, MonsterCodexId::QualityCount - 1));
}
