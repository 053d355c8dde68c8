/*
 * Applies the game's changes to the progress in memory and answers questions about it. A change
 * usually checks its input, alters _progress and calls Commit last, so that the derived class sees
 * the finished state. Changes to the player record go through UpdatePlayerData, which also stamps
 * the time. Word records are looked up with the identity that the present book gives their row,
 * while relic keys are left to RelicMetagameKey. Several changes are skipped without a commit when
 * they would alter nothing.
 */
#include "Data/ProgressDataService.h"

#include <algorithm>
#include <limits>

#include "Core/SkillCatalog.h"
#include "Data/Codex/MonsterCodexId.h"
#include "Data/DataServiceLocator.h"
#include "Data/Saves/VocabIdentityMigration.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Math.h"

namespace {

// The identity of the word that the present book has in this row; empty when there is none.
std::string PresentIdentity(int vocabId, int wordId) {
    return WordIdentity::Resolve(vocabId, wordId, "", DataServiceLocator::Dict());
}

// Of the status changes, only mastering a word asks for an immediate save; the others commit as
// not critical.
bool IsCritical(VocabProgressStatus status) { return status == VocabProgressStatus::Mastered; }

}  // namespace

// --- The player ---

PlayerData& ProgressDataService::GetOrCreatePlayerData() {
    // Creating the record is a change as well, so the first read may commit. Later calls return
    // the stored record itself, not a copy.
    if (!_progress.Player) {
        _progress.EnsurePlayer();
        Commit(false);
    }
    return *_progress.Player;
}

void ProgressDataService::UpdatePlayerData(PlayerData& data) {
    data.UpdatedAt = Dates::UtcMilliseconds();
    // The methods here pass the stored record back, which needs no copying. Another object
    // replaces the stored one, or becomes it when there is none.
    if (!_progress.Player || &*_progress.Player != &data) _progress.Player = data;
    Commit(true);
}

void ProgressDataService::EarnOnce(const std::string& reward, int diamonds) {
    // Booked before the reward is added, so that earlier changes of the balance are in the ledger
    // before the reward gets its own entry. This call also creates the player record that is
    // dereferenced below.
    _progress.BookDiamonds();
    _progress.Diamonds.EarnOnce(reward, diamonds);
    PlayerData& player = *_progress.Player;
    player.Diamond = Math::AddSaturated(player.Diamond, diamonds);
    UpdatePlayerData(player);
}

bool ProgressDataService::PayUnfinishedRun() {
    // An empty UnfinishedRun means there is nothing to pay, so no commit happens. The call also
    // makes sure that a player record exists.
    if (GetOrCreatePlayerData().Unfinished == UnfinishedRun{}) return false;
    const bool wasPlayed = _progress.PayUnfinishedRun();
    UpdatePlayerData(*_progress.Player);
    return wasPlayed;
}

int ProgressDataService::GetInitialSkillSlots() {
    if (!_progress.Player) return PlayerData::MinSkillSlots;
    // Clamped on reading too, because the stored number may lie outside the range. Without a
    // player record the minimum applies, and none is created.
    return Math::Clamp(_progress.Player->InitialSkillSlots, PlayerData::MinSkillSlots, PlayerData::MaxSkillSlots);
}

void ProgressDataService::SetInitialSkillSlots(int slots) {
    PlayerData& player = GetOrCreatePlayerData();
    player.InitialSkillSlots = Math::Clamp(slots, PlayerData::MinSkillSlots, PlayerData::MaxSkillSlots);
    UpdatePlayerData(player);
}

// --- Words ---

void ProgressDataService::UpsertVocabProgress(int wordId, int vocabId, VocabProgressStatus status,
                                              std::optional<int64_t> firstSeen, std::optional<int64_t> lastSeen,
                                              int correctDelta, int wrongDelta) {
    ChangeStatus(wordId, vocabId, status, firstSeen, lastSeen, correctDelta, wrongDelta);
    Commit(IsCritical(status));
}

void ProgressDataService::SetVocabProgressStatusBatch(int vocabId, const std::vector<int>& wordIds,
                                                      VocabProgressStatus status) {
    if (wordIds.empty()) return;
    // The whole batch shares the single commit below. The deltas of 0 leave the counts as they
    // are, and the missing times make LastSeen the present.
    for (int wordId : wordIds) ChangeStatus(wordId, vocabId, status, {}, {}, 0, 0);
    Commit(IsCritical(status));
}

