// The text of a save, and reading texts of older and later versions, damaged and hostile ones.
#include <gmock/gmock.h>

#include <climits>

#include "Data/Saves/SaveArchiveCodec.h"
#include "Data/Saves/SaveDocument.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/Json.h"
#include "SaveFolder.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

// The tests write a save as text, start the services on it and look at what was loaded or written
// back. StartWith has to write before Start, which loads the file. Each start replaces the
// service, so go on with the newest reference.
class SaveDocumentTest : public SaveFolder {
protected:
    static JsonFileDataService& StartWith(const std::string& json) {
        PutSave(json);
        return Start();
    }
};

// Compares the whole text, so a renamed, moved or dropped member fails the test. A new member has
// to be put into the expected text as well, at its place.
TEST_F(SaveDocumentTest, HasTheMembersThatOtherVersionsRead) {
    PutBook(1, {"Apple"});
    IDataService& data = Start();
    PlayerData& player = data.GetOrCreatePlayerData();
    player.Diamond = 5;
    player.StarterDiamondGiftGranted = true;
    player.InitialSkillSlots = 2;
    player.MetaQuickBarSlots[1] = "HintScroll";
    data.SaveTogether([&] {
        // The new record takes firstSeen 1, lastSeen 2, correctCount 3 and wrongCount 4.
        // RecordWrongWord below gives a count of 1 in the list of wrongs and leaves this 4 alone.
        // The book has Apple, the save apple; word 4 of book 7 is saved with empty English.
        data.UpsertVocabProgress(0, 1, VocabProgressStatus::Mastered, 1, 2, 3, 4);
        data.UpsertVocabProgress(4, 7, VocabProgressStatus::Seen, 5, 6);
        data.RecordWrongWord(0, 1);
        data.SetSkillUnlocked("ManaSurge", true);
        data.SetRelicMetagameTier("Apple", 3);
        data.AddRelicFragments("Apple", 5);
        data.AddMetaInventoryCount("HintScroll", 2);
        data.MarkGiftCodeRedeemed("A\"B");
        data.TryAddMonsterCodexLit(7);
    });
    std::string text = Saved();
    const JsonDocument document = JsonDocument::Parse(text);
    // Times come from the clock, so they are read out of the text itself and put into the expected
    // one. This pins where they stand, but not their values.
    const auto number = [&](const char* list, const char* member) {
        return std::to_string(document.Root()[list].At(0)[member].AsLong());
    };
    const std::string created = std::to_string(document.Root()["player"]["CreatedAt"].AsLong());
    const std::string updated = std::to_string(document.Root()["player"]["UpdatedAt"].AsLong());
    EXPECT_EQ(
        text,
        R"({"saveVersion":6,"saveRevision":10,"ownerOpenId":"","player":{"Id":1,"Diamond":5,"TotalRuns":0,)"
        R"("BestRunScore":0,"SelectedInitialSkillId":0,"LastClearPrepRelicEnglishes":"","LastClearPrepSkillIds":"",)"
        R"("InitialSkillSlots":2,"MetaShopHintScrolls":2,"MetaShopSmallPotions":0,)"
        R"("MetaQuickBarSlots":["","HintScroll","",""],"ReviewPrompt12Shown":false,"ReviewPrompt30Shown":false,)"
        R"("ReviewPrompt72Shown":false,"TutorialCompleted":false,"LoadoutCapacityTeachCompleted":false,)"
        R"("InRunTeachCompleted":false,"TeachReplayPending":false,"TeachCurriculumVersion":0,)"
        R"("TutorialCompletedAt":0,"StarterDiamondGiftGranted":true,"LastSeenPrepFreeCap":0,)"
        R"("PrepFreeCapSeen":false,"UnfinishedRun":{"diamonds":0,"items":[],"fragments":[],"hasEnded":false},"CreatedAt":)" +
            created + R"(,"UpdatedAt":)" + updated +
            R"(},"diamond":5,"initialSkillSlots":2,"metaHintScrolls":2,"metaSmallPotions":0,)"
            R"("metaInventory":[{"itemId":"HintScroll","quantity":2}],"progress":[{"wordId":0,"vocabId":1,)"
            R"("english":"apple","status":2,"firstSeen":1,"lastSeen":2,"correctCount":3,"wrongCount":4},)"
            R"({"wordId":4,"vocabId":7,"english":"","status":1,"firstSeen":5,"lastSeen":6,"correctCount":0,)"
            R"("wrongCount":0}],"wrongs":[{"wordId":0,"vocabId":1,"english":"apple","wrongCount":1,"lastWrongAt":)" +
            number("wrongs", "lastWrongAt") +
            R"(}],"unlockedVocabIds":[1],"unlockedSkills":["ManaSurge"],"relicMetagameTiers":[{"key":"apple","tier":3}],)"
            R"("relicFragments":[{"key":"apple","count":5}],"redeemedGiftCodes":["A\"B"],"monsterCodexLit":[7],)"
            R"("monsterCodexClaimed":[],"monsterCodexClaimTracked":true,"lastResetAt":0,)"
            R"("diamondLedger":[{"device":"","earned":5,"spent":0}],"wrongsRemovedAt":{},"erased":null})");

    // It stays the same when it is read and written again, also after further changes, when only parts of it are
    // renewed.
    EXPECT_EQ(Start().BuildCompactJson(), text);
    // `data` refers to a service that Start has replaced, so the current one is fetched anew. It
    // writes the file after these two changes; the next service builds the text from what it has
    // read. A difference means that a part was renewed wrongly or not at all.
    DataServiceLocator::Data()->UpsertVocabProgress(4, 7, VocabProgressStatus::Wrong);
    DataServiceLocator::Data()->ClearWrongWord(0, 1);
    text = Saved();
    EXPECT_EQ(Start().BuildCompactJson(), text);
}

