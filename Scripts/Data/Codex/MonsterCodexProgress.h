// Which forms of the monster codex are lit by a kill and claimed for diamonds, and how a save's claims are judged when
// it is loaded or merged. The lit and claimed ids themselves lie with the progress service.
#pragma once

#include <set>
#include <vector>

#include "Engine/Base/Event.h"

class IDataService;

namespace MonsterCodexProgress {

inline Event<> ClaimStateChanged;  // after every form that was lit or claimed

bool TryRevealOnKill(char letter, int qualityTier, bool isRanged);
bool TryClaim(int id);
bool IsUnclaimed(IDataService* data, int id);
int CountLitRevealable(IDataService* data);

// Saves from before claims were tracked list every lit form as claimed although none was: such a list counts as empty.
// A save that tracks claims is taken at its word.
std::set<int> ResolveClaimedOnLoad(const std::set<int>& lit, const std::vector<int>& savedClaimed, bool claimTracked);
bool IsFalseClaimMirror(const std::set<int>& lit, const std::vector<int>& claimed);

}  // namespace MonsterCodexProgress