void ProgressDataService::ChangeStatus(int wordId, int vocabId, VocabProgressStatus status,
                                       std::optional<int64_t> firstSeen, std::optional<int64_t> lastSeen,
                                       int correctDelta, int wrongDelta) {
    const int64_t now = Dates::UtcMilliseconds();
    // Claim gives the record to write to and tells whether it was just made, which decides about
    // FirstSeen below.
    const auto [word, isNew] = _progress.Words.Claim(wordId, vocabId, PresentIdentity(vocabId, wordId));
    word.Status = status;
    word.LastSeen = lastSeen.value_or(now);
    // A known word keeps its first date unless the caller gives another one; a new word without a
    // date gets the present time.
    if (isNew || firstSeen) word.FirstSeen = firstSeen.value_or(now);
    word.CorrectCount = Math::AddSaturated(word.CorrectCount, correctDelta);
    word.WrongCount = Math::AddSaturated(word.WrongCount, wrongDelta);
}

// A filter without a value lets every record through. The pointers lead into _progress.Words, so
// use them only while those records stay in place.
std::vector<const VocabProgressRecord*> ProgressDataService::QueryVocabProgress(
    std::optional<int> vocabId, std::optional<VocabProgressStatus> statusFilter) {
    std::vector<const VocabProgressRecord*> found;
    for (const VocabProgressRecord& word : _progress.Words) {
        if ((!vocabId || word.VocabId == vocabId) && (!statusFilter || word.Status == *statusFilter))
            found.push_back(&word);
    }
    return found;
}

bool ProgressDataService::IsVocabUnlocked(int vocabId) { return _progress.UnlockedVocabs.contains(vocabId); }

void ProgressDataService::SetVocabUnlocked(int vocabId, bool unlocked) {
    if (unlocked) _progress.UnlockedVocabs.insert(vocabId);
    else _progress.UnlockedVocabs.erase(vocabId);
    Commit(true);
}

void ProgressDataService::RecordWrongWord(int wordId, int vocabId) {
    // Claim makes the record when the word is not yet in the list, so a first mistake and a
    // repeated one take the same path.
    WrongWordRecord& word = _progress.WrongWords.Claim(wordId, vocabId, PresentIdentity(vocabId, wordId)).Word;
    word.WrongCount = Math::AddSaturated(word.WrongCount, 1);
    // A device whose clock is ahead may have removed the word "later" than now: then it would vanish again.
    const int64_t removedAt = _progress.WrongsRemovedAt.Get(PlayerProgress::WrongKey(word));
    constexpr int64_t Latest = std::numeric_limits<int64_t>::max();
    // With a removal at 900 and a clock at 700, the mistake is dated 901, just after the removal.
    // Limiting removedAt to Latest - 1 keeps the + 1 from overflowing.
    word.LastWrongAt = std::max(Dates::UtcMilliseconds(), std::min(removedAt, Latest - 1) + 1);
    Commit(false);
}

std::vector<const WrongWordRecord*> ProgressDataService::QueryWrongWords(std::optional<int> vocabId) {
    std::vector<const WrongWordRecord*> found;
    for (const WrongWordRecord& word : _progress.WrongWords) {
        if (!vocabId || word.VocabId == *vocabId) found.push_back(&word);
    }
    return found;
}

void ProgressDataService::ClearWrongWord(int wordId, int vocabId) {
    // A word that its book holds twice may have two records.
    const std::string identity = PresentIdentity(vocabId, wordId);
    // Each round removes the record it found, so the loop ends when no record matches the word any
    // more.
    while (WrongWordRecord* word = _progress.WrongWords.Find(wordId, vocabId, identity)) {
        // The removal must not be older than the mistake it removes. If LastWrongAt is 901 and the
        // clock says 700, 901 is stored, and a new mistake would then get 902.
        const int64_t removedAt = std::max(Dates::UtcMilliseconds(), word->LastWrongAt);
        // The key is built from the record, so this has to come before Remove.
        _progress.WrongsRemovedAt.Set(PlayerProgress::WrongKey(*word), removedAt);
        _progress.WrongWords.Remove(*word);
    }
    Commit(false);
}

// --- Skills ---

bool ProgressDataService::IsSkillUnlocked(std::string_view skillId) {
    const std::optional<SkillId> skill = EnumNames::Parse<SkillId>(skillId);
    // A name that is no SkillId counts as locked.
    if (!skill) return false;
    return SkillCatalog::IsDefaultUnlocked(*skill) || _progress.PurchasedSkills.contains(skillId);
}

void ProgressDataService::SetSkillUnlocked(std::string_view skillId, bool unlocked) {
    const std::optional<SkillId> skill = EnumNames::Parse<SkillId>(skillId);
    // Skills that are unlocked by default are not stored in PurchasedSkills, so they can't be
    // locked here either.
    if (!skill || SkillCatalog::IsDefaultUnlocked(*skill)) return;
    if (unlocked) _progress.PurchasedSkills.emplace(skillId);
    else _progress.PurchasedSkills.erase(std::string(skillId));
    Commit(true);
}

