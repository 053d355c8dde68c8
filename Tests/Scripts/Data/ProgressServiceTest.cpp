// What every change does to the progress and the save, and which events it raises.
#include <gmock/gmock.h>

#include "Data/InMemoryDataService.h"
#include "Data/Saves/InitialVocabProgress.h"
#include "Engine/Base/Dates.h"
#include "SaveFolder.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using enum VocabProgressStatus;

namespace {

// Records LocalSaveCommitted: "c" for a critical change, "-" for another.
struct Announced {
    std::string Saves;
    // The handler holds the address of this object, so an Announced must stay where it was
    // created. Saves is declared first because it has to exist before the handler can be called.
    Subscription Mine =
        JsonFileDataService::LocalSaveCommitted.Add([this](bool critical) { Saves += critical ? 'c' : '-'; });
    // Without this, a later save would call a handler whose object is gone.
    ~Announced() { JsonFileDataService::LocalSaveCommitted.Remove(Mine); }
};

class ProgressService : public SaveFolder {};

// The cases run in order on one service and build on each other. "codex again" is silent only
// because "codex" has lit the same entry, and "claim" needs that entry too. Some calls save
// although they change nothing, such as opening a book that was open already.
TEST_F(ProgressService, AnnouncesWhatItSaves) {
    PutBook(1, {"apple", "pear"});
    IDataService& data = Start();
    Announced announced;
    const struct {
        const char* Name;
        std::function<void()> Change;
        const char* Saves;
    } cases[] = {
        {"first player record", [&] { data.GetOrCreatePlayerData(); }, "-"},
        {"known player record", [&] { data.GetOrCreatePlayerData(); }, ""},
        {"player record", [&] { data.UpdatePlayerData(data.GetOrCreatePlayerData()); }, "c"},
        {"slots", [&] { data.SetInitialSkillSlots(2); }, "c"},
        {"word seen", [&] { data.UpsertVocabProgress(0, 1, Seen); }, "-"},
        {"word mastered", [&] { data.UpsertVocabProgress(0, 1, Mastered); }, "c"},
        {"no words", [&] { data.SetVocabProgressStatusBatch(1, {}, Mastered); }, ""},
        {"several words",
         [&] {
             // Two words in one batch are saved and announced once, unlike two single calls.
             data.SetVocabProgressStatusBatch(1, {0, 1}, Mastered);
         },
         "c"},
        {"book that was open", [&] { data.SetVocabUnlocked(1, true); }, "c"},
        {"wrong word", [&] { data.RecordWrongWord(0, 1); }, "-"},
        {"no wrong word", [&] { data.ClearWrongWord(1, 1); }, "-"},
        {"skill", [&] { data.SetSkillUnlocked("ManaSurge", true); }, "c"},
        {"skill that everybody has", [&] { data.SetSkillUnlocked("Fireball", false); }, ""},
        {"no skill", [&] { data.SetSkillUnlocked("fireball", true); }, ""},
        {"relic without a key", [&] { data.SetRelicMetagameTier("", 3); }, "c"},
        {"fragments without a key", [&] { data.AddRelicFragments("", 3); }, "c"},
        {"codex", [&] { data.TryAddMonsterCodexLit(5); }, "c"},
        {"codex again", [&] { data.TryAddMonsterCodexLit(5); }, ""},
        {"claim of an unlit form", [&] { data.TryAddMonsterCodexClaimed(6); }, ""},
        {"claim", [&] { data.TryAddMonsterCodexClaimed(5); }, "c"},
        {"items", [&] { data.AddMetaInventoryCount("HintScroll", 2); }, "c"},
        {"no items", [&] { data.AddMetaInventoryCount("HintScroll", 0); }, ""},
        {"gift code", [&] { data.MarkGiftCodeRedeemed("ABC"); }, "c"},
        {"gift code again", [&] { data.MarkGiftCodeRedeemed("ABC"); }, ""},
        {"two in one",
         [&] {
             // Joined changes are still announced one by one and in order, each with its own kind,
             // and the revision rises by two.
             data.SaveTogether([&] {
                 data.RecordWrongWord(0, 1);
                 data.AddRelicFragments("x", 1);
             });
         },
         "-c"},
        {"nothing in one", [&] { data.SaveTogether([] {}); }, ""},
    };
    auto& file = dynamic_cast<JsonFileDataService&>(data);
    for (const auto& c : cases) {
        announced.Saves.clear();
        const int revision = file.SaveRevision();
        c.Change();
        EXPECT_EQ(announced.Saves, c.Saves) << c.Name;
        // The revision rises by one for each announced save and stays when nothing is saved.
        EXPECT_EQ(file.SaveRevision() - revision, static_cast<int>(announced.Saves.size())) << c.Name;
    }

    // A write that fails raises no event, and the next one saves its change as well.
    const int revision = file.SaveRevision();
    announced.Saves.clear();
    {
        // Limits the size of written files to 500 bytes until the end of this block, so the longer
        // save can't be written.
        const UsedUp disk(RLIMIT_FSIZE, 500);
        data.SetVocabUnlocked(7, true);
    }
    EXPECT_EQ(announced.Saves, "");
    // The revision counts the change although the write failed, so it tells nothing about what is
    // on disk.
    EXPECT_EQ(file.SaveRevision(), revision + 1);
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[JsonFileDataService] Save failed: "));
    data.RecordWrongWord(0, 1);
    // Reads the save from disk again. Book 7 is in it because the wrong word's save wrote the
    // whole state, with the change that had failed before.
    EXPECT_TRUE(Start().IsVocabUnlocked(7));
}

// Runs the same steps on both services, so that a rule changed in only one of them fails here. The
// trace tells which one it was.
TEST_F(ProgressService, FollowsTheSameRulesInMemoryAndOnDisk) {
    PutBook(1, {"Apple", "pear"});
    Start();
    for (const bool onDisk : {false, true}) {
        SCOPED_TRACE(onDisk);
        InMemoryDataService inMemory;
        IDataService& data = onDisk ? *DataServiceLocator::Data() : inMemory;

        EXPECT_TRUE(data.IsVocabUnlocked(1));
        EXPECT_FALSE(data.IsVocabUnlocked(2));
        EXPECT_FALSE(data.IsSkillUnlocked("NoSuchSkill"));
        EXPECT_TRUE(data.IsSkillUnlocked("PhaseDash"));
        EXPECT_FALSE(data.IsSkillUnlocked("ManaSurge"));
        data.SetSkillUnlocked("ManaSurge", true);
        EXPECT_TRUE(data.IsSkillUnlocked("ManaSurge"));

        EXPECT_EQ(data.GetRelicMetagameTier("apple"), 1);
        data.SetRelicMetagameTier(" Apple ", 12);
        // The word, in whatever case and with spaces around it, and the key "1_0" for book 1 and
        // row 0 mean the same relic. The tier 12 is cut to 8.
        EXPECT_EQ(data.GetRelicMetagameTier("1_0"), 8);
        data.AddRelicFragments("1_0", 7);
        data.AddRelicFragments("apple", -3);
        // 7 - 3 = 4, added up over both forms of the key. Taking 9 more stops at 0 and leaves no
        // debt.
        EXPECT_EQ(data.GetRelicFragmentCount("APPLE"), 4);
        data.AddRelicFragments("apple", -9);
        EXPECT_EQ(data.GetRelicFragmentCount("apple"), 0);

        data.AddMetaInventoryCount("HintScroll", 3);
        data.AddMetaInventoryCount("SmallHpPotion", 2);
        data.AddMetaInventoryCount("HintScroll", -5);
        EXPECT_EQ(data.GetMetaInventoryCount("HintScroll"), 0);
        // The scrolls are used up, 3 - 5 being cut to 0, and their entry is gone from the list.
        // Only the potions are left, and their count also stands in the player's record.
        EXPECT_EQ(data.QueryMetaInventory().size(), 1u);
        EXPECT_EQ(data.GetOrCreatePlayerData().MetaShopSmallPotions, 2);

        PlayerData& player = data.GetOrCreatePlayerData();
        for (const auto& [stored, read] : {std::pair(0, 1), {2, 2}, {7, 3}}) {
            player.InitialSkillSlots = stored;
            // The stored number is brought into the range from 1 to 3 when it is read, so a
            // damaged save can't give too many slots or none.
            EXPECT_EQ(data.GetInitialSkillSlots(), read);
        }

        const int64_t start = Dates::UtcMilliseconds();
        data.UpsertVocabProgress(0, 1, Mastered, {}, {}, 2, 1);
        // A copy, because the next call changes the stored record. No times were given, so both
        // are set to the current time.
        const VocabProgressRecord first = *data.QueryVocabProgress(1, Mastered).at(0);
        EXPECT_GE(first.FirstSeen, start);
        EXPECT_EQ(first.FirstSeen, first.LastSeen);
        data.UpsertVocabProgress(0, 1, Seen, {}, 5, 2, 1);
        // The status may go back from mastered to seen. The first time stays, the given last time
        // of 5 is taken although it is earlier, and the counts are added: 2 + 2 = 4.
        const VocabProgressRecord second = *data.QueryVocabProgress(1, Seen).at(0);
        EXPECT_EQ(second.FirstSeen, first.FirstSeen);
        EXPECT_EQ(second.LastSeen, 5);
        EXPECT_EQ(second.CorrectCount, 4);

        data.RecordWrongWord(1, 1);
        data.RecordWrongWord(1, 1);
        // The second mistake raises the count of the same record. Its English word was looked up
        // in the book, as the caller gives only ids.
        EXPECT_EQ(data.QueryWrongWords(1).at(0)->WrongCount, 2);
        EXPECT_EQ(data.QueryWrongWords(1).at(0)->English, "pear");
        data.ClearWrongWord(1, 1);
        EXPECT_TRUE(data.QueryWrongWords().empty());
        EXPECT_FALSE(data.IsGiftCodeRedeemed(""));
    }
}

// The book is edited after the save was written, so that words have other rows or are gone.
TEST_F(ProgressService, ProgressStaysWithItsWordWhenABookIsEdited) {
    PutBook(1, {"apple", "pear", "plum"});
    IDataService* data = &Start();
    data->UpsertVocabProgress(0, 1, Mastered, {}, {}, 9);
    data->UpsertVocabProgress(1, 1, Seen);
    data->RecordWrongWord(0, 1);
    data->RecordWrongWord(1, 1);

    // Apple is gone, pear is new in its row, plum moved up.
    PutBook(1, {"pear", "plum"});
    data = &Start();
    // Each text holds the word's id, its book, the English word and the status. Apple has no row
    // any more, so its record moves to a negative id, where no row of a book can collide with it.
    // Pear has followed its word from row 1 to row 0.
    EXPECT_THAT(Words(*data), UnorderedElementsAre("-1 1 apple 2", "0 1 pear 1"));
    // The wrong words are kept as well, including the one that is no longer in the book.
    EXPECT_EQ(data->QueryWrongWords(1).size(), 2u);
    data->UpsertVocabProgress(1, 1, Wrong);
    EXPECT_THAT(Words(*data), UnorderedElementsAre("-1 1 apple 2", "0 1 pear 1", "1 1 plum 3"));

    // Fig, which has no progress yet, gets the row of pear. Pear's record leaves that row.
    PutBook(1, {"fig", "plum"});
    data = &Start();
    // Pear takes the next free negative id, since -1 belongs to apple. Had it stayed at row 0, fig
    // would have inherited its progress.
    EXPECT_THAT(Words(*data), UnorderedElementsAre("-1 1 apple 2", "-2 1 pear 1", "1 1 plum 3"));
    for (const WrongWordRecord* word : data->QueryWrongWords(1)) EXPECT_LT(word->WordId, 0) << word->English;
    data->UpsertVocabProgress(0, 1, Seen);
    EXPECT_THAT(Words(*data), UnorderedElementsAre("-1 1 apple 2", "-2 1 pear 1", "0 1 fig 1", "1 1 plum 3"));

    // All words are in the book again, apple twice.
    PutBook(1, {"plum", "fig", "Pear", "apple", "apple"});
    data = &Start();
    // Every record finds its row again by its word, without regard to case, so "Pear" gets pear's.
    // Of the two rows with apple the first one counts, row 3.
    EXPECT_THAT(Words(*data), UnorderedElementsAre("3 1 apple 2", "2 1 pear 1", "1 1 fig 1", "0 1 plum 3"));
    EXPECT_EQ(data->QueryVocabProgress(1, Mastered).at(0)->CorrectCount, 9);
    // Row 4 is the second apple. It shares the record of the first, so there are still four and
    // not five.
    data->UpsertVocabProgress(4, 1, Seen);
    EXPECT_EQ(Words(*data).size(), 4u);
}

// The merged record has the better status, the earliest first time and the latest last time.
// Counts take the larger value and not the sum, 3 and not 1 + 3 = 4, so merging the same save
// twice changes nothing.
TEST_F(ProgressService, MergesRecordsOfOneWord) {
    VocabProgressRecord keep{.Status = Wrong, .FirstSeen = 50, .LastSeen = {}, .CorrectCount = 1, .WrongCount = 5};
    MergeProgress(keep, {.Status = Seen, .FirstSeen = 40, .LastSeen = 60, .CorrectCount = 3, .WrongCount = 2});
    EXPECT_EQ(keep.Status, Seen);
    EXPECT_EQ(keep.FirstSeen, 40);
    EXPECT_EQ(keep.LastSeen, 60);
    EXPECT_EQ(keep.CorrectCount, 3);
    EXPECT_EQ(keep.WrongCount, 5);
    // The worse status doesn't win from this side either, and a record without times leaves the
    // known ones alone.
    MergeProgress(keep, {.Status = Wrong});
    EXPECT_EQ(keep.Status, Seen);
    EXPECT_EQ(keep.LastSeen, 60);
}

TEST_F(ProgressService, GivesNewPlayersTheirStarterWords) {
    PutBook(1, {"Cat", "people", "mother", "is", "Mr", "dog", "am", "in"});  // no "head"
    PutBook(2, {"be"});
    // The saved row 77 doesn't exist in the book. Dog is recognised by its word and counts as
    // mastered already.
    PutSave(
        R"({"saveVersion":6,"player":{"TotalRuns":1},"progress":[{"wordId":77,"vocabId":1,"english":"dog","status":2}]})");
    JsonFileDataService& data = Start();
    Announced announced;
    InitialVocabProgress::EnsureHeadMastered(&data, DataServiceLocator::Dict());
    // Seven words of book 1 and "be" from book 2 are added to the dog, 8 + 1 = 9. The starter word
    // that no book has is passed over.
    EXPECT_EQ(Words(data).size(), 9u);
    EXPECT_EQ(announced.Saves, std::string(8 + 2, 'c')) << "eight words and two lessons";
    EXPECT_TRUE(data.GetOrCreatePlayerData().InRunTeachCompleted);
    InitialVocabProgress::EnsureHeadMastered(&data, DataServiceLocator::Dict());
    // The second call finds everything done and saves nothing, so it can run at each start.
    EXPECT_EQ(announced.Saves.size(), 10u);

    PlayerData& player = data.GetOrCreatePlayerData();
    player.InRunTeachCompleted = player.LoadoutCapacityTeachCompleted = false;
    // The save has one run, which would mark the lesson as done. A replay that is still pending
    // has to prevent that, or the player would never see it.
    player.TeachReplayPending = true;
    InitialVocabProgress::EnsureInRunTeachMigrated(&data);
    player.TeachReplayPending = false;
    // Without a finished run this is a new player, whose lesson must stay open.
    player.TotalRuns = 0;
    InitialVocabProgress::EnsureLoadoutCapacityTeachMigrated(&data);
    EXPECT_FALSE(player.InRunTeachCompleted || player.LoadoutCapacityTeachCompleted);
}

TEST_F(ProgressService, WipesEverythingForGood) {
    PutBook(1, {"apple"});
    IDataService& data = Start();
    auto& file = dynamic_cast<JsonFileDataService&>(data);
    file.SwitchToAccount("me");
    data.UpsertVocabProgress(0, 1, Mastered);
    data.SetVocabUnlocked(2, true);
    PlayerData& player = data.GetOrCreatePlayerData();
    player.TutorialCompleted = true;
    data.UpdatePlayerData(player);
    // Called once before the wipe and once after the restart, so that a completion flag surviving
    // anywhere outside the save would come back and fail the test.
    TutorialConfig::ReconcilePersistedCompletionFlag();
    const int revision = file.SaveRevision();

    Announced announced;
    file.WipeAllProgressToBlank(false);
    EXPECT_EQ(announced.Saves, "");
    file.WipeAllProgressToBlank(true);
    EXPECT_EQ(announced.Saves, "c");
    // Both wipes count as a change, but only the second one is announced.
    EXPECT_EQ(file.SaveRevision(), revision + 2);
    EXPECT_TRUE(file.CurrentSaveLooksSparse());

    // When the save file is lost, its copy doesn't bring the old progress back.
    DataServiceLocator::Set(nullptr, nullptr);
    // The account has a save file of its own, with its name at the end, and that is the one that
    // was wiped.
    Files::Delete(PathOf("vellumkeep_save_me.json"));
    Start().SwitchToAccount("me");
    TutorialConfig::ReconcilePersistedCompletionFlag();
    EXPECT_FALSE(DataServiceLocator::Data()->GetOrCreatePlayerData().TutorialCompleted);
    EXPECT_TRUE(Words(*DataServiceLocator::Data()).empty());
}

}  // namespace
