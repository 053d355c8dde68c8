/*
 * Turns two saves of one account into a single progress. Decide compares the two documents and
 * names an outcome; Merge takes that outcome, reads the documents through ReadSettled and hands
 * the results to Unite. Unite changes its second argument in place, and that argument is the base:
 * what can't be combined stays as the base has it. So Merge puts the winning save there or, after
 * a reset elsewhere, the archive. Counts are united by the larger value and sets by union, so
 * uniting the same ones again adds nothing.
 */
#include "Data/Saves/SaveMerge.h"

#include <algorithm>

#include "Data/LastClearPrepLoadoutRules.h"
#include "Data/Saves/SaveDocument.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Math.h"

namespace SaveMerge {

namespace {

// A document without a player record counts as older than any dated one.
int64_t UpdatedAt(const SaveDto& document) { return document.Player ? document.Player->UpdatedAt : 0; }

// The progress of a document as if its unfinished run had ended: items packed for it are back in the warehouse. They
// don't double by that, since the merge keeps the larger of two counts.
PlayerProgress ReadSettled(const SaveDto& document) {
    PlayerProgress progress;
    SaveDocument::Apply(document, progress);
    if (!progress.PayUnfinishedRun()) return progress;
    // Set before the call below, so that the call sees the flag.
    progress.Player->InRunTeachCompleted = true;
    TutorialConfig::ClearTeachReplayIfBothDone(*progress.Player);
    return progress;
}

template <class Value>
void Raise(Value& value, const Value& other) {
    value = std::max(value, other);
}

using Counts = OrderedMap<std::string, int>;

// Overload resolution prefers this more specialised template for maps. The general one would pick
// one whole map instead of raising it name by name.
template <class Value>
void Raise(OrderedMap<std::string, Value>& values, const OrderedMap<std::string, Value>& others) {
    for (const auto& [name, value] : others) values.Set(name, std::max(values.Get(name), value));
}

// Members of a later version can't be merged: the first save's member stays.
void KeepUnknown(const JsonMembers::value_type& member, JsonMembers& members) {
    // The search goes by name only, so a member that both saves have stays once, with the value it
    // has here.
    if (std::ranges::find(members, member.first, &JsonMembers::value_type::first) == members.end()) {
        members.push_back(member);
    }
}

// Flags only go from false to true: what was shown or granted on either device counts as done in
// the result. Members that neither this function nor its helpers touch keep the value of `player`,
// the base's record.
void UnitePlayer(const PlayerData& other, PlayerData& player) {
    Raise(player.InitialSkillSlots, other.InitialSkillSlots);
    player.ReviewPrompt12Shown |= other.ReviewPrompt12Shown;
    player.ReviewPrompt30Shown |= other.ReviewPrompt30Shown;
    player.ReviewPrompt72Shown |= other.ReviewPrompt72Shown;
    TutorialConfig::MergeTeachCurriculum(player, other);
    if (TutorialConfig::ShouldTakeRemoteTutorialCompleted(player, other)) {
        player.TutorialCompleted = true;
        Raise(player.TutorialCompletedAt, other.TutorialCompletedAt);
    }
    TutorialConfig::MergeTeachReplayFlags(player, other);
    LastClearPrepLoadoutRules::MergeCloud(player, other);
    player.StarterDiamondGiftGranted |= other.StarterDiamondGiftGranted;
    for (const auto& member : other.UnknownMembers) KeepUnknown(member, player.UnknownMembers);
}

template <class Record>
void UniteWords(const WordRecords<Record>& others, WordRecords<Record>& words) {
    for (const Record& other : others) {
        Record* held = words.Find(other.WordId, other.VocabId, other.English);
        if (!held) {
            words.Add(other);
            continue;
        }
        // A copy, because `other` is const. The `requires` test below lets the same template
        // compile for records that have no FirstSeen.
        Record incoming = other;
        // FirstSeen stays that of the newer save.
        if constexpr (requires { incoming.FirstSeen; }) incoming.FirstSeen = held->FirstSeen;
        MergeProgress(*held, incoming);
    }
}

// Leaves out words that were removed from the list, on either device, after they were last answered wrongly.
WordRecords<WrongWordRecord> StillWrong(const WordRecords<WrongWordRecord>& words,
                                        const OrderedMap<std::string, int64_t>& removedAt) {
    WordRecords<WrongWordRecord> still;
    for (const WrongWordRecord& word : words) {
        // Null when the word was never removed. A word removed at 500 stays out if it was last
        // wrong at 500, and is back in if it was answered wrongly at 501.
        const int64_t* removed = removedAt.Find(PlayerProgress::WrongKey(word));
        if (!removed || word.LastWrongAt > *removed) still.Add(word);
    }
    return still;
}

// --- After a reset ---

template <class Set>
Set Without(const Set& all, const Set& erased) {
    // set_difference walks both sets in parallel, so they must be sorted in the same order.
    Set rest;
    std::ranges::set_difference(all, erased, std::inserter(rest, rest.end()));
    return rest;
}

// `least` is the value that counts as having nothing yet. With 0, 5 now and 2 erased leave 3. With
// 1, tier 4 now and 3 erased leave one step, stored as 1 + 1 = 2. Names without a gain are left
// out.
Counts Without(const Counts& all, const Counts& erased, int least = 0) {
    Counts rest;
    for (const auto& [name, count] : all) {
        const int more = count - std::max(erased.Get(name), least);
        if (more > 0) rest.Set(name, least + more);
    }
    return rest;
}

// What this device has earned since another one reset the progress. Words count by the date when they were last seen.
// Of everything else it is what this save has more than the erased progress had. When there is no record of that, only
// words are kept.
PlayerProgress EarnedSinceReset(const PlayerProgress& own, const PlayerProgress& reset) {
    PlayerProgress earned;
    const int64_t resetAt = reset.LastResetAt;
    for (const VocabProgressRecord& word : own.Words) {
        // A word with no recorded date counts as 0, which isn't later than a reset date.
        if (word.LastSeen.value_or(0) > resetAt) earned.Words.Add(word);
    }
    for (const WrongWordRecord& word : own.WrongWords) {
        if (word.LastWrongAt > resetAt) earned.WrongWords.Add(word);
    }
    // Taken whole, so that words removed here also leave the other save's list in Unite.
    earned.WrongsRemovedAt = own.WrongsRemovedAt;
    // This device may have missed several resets, so the chain is followed back to the progress
    // that began with the same reset as this save. If this save dates from reset 100 and the
    // archive from 300, the records of 300 and 200 are passed until the one with 100 is found.
    const PlayerProgress* erased = reset.Erased.get();
    while (erased && erased->LastResetAt != own.LastResetAt) erased = erased->Erased.get();
    if (!erased) return earned;

    earned.Diamonds = own.Diamonds.Since(erased->Diamonds);
    // Keeps the balance in step with the reduced ledger, as Unite passes both on. Nothing else of
    // the old player record comes along.
    earned.EnsurePlayer().Diamond = earned.Diamonds.Balance();
    earned.UnlockedVocabs = Without(own.UnlockedVocabs, erased->UnlockedVocabs);
    earned.PurchasedSkills = Without(own.PurchasedSkills, erased->PurchasedSkills);
    earned.RelicTiers = Without(own.RelicTiers, erased->RelicTiers, 1);
    earned.RelicFragments = Without(own.RelicFragments, erased->RelicFragments);
    earned.Inventory = Without(own.Inventory, erased->Inventory);
    earned.RedeemedGiftCodes = Without(own.RedeemedGiftCodes, erased->RedeemedGiftCodes);
    earned.CodexLit = Without(own.CodexLit, erased->CodexLit);
    earned.CodexClaimed = Without(own.CodexClaimed, erased->CodexClaimed);
    return earned;
}

}  // namespace

Outcome Decide(const SaveDto* local, const SaveDto& cloud, const std::string& account) {
    using enum Outcome;
    // Checked first: the reset dates and revisions of another account's save say nothing about
    // this archive.
    if (!local || local->OwnerOpenId != account) return CloudAlone;
    if (local->LastResetAt > cloud.LastResetAt) return ResetHere;
    if (local->LastResetAt < cloud.LastResetAt) return ResetElsewhere;

    // Revisions decide, and dates only break a tie: local 7 against cloud 9 makes the cloud newer
    // whatever the dates. With equal dates too, the cloud counts as newer.
    const bool isCloudNewer = cloud.SaveRevision != local->SaveRevision ? cloud.SaveRevision > local->SaveRevision
                                                                        : UpdatedAt(cloud) >= UpdatedAt(*local);
    // A nearly empty local save doesn't win even with the higher revision.
    return isCloudNewer || (SaveDocument::LooksSparse(*local) && !SaveDocument::LooksSparse(cloud)) ? CloudWon
                                                                                                    : LocalWon;
}

Merged Merge(Outcome outcome, const SaveDto* local, const SaveDto& cloud) {
    if (outcome == Outcome::CloudAlone) return {ReadSettled(cloud), std::max(cloud.SaveRevision, 0)};

    // From here on `local` must not be null. The result gets a revision above both: 7 and 9 give
    // 10.
    const int revision = Math::AddSaturated(std::max({cloud.SaveRevision, local->SaveRevision, 0}), 1);
    if (outcome == Outcome::ResetElsewhere) {
        PlayerProgress progress = ReadSettled(cloud);
        Unite(EarnedSinceReset(ReadSettled(*local), progress), progress);
        return {std::move(progress), revision};
    }

    const bool cloudWon = outcome == Outcome::CloudWon;
    PlayerProgress progress = ReadSettled(cloudWon ? cloud : *local);
    Unite(ReadSettled(cloudWon ? *local : cloud), progress);
    // What was paid here for the next run stays paid: the player may be choosing for it.
    PlayerData& player = progress.EnsurePlayer();
    // With 30 paid and a merged balance of 100, 70 stay and 30 remain paid. With a balance of 20
    // only 20 count as paid, so the balance can't go below 0.
    const int paid = local->Player ? Math::Clamp(local->Player->Unfinished.Diamonds, 0, player.Diamond) : 0;
    player.Diamond -= paid;
    player.Unfinished.Diamonds = paid;
    return {std::move(progress), revision};
}

void Unite(PlayerProgress other, PlayerProgress& progress) {
    UniteWords(other.Words, progress.Words);
    // Must come before both StillWrong calls: each list is filtered by the removals of both
    // devices.
    Raise(progress.WrongsRemovedAt, other.WrongsRemovedAt);
    progress.WrongWords = StillWrong(progress.WrongWords, progress.WrongsRemovedAt);
    UniteWords(StillWrong(other.WrongWords, progress.WrongsRemovedAt), progress.WrongWords);
    Raise(progress.RelicTiers, other.RelicTiers);
    Raise(progress.RelicFragments, other.RelicFragments);
    Raise(progress.Inventory, other.Inventory);
    for (const auto& member : other.UnknownMembers) KeepUnknown(member, progress.UnknownMembers);
    // These merges may take elements out of `other`, which is this function's own copy.
    progress.UnlockedVocabs.merge(other.UnlockedVocabs);
    progress.PurchasedSkills.merge(other.PurchasedSkills);
    progress.CodexLit.merge(other.CodexLit);
    progress.CodexClaimed.merge(other.CodexClaimed);
    progress.RedeemedGiftCodes.merge(other.RedeemedGiftCodes);

    PlayerData &player = progress.EnsurePlayer(), &others = other.EnsurePlayer();
    player.Diamond = progress.Diamonds.Merge(player.Diamond, other.Diamonds, others.Diamond);
    UnitePlayer(others, player);
    progress.MirrorInventory();
}

}  // namespace SaveMerge
