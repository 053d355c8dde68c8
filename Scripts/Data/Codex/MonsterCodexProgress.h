// The monster codex: a kill lights a monster's entry, and the player can claim diamonds for it once. Also which claims
// of a save count when it is loaded or merged. The progress service keeps the ids that are lit and claimed.
#pragma once

#include <set>
#include <vector>

#include "Engine/Base/Event.h"

class IDataService;

namespace MonsterCodexProgress {

inline Event<> ClaimStateChanged;  // raised after an entry was lit or claimed

bool TryRevealOnKill(char letter, int qualityTier, bool isRanged);
bool TryClaim(int id);
bool IsUnclaimed(IDataService* data, int id);
int CountLitRevealable(IDataService* data);

// Older versions wrote every lit entry into the list of claims though none was claimed. Without `claimTracked`, a list
// that holds all lit entries counts as empty.
std::set<int> ResolveClaimedOnLoad(const std::set<int>& lit, const std::vector<int>& savedClaimed, bool claimTracked);
bool IsFalseClaimMirror(const std::set<int>& lit, const std::vector<int>& claimed);

}  // namespace MonsterCodexProgress