TEST_F(SaveDocumentTest, MissingAndOddMembersBecomeDefaults) {
    // Slots of 4 give 1, though the player's own member says 3. Of two diamond counts the higher
    // one wins, 50 over 30 and 80 over 50. An inventory list outranks metaHintScrolls, so 1 wins
    // over 3, and its entries that are null or have no itemId are passed over.
    const struct {
        const char* Json;
        int Slots, Diamond, HintScrolls;
        std::vector<int> Vocabs;
    } cases[] = {
        {R"({})", 1, 0, 0, {1}},
        {R"({"player":null,"unlockedVocabIds":[]})", 1, 0, 0, {1}},
        {R"({"initialSkillSlots":4,"player":{"InitialSkillSlots":3,"Diamond":30},"diamond":50})", 1, 50, 0, {1}},
        {R"({"initialSkillSlots":3,"player":{"Diamond":80},"diamond":50,"unlockedVocabIds":[3]})", 3, 80, 0, {3}},
        {R"({"metaHintScrolls":3})", 1, 0, 3, {1}},
        {R"({"metaHintScrolls":3,"metaInventory":[null,{"itemId":"HintScroll","quantity":1},{"quantity":5}]})",
         1,
         0,
         1,
         {1}},
        {R"({"player":"?","diamond":"7","metaInventory":{"itemId":"HintScroll"},"progress":7})", 1, 0, 0, {1}},
    };
    for (const auto& c : cases) {
        JsonFileDataService& data = StartWith(c.Json);
        SCOPED_TRACE(c.Json);
        EXPECT_EQ(data.GetInitialSkillSlots(), c.Slots);
        EXPECT_EQ(data.GetOrCreatePlayerData().Diamond, c.Diamond);
        EXPECT_EQ(data.GetMetaInventoryCount("HintScroll"), c.HintScrolls);
        EXPECT_EQ(data.GetOrCreatePlayerData().MetaShopHintScrolls, c.HintScrolls);
        // Exactly one of the books 1 to 4 may be unlocked. Book 1 stands in for a missing or empty
        // list, but isn't added to a list that names book 3.
        for (int id = 1; id <= 4; ++id) EXPECT_EQ(data.IsVocabUnlocked(id), c.Vocabs[0] == id);
    }

    // Numbers out of range go to the nearest end: tier 0 becomes 1, tier 12 becomes 8, −1
    // fragments become 0. Codes lose the spaces around them. Of the monsters 3, 160, −1 and 3 a
    // single 3 is left.
    IDataService& data =
        StartWith(R"({"saveVersion":6,"relicMetagameTiers":[{"key":"a","tier":0},{"key":"b","tier":12}],
        "relicFragments":[{"key":"a","count":-1},{"key":"","count":4}],"redeemedGiftCodes":[" X1 ","  "],
        "player":{"MetaQuickBarSlots":["HintScroll","a","b"]},"monsterCodexLit":[3,160,-1,3]})");
    EXPECT_EQ(data.GetRelicMetagameTier("a"), 1);
    EXPECT_EQ(data.GetRelicMetagameTier("b"), 8);
    EXPECT_EQ(data.GetRelicFragmentCount("a"), 0);
    EXPECT_TRUE(data.IsGiftCodeRedeemed("X1"));
    EXPECT_EQ(data.GetOrCreatePlayerData().MetaQuickBarSlots[0], "");
    EXPECT_THAT(data.GetMonsterCodexLitIds(), ElementsAre(3));
}