// --- Relics ---

int ProgressDataService::GetRelicMetagameTier(std::string_view key) {
    return RelicMetagameKey::LookupTier(_progress.RelicTiers, key);
}

void ProgressDataService::SetRelicMetagameTier(std::string_view key, int tier) {
    // The value goes under the canonical key, even if the caller passes the older form.
    RelicMetagameKey::WriteTier(_progress.RelicTiers, key, tier, DataServiceLocator::Dict());
    Commit(true);
}

int ProgressDataService::GetRelicFragmentCount(std::string_view key) {
    return RelicMetagameKey::LookupAmount(_progress.RelicFragments, key);
}

void ProgressDataService::SetRelicFragmentCount(std::string_view key, int count) {
    RelicMetagameKey::WriteAmount(_progress.RelicFragments, key, count, DataServiceLocator::Dict());
    Commit(true);
}

void ProgressDataService::AddRelicFragments(std::string_view key, int delta) {
    // Reads and writes through the two methods above, so this commits once. A sum of 0 or less
    // removes the entry.
    SetRelicFragmentCount(key, Math::AddSaturated(GetRelicFragmentCount(key), delta));
}

// --- The monster codex ---

bool ProgressDataService::IsMonsterCodexLit(int id) { return _progress.CodexLit.contains(id); }

bool ProgressDataService::TryAddMonsterCodexLit(int id) {
    // The check comes first, so an id that can't be revealed never enters the set. The insertion
    // itself tells whether the id is new; a repeated one returns false without a commit.
    if (!MonsterCodexId::IsRevealable(id) || !_progress.CodexLit.insert(id).second) return false;
    Commit(true);
    return true;
}

std::vector<int> ProgressDataService::GetMonsterCodexLitIds() {
    return {_progress.CodexLit.begin(), _progress.CodexLit.end()};
}

bool ProgressDataService::IsMonsterCodexClaimed(int id) { return _progress.CodexClaimed.contains(id); }

bool ProgressDataService::TryAddMonsterCodexClaimed(int id) {
    // An entry has to be lit before it can be claimed, and it can be claimed once. A caller that
    // gives a reward for it can rely on the result.
    if (!IsMonsterCodexLit(id) || !_progress.CodexClaimed.insert(id).second) return false;
    Commit(true);
    return true;
}

std::vector<int> ProgressDataService::GetMonsterCodexClaimedIds() {
    return {_progress.CodexClaimed.begin(), _progress.CodexClaimed.end()};
}

// --- The warehouse ---

int ProgressDataService::GetMetaInventoryCount(std::string_view itemId) { return _progress.Inventory.Get(itemId); }

void ProgressDataService::AddMetaInventoryCount(std::string_view itemId, int delta) {
    if (delta == 0 || itemId.empty()) return;
    // The stored counts stay above 0: 3 with a delta of -5 gives -2, and the entry is removed.
    const int count = Math::AddSaturated(GetMetaInventoryCount(itemId), delta);
    if (count > 0) _progress.Inventory.Set(itemId, count);
    else _progress.Inventory.Remove(itemId);
    // Before the commit, so that the player record is saved with the same counts as the inventory.
    _progress.MirrorInventory();
    Commit(true);
}

std::vector<MetaInventoryRecord> ProgressDataService::QueryMetaInventory() {
    std::vector<MetaInventoryRecord> items;
    for (const auto& [itemId, quantity] : _progress.Inventory) items.push_back({itemId, quantity});
    return items;
}

// --- Gift codes ---

bool ProgressDataService::IsGiftCodeRedeemed(std::string_view normalizedCode) {
    return _progress.RedeemedGiftCodes.contains(normalizedCode);
}

void ProgressDataService::MarkGiftCodeRedeemed(std::string_view normalizedCode) {
    // An empty code is ignored, and a code that is already marked causes no second commit.
    if (normalizedCode.empty() || !_progress.RedeemedGiftCodes.emplace(normalizedCode).second) return;
    Commit(true);
}

// Renews the words' identities and the relic keys from the given dictionary, all in memory. It
// doesn't call Commit itself.
void ProgressDataService::RefreshWordIdentities(DictService* dict) {
    VocabIdentityMigration::RemapProgress(_progress.Words, dict);
    VocabIdentityMigration::RemapWrongs(_progress.WrongWords, dict);
    RelicMetagameKey::MigrateTierMap(_progress.RelicTiers, dict);
    RelicMetagameKey::MigrateAmountMap(_progress.RelicFragments, dict);
}
