/*
 * Gives an account its starter words and marks lessons as done for players who have already
 * played. EnsureHeadMastered runs every step inside one SaveTogether, so that the changes reach
 * the file in one write. The steps for words and lessons look at the stored state first, so they
 * can run again without adding a word twice.
 */
#include "Data/Saves/InitialVocabProgress.h"

#include <algorithm>
#include <iterator>

#include "Data/IDataService.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/DictService.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"

namespace InitialVocabProgress {

namespace {

struct StarterWord {
    int VocabId;
    const char* English;
};
constexpr StarterWord StarterWords[] = {
    {PrimaryVocabId, "head"}, {PrimaryVocabId, "cat"}, {PrimaryVocabId, "people"}, {PrimaryVocabId, "mother"},
    {PrimaryVocabId, "is"},   {PrimaryVocabId, "mr"},  {PrimaryVocabId, "dog"},    {PrimaryVocabId, "am"},
    {PrimaryVocabId, "in"},   {JuniorVocabId, "be"},
};
static_assert(std::size(StarterWords) == DefaultMasteredCount);

// A player who has played runs needs no lessons, unless they have asked for a replay.
void MarkTaught(IDataService* data, bool PlayerData::*lesson) {
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    // Ends without a write if the flag is set, a replay is due or no run was played: with
    // TotalRuns at 0 the player is new and should get the lesson.
    if (player.*lesson || player.TeachReplayPending || player.TotalRuns <= 0) return;
    player.*lesson = true;
    data->UpdatePlayerData(player);
}

}  // namespace

void EnsureHeadMastered(IDataService* data, DictService* dict) {
    if (!data || !dict) return;
    data->SaveTogether([&] {
        for (const StarterWord& word : StarterWords) EnsureMastered(data, dict, word.VocabId, word.English);
        TutorialConfig::ApplyStaleTeachCurriculum(data);
        EnsureLoadoutCapacityTeachMigrated(data);
        EnsureInRunTeachMigrated(data);
    });
}

void EnsureMastered(IDataService* data, DictService* dict, int vocabId, std::string_view english) {
    const WordEntry* word = dict->FindByEnglish(vocabId, english);
    if (!word) return;
    const auto mastered = data->QueryVocabProgress(vocabId, VocabProgressStatus::Mastered);
    // Compares the English, not the WordId: a record that names the same word under another id
    // also counts as known, and no second one is added.
    const bool isKnown = std::ranges::any_of(mastered, [&](const VocabProgressRecord* record) {
        return WordIdentity::EqualsEnglish(WordIdentity::Resolve(*record, dict), english);
    });
    if (!isKnown) data->UpsertVocabProgress(word->WordId, vocabId, VocabProgressStatus::Mastered);
}

void EnsureLoadoutCapacityTeachMigrated(IDataService* data) {
    MarkTaught(data, &PlayerData::LoadoutCapacityTeachCompleted);
}
void EnsureInRunTeachMigrated(IDataService* data) { MarkTaught(data, &PlayerData::InRunTeachCompleted); }

}  // namespace InitialVocabProgress