TEST_F(SaveDocumentTest, BringsOldVersionsUpToDate) {
    // The tail of a save's text: it begins with a comma and closes the object, so the three saves
    // differ only in the version put before it.
    const std::string skills = R"(,"unlockedSkills":["ManaSurge","Fireball","manaSurge","12"],"saveRevision":4})";
    std::string saves;
    // Notes one character for each committed save. Versions 2 and 5 are each saved once while
    // loading, which makes "--", and revision 4 becomes 5. Version 6 isn't saved again, though it
    // lists the same odd skills. The event outlives the test and the lambda refers to a local
    // string, so the subscription must be removed at the end.
    const Subscription mine = JsonFileDataService::LocalSaveCommitted.Add([&](bool c) { saves += c ? 'c' : '-'; });
    EXPECT_FALSE(StartWith(R"({"saveVersion":2)" + skills).IsSkillUnlocked("ManaSurge"));
    EXPECT_TRUE(Log::Contains(Log::Level::Info, "技能解锁策略已更新"));
    EXPECT_TRUE(StartWith(R"({"saveVersion":5)" + skills).IsSkillUnlocked("ManaSurge"));
    EXPECT_THAT(Saved(), testing::HasSubstr(R"({"saveVersion":6,"saveRevision":5,)"));
    EXPECT_THAT(Saved(), testing::HasSubstr(R"("unlockedSkills":["ManaSurge"])"));
    EXPECT_EQ(saves, "--");
    StartWith(R"({"saveVersion":6)" + skills);
    EXPECT_EQ(saves, "--");
    JsonFileDataService::LocalSaveCommitted.Remove(mine);
}

TEST_F(SaveDocumentTest, KeepsWhatALaterVersionHasAdded) {
    // Text outside ASCII, a fraction, null and a boolean must all come back letter for letter. The
    // checks include the closing brace, so unknown members have to stand last in their object.
    const std::string pet = R"("pet":{"name":"好","age":1.5,"toys":[1,null,true]})", song = R"("song":"la")";
    JsonFileDataService& data = StartWith(R"({"saveVersion":6,"player":{"Diamond":3,)" + song + "}," + pet + "}");
    data.SetVocabUnlocked(2, true);
    EXPECT_THAT(Saved(), testing::HasSubstr("," + song + "}"));
    EXPECT_TRUE(Saved().ends_with("," + pet + "}")) << Saved();

    // A save of a later version is loaded, but never overwritten.
    const std::string later = R"({"saveVersion":7,"diamond":50})";
    int failures = 0;
    const Subscription failed = JsonFileDataService::LocalSaveFailed.Add([&](JsonFileDataService::SaveFailure reason) {
        failures += reason == JsonFileDataService::SaveFailure::LaterVersion;
    });
    JsonFileDataService& old = StartWith(later);
    EXPECT_EQ(old.GetOrCreatePlayerData().Diamond, 50);
    old.SetVocabUnlocked(2, true);
    EXPECT_EQ(Saved(), later);
    EXPECT_EQ(failures, 1);
    EXPECT_TRUE(Start().ImportCloudBytes(later, "me").NeedsNewerGame);
    JsonFileDataService::LocalSaveFailed.Remove(failed);
}

// Early saves have the id −1 for all words. They must not be merged into one record.
TEST_F(SaveDocumentTest, WordsWithoutAnIdAreToldApartByTheirEnglish) {
    ShipNoBooks();
    PutBook(1, {"pear", "fig"});
    // Pear is in row 0 and fig in row 1, so both get their ids. "Pear " and "pear" become one
    // record, with status 2 from the first and 4 correct answers from the second. Apple is in no
    // book and keeps −1, once for each vocabId. The record with empty English is dropped. Among
    // the wrongs, kiwi stays beside fig although the book lacks it.
    JsonFileDataService& data = StartWith(R"({"saveVersion":6,"progress":[
        {"wordId":-1,"vocabId":1,"english":"apple","status":1},{"wordId":-1,"vocabId":1,"english":"Pear ","status":2},
        {"wordId":-1,"vocabId":1,"english":"fig","status":1},{"wordId":-1,"vocabId":1,"english":"pear","correctCount":4},
        {"wordId":-1,"vocabId":1,"english":""},{"wordId":-1,"vocabId":2,"english":"apple","status":2},
        {"wordId":3,"vocabId":0,"english":"plum"},null],
        "wrongs":[{"wordId":-1,"vocabId":1,"english":"fig","wrongCount":2},{"wordId":-1,"vocabId":1,"english":"kiwi"}]})");
    EXPECT_THAT(Words(data), UnorderedElementsAre("-1 1 apple 1", "0 1 pear 2", "1 1 fig 1", "-1 2 apple 2"));
    EXPECT_EQ(data.QueryVocabProgress(1, VocabProgressStatus::Mastered).at(0)->CorrectCount, 4);
    EXPECT_EQ(data.QueryWrongWords({}).size(), 2u);
}

