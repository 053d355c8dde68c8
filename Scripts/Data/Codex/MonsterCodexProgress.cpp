/*
 * Turns kills into lit codex entries and claims into diamonds, and decides which saved claims
 * count. Both changes go through the shared data service, and ClaimStateChanged is raised only
 * when the service accepted a new entry.
 */
#include "Data/Codex/MonsterCodexProgress.h"

#include <fmt/format.h>

#include <algorithm>

#include "Data/Codex/MonsterCodexId.h"
#include "Data/DataServiceLocator.h"

namespace MonsterCodexProgress {

bool TryRevealOnKill(char letter, int qualityTier, bool isRanged) {
    IDataService* data = DataServiceLocator::Data();
    const std::optional<int> id = MonsterCodexId::TryPack(letter, qualityTier, isRanged);
    // The service refuses an id that is already lit, so repeated kills of one form raise no event.
    if (!data || !id || !data->TryAddMonsterCodexLit(*id)) return false;
    ClaimStateChanged();
    return true;
}

bool TryClaim(int id) {
    IDataService* data = DataServiceLocator::Data();
    const std::optional<MonsterCodexId::Form> form = MonsterCodexId::TryUnpack(id);
    if (!data || !form) return false;

    // Saved together: were the game killed between two writes, the claim would be there without its diamonds.
    bool isClaimed = false;
    data->SaveTogether([&] {
        isClaimed = data->TryAddMonsterCodexClaimed(id);
        // The reward name carries the id, so merged saves pay each form once. Id 7 is the ranged
        // 'a' of tier 3: "codex:7" earns 100.
        if (isClaimed)
            data->EarnOnce(fmt::format("codex:{}", id), MonsterCodexId::DiamondForQuality(form->QualityTier));
    });
    // Raised after SaveTogether has returned, so that listeners don't run inside the batch.
    if (isClaimed) ClaimStateChanged();
    return isClaimed;
}

bool IsUnclaimed(IDataService* data, int id) {
    return data && data->IsMonsterCodexLit(id) && !data->IsMonsterCodexClaimed(id);
}

int CountLitRevealable(IDataService* data) {
    if (!data) return 0;
    const std::vector<int> lit = data->GetMonsterCodexLitIds();
    return static_cast<int>(std::ranges::count_if(lit, MonsterCodexId::IsRevealable));
}

// Keeps only claims that are revealable and lit; the set drops duplicates. With 3 and 9 lit and
// only 3 claimed, the claim of 3 stays even when claims weren't tracked.
std::set<int> ResolveClaimedOnLoad(const std::set<int>& lit, const std::vector<int>& savedClaimed, bool claimTracked) {
    std::set<int> claimed;
    if (!claimTracked && IsFalseClaimMirror(lit, savedClaimed)) return claimed;
    for (int id : savedClaimed) {
        if (MonsterCodexId::IsRevealable(id) && lit.contains(id)) claimed.insert(id);
    }
    return claimed;
}

bool IsFalseClaimMirror(const std::set<int>& lit, const std::vector<int>& claimed) {
    if (lit.empty() || claimed.empty()) return false;
    // std::ranges::includes needs both ranges sorted, and a saved list may have any order. With 3
    // and 9 lit, the list 9, 3 is a mirror, while 3 alone is not.
    const std::set<int> saved(claimed.begin(), claimed.end());
    return std::ranges::includes(saved, lit);
}

}  // namespace MonsterCodexProgress
