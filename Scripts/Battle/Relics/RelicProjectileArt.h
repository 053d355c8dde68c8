// How the weapons of word relics look. Relics can't be equipped yet, so no weapon drives anything.
#pragma once

#include <string>

namespace RelicProjectileArt {

// The word whose weapon the player's body swings or fires; empty without one.
inline std::string ResolveBodyAttackAnimEnglish() { return ""; }

}  // namespace RelicProjectileArt

// Which set of pictures and sounds a word's weapon uses: "r1", "m1" …
namespace RelicProjectileStyleResolver {

inline std::string ResolveSlugFromWordEnglish(const std::string& /*english*/) { return ""; }

}  // namespace RelicProjectileStyleResolver