TEST_F(SaveDocumentTest, HostileNumbersStayInRange) {
    IDataService& data =
        StartWith(R"({"saveVersion":6,"saveRevision":2147483647,"diamond":99999999999,"lastResetAt":9223372036854775807,
        "player":{"Diamond":-99999999999},"monsterCodexLit":[0],"progress":[
        {"wordId":1,"vocabId":7,"english":"a","status":9,"correctCount":-4,"wrongCount":2147483647,"firstSeen":-1},
        {"wordId":-2147483648,"vocabId":2147483647,"english":"b","status":-1}],"relicFragments":[{"key":"a","count":2147483647}]})");
    // Status 9 and the negative values fall back to defaults. This is checked before the upsert
    // below, which changes the same record.
    const VocabProgressRecord& word = *data.QueryVocabProgress(7).at(0);
    EXPECT_EQ(word.Status, VocabProgressStatus::NeverSeen);
    EXPECT_EQ(word.CorrectCount, 0);
    EXPECT_FALSE(word.FirstSeen);
    data.UpsertVocabProgress(1, 7, VocabProgressStatus::Seen, {}, {}, 1, 1);
    // 2,147,483,647 + 5 must stay at the top instead of wrapping to a negative count. The revision
    // starts at the same number and must hold there through the upsert, this change and the wipe.
    data.AddRelicFragments("a", 5);
    EXPECT_EQ(data.GetRelicFragmentCount("a"), INT_MAX);
    EXPECT_FALSE(Log::Contains(Log::Level::Warning, "No CSV")) << "books without words are not asked for";
    auto& save = dynamic_cast<JsonFileDataService&>(data);
    save.WipeAllProgressToBlank(false);
    EXPECT_EQ(save.SaveRevision(), INT_MAX);
    EXPECT_EQ(save.GetRelicFragmentCount("a"), 0);
}

TEST_F(SaveDocumentTest, IsPackedForTheCloudAndRefusedWhenItIsTooLong) {
    using namespace SaveArchiveCodec;
    // One byte is too short for the two that mark gzip, 1F 8B. The character after \x8B in these
    // literals must not be a hex digit, or it would become part of the escape.
    EXPECT_FALSE(IsGzip("\x1F"));
    EXPECT_TRUE(IsGzip("\x1F\x8B?"));
    EXPECT_EQ(TryGunzipToUtf8("{\"a\":\"好\"}"), "{\"a\":\"好\"}");
    EXPECT_EQ(GzipCompressUtf8(""), "");
    EXPECT_FALSE(TryGunzipToUtf8(""));
    EXPECT_FALSE(TryGunzipToUtf8("\x1F\x8Bgarbage"));
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[SaveArchiveCodec] decompress failed: "));
    // A few kilobytes of gzip can hold megabytes of text.
    EXPECT_FALSE(TryGunzipToUtf8(Codecs::Gzip(std::string(LongestSave + 1, ' '))));

    const std::string save = Start().BuildCompactJson();
    EXPECT_EQ(TryGunzipToUtf8(GzipCompressUtf8(save)), save);
}

TEST_F(SaveDocumentTest, RecognisesANewPlayersSave) {
    const auto words = [](int count) {
        // The object is left open after the list, so that a case can add members and must close it
        // itself.
        std::string json = R"({"progress":[)";
        for (int i = 0; i < count; ++i) {
            json += fmt::format(R"({}{{"wordId":{},"vocabId":1,"status":2}})", i ? "," : "", i);
        }
        return json + "]";
    };
    // The long case sits on four limits at once, with 10 words, 100 diamonds, book 1 and tier 1,
    // and still counts as new. Each false case goes past one limit, such as 11 words or 101
    // diamonds, or holds one thing that a new player lacks. Text that can't be parsed counts as
    // new too.
    const std::pair<std::string, bool> cases[] = {
        {"", true},
        {"{", true},
        {"null", true},
        {"{}", true},
        {words(10) +
             R"(,"diamond":100,"player":{"Diamond":100},"unlockedVocabIds":[1],"relicMetagameTiers":[{"tier":1}]})",
         true},
        {words(11) + "}", false},
        {R"({"diamond":101})", false},
        {R"({"player":{"Diamond":101}})", false},
        {R"({"player":{"TutorialCompleted":true}})", false},
        {R"({"player":{"TeachReplayPending":true}})", false},
        {R"({"unlockedVocabIds":[1,2]})", false},
        {R"({"unlockedSkills":["x"]})", false},
        {R"({"wrongs":[{}]})", false},
        {R"({"redeemedGiftCodes":["x"]})", false},
        {R"({"relicMetagameTiers":[{"tier":2}]})", false},
        {R"({"relicFragments":[{"count":1}]})", false},
    };
    for (const auto& [json, sparse] : cases) {
        EXPECT_EQ(JsonFileDataService::JsonLooksLikeSparseFreshSave(json), sparse) << json;
    }
}

}  // namespace
