// Each account has its own save, which is merged with the account's cloud archive.
#include <gmock/gmock.h>

#include "Data/Saves/SaveArchiveCodec.h"
#include "Engine/Base/Dates.h"
#include "SaveFolder.h"

using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::UnorderedElementsAre;

namespace {

constexpr const char* MyFile = "vellumkeep_save_me.json";

// Builds saves by hand, so that a test can choose revisions, owners and dates freely. The members
// are raw JSON without a leading comma, since SaveOf and Player put one in only when there are
// members.
class SaveAccounts : public SaveFolder {
protected:
    // A save as text, with the members that a test is about.
    static std::string SaveOf(const std::string& owner, int revision, const std::string& members = "") {
        return fmt::format(R"({{"saveVersion":6,"saveRevision":{},"ownerOpenId":"{}"{}{}}})", revision, owner,
                           members.empty() ? "" : ",", members);
    }
    static std::string Player(int diamonds, int64_t updatedAt, const std::string& members = "") {
        return fmt::format(R"("player":{{"Diamond":{},"UpdatedAt":{}{}{}}})", diamonds, updatedAt,
                           members.empty() ? "" : ",", members);
    }
};

TEST_F(SaveAccounts, NamesAreSafeForFiles) {
    // Letters and digits of other scripts stay. Dots, slashes and spaces each become an
    // underscore, and the name is cut after 96 characters.
    const std::pair<std::string, std::string> cases[] = {{"", "anonymous"},
                                                         {"Ab-1_好٣", "Ab-1_好٣"},
                                                         {"../a b", "___a_b"},
                                                         {std::string(200, 'x'), std::string(96, 'x')}};
    for (const auto& [id, name] : cases) EXPECT_EQ(JsonFileDataService::SanitizeOpenIdForFile(id), name);

    // File systems count bytes, and a Chinese character has three.
    std::string longest;
    // These 96 characters take 288 bytes, more than the 255 that a file name can usually have. The
    // two ids differ only in character 97, which the sanitized name cuts off, yet the second
    // account must not see the first one's unlock.
    for (int i = 0; i < 96; ++i) longest += "好";
    for (const char* end : {"a", "b"}) {
        JsonFileDataService& data = Start();
        data.SwitchToAccount(longest + end);
        EXPECT_FALSE(data.IsVocabUnlocked(2));
        data.SetVocabUnlocked(2, true);
        JsonFileDataService& next = Start();
        next.SwitchToAccount(longest + end);
        EXPECT_TRUE(next.IsVocabUnlocked(2));
    }
}

TEST_F(SaveAccounts, EachHasItsOwnSave) {
    JsonFileDataService& data = Start();
    data.SetVocabUnlocked(2, true);
    std::string saves;
    const Subscription mine = JsonFileDataService::LocalSaveCommitted.Add([&](bool) { saves += 's'; });

    // A blank id binds nobody, and other ids are trimmed.
    data.SwitchToAccount("  ");
    EXPECT_EQ(data.BoundOpenId(), "");
    data.SwitchToAccount(" me ");
    EXPECT_EQ(data.BoundOpenId(), "me");
    EXPECT_FALSE(data.IsVocabUnlocked(2)) << "a save without an owner is nobody's";
    EXPECT_FALSE(Files::Exists(PathOf(MyFile)));
    EXPECT_EQ(saves, "");
    data.SetVocabUnlocked(3, true);

    // The old account's save is written before the switch.
    data.GetOrCreatePlayerData().Diamond = 12;
    data.SwitchToAccount("you");
    EXPECT_FALSE(data.IsVocabUnlocked(3));
    EXPECT_THAT(Saved(MyFile), HasSubstr(R"("Diamond":12)"));
    data.SetVocabUnlocked(4, true);
    data.SwitchToAccount("me");
    EXPECT_TRUE(data.IsVocabUnlocked(3));
    // These are the two unlocks since the subscription, one for each account. The write made by a
    // switch raises neither this event nor the revision, which is still 1 from the only unlock of
    // me.
    EXPECT_EQ(saves, "ss");
    EXPECT_EQ(data.SaveRevision(), 1);

    const std::string before = Saved(MyFile);
    data.GetOrCreatePlayerData().Diamond = 13;
    // Switching to the account that is already bound writes nothing, so the 13 is only in memory.
    data.SwitchToAccount("me");
    EXPECT_EQ(Saved(MyFile), before) << "nothing to do";
    JsonFileDataService::LocalSaveCommitted.Remove(mine);
}

TEST_F(SaveAccounts, AdoptTheOldSaveOnlyFromItsOwner) {
    PutSave(SaveOf("me", 5, R"("unlockedVocabIds":[1,2])"));
    Start().SwitchToAccount("you");
    EXPECT_FALSE(DataServiceLocator::Data()->IsVocabUnlocked(2));
    // The owner named in the old save decides: you starts without it, while me takes it over with
    // its revision 5. It is copied and not moved, so the old file is still there afterwards.
    Start().SwitchToAccount("me");
    EXPECT_TRUE(DataServiceLocator::Data()->IsVocabUnlocked(2));
    EXPECT_THAT(Saved(MyFile), HasSubstr(R"("saveRevision":5,"ownerOpenId":"me")"));
    EXPECT_TRUE(Files::Exists(PathOf(JsonFileDataService::LegacySaveFileName)));
}

// Both "a.b" and "a/b" become "a_b" in a file name.
TEST_F(SaveAccounts, NeverShareAFile) {
    // This is a pointer because each Start stands for a new launch and gives the service to use
    // from then on.
    JsonFileDataService* data = &Start();
    data->SwitchToAccount("a.b");
    data->SetVocabUnlocked(2, true);
    data->SwitchToAccount("a/b");
    EXPECT_FALSE(data->IsVocabUnlocked(2));
    data->SetVocabUnlocked(3, true);

    data = &Start();
    data->SwitchToAccount("a.b");
    EXPECT_TRUE(data->IsVocabUnlocked(2));
    EXPECT_FALSE(data->IsVocabUnlocked(3));
    // The save of a/b must lie under another name, or it would be gone with this file.
    Files::Delete(PathOf("vellumkeep_save_a_b.json"));
    data = &Start();
    data->SwitchToAccount("a/b");
    EXPECT_TRUE(data->IsVocabUnlocked(3));
}

TEST_F(SaveAccounts, DecideWhichSaveWins) {
    const std::string manyWords = [] {
        std::string json = R"("progress":[)";
        for (int i = 0; i < 40; ++i) {
            json += fmt::format(R"({}{{"wordId":{},"vocabId":1,"status":2}})", i ? "," : "", i);
        }
        return json + "]";
    }();
    const std::string cloudWon = "同账号云优先合并完成（rev {}）",
                      localWon = "同账号本地较新，已并集云进度并待回传（rev {}）";
    const std::string bought = R"(,"unlockedSkills":["ManaSurge"])";  // then it isn't taken for a new player's save
    // The higher revision wins, then the later UpdatedAt, and the cloud wins a tie. A merge gets
    // the greater revision plus 1, so 5 and 7 give 8, but 2147483647 stays, as adding 1 would
    // overflow. A nearly empty local save loses to forty learned words even with revision 90. A
    // local save that has no owner or can't be read is replaced without a merge, and the archive's
    // revision is kept, with -5 raised to 0. An upload is needed after a merge or when the archive
    // had another owner.
    const struct {
        std::string Local, Cloud;
        int Revision;
        std::string Detail;
        bool NeedsUpload;
    } cases[] = {
        {SaveOf("me", 5, Player(1, 9)), SaveOf("me", 7, Player(2, 1)), 8, cloudWon, true},
        {SaveOf("me", 7, Player(1, 9) + bought), SaveOf("me", 5, Player(2, 99)), 8, localWon, true},
        {SaveOf("me", 7, Player(1, 9) + bought), SaveOf("me", 7, Player(2, 9)), 8, cloudWon, true},
        {SaveOf("me", 7, Player(1, 9) + bought), SaveOf("me", 7, Player(2, 8)), 8, localWon, true},
        {SaveOf("me", 90, Player(1, 9)), SaveOf("me", 5, Player(30, 1) + "," + manyWords), 91, cloudWon, true},
        {SaveOf("me", 7, bought.substr(1)), SaveOf("you", 5, Player(2, 8)), 8, localWon, true},
        {SaveOf("me", 2147483647), SaveOf("me", 3), 2147483647, localWon, true},
        {SaveOf("", 7), SaveOf("me", 5), 5, "本机档不属于当前账号，已用云档覆盖", false},
        {SaveOf("", 7), SaveOf("you", 5), 5, "本机档不属于当前账号，已用云档覆盖", true},
        {"", SaveOf("me", 5), 5, "已应用云存档（本机无当前账号档）", false},
        {"", SaveOf("", -5), 0, "已应用云存档（本机无当前账号档）", true},
        // A damaged save is replaced by the archive.
        {"{\"save", SaveOf("me", 5), 5, "已应用云存档（本机无当前账号档）", false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Local.substr(0, 60) + " + " + c.Cloud.substr(0, 60));
        // The old service leaves the locator before its folder is deleted, and each case then
        // starts from an empty folder.
        DataServiceLocator::Set(nullptr, nullptr);
        Files::Delete(Folders::PersistentData());
        JsonFileDataService& data = Start();
        data.SwitchToAccount("me");
        // The save is put on disk after the switch, so the import has to read it from there and
        // can't rely on what was loaded before.
        if (!c.Local.empty()) PutSave(c.Local, MyFile);
        const auto import = data.ImportCloudBytes(SaveArchiveCodec::GzipCompressUtf8(c.Cloud), " me ");
        EXPECT_EQ(import.NeedsUpload, c.NeedsUpload);
        // The text is known only at run time, hence fmt::runtime. A text without {} ignores the
        // revision.
        EXPECT_EQ(import.Detail, fmt::format(fmt::runtime(c.Detail), c.Revision));
        EXPECT_EQ(data.SaveRevision(), c.Revision);
        EXPECT_THAT(Saved(MyFile), HasSubstr(fmt::format(R"("saveRevision":{},"ownerOpenId":"me")", c.Revision)));
    }
}

TEST_F(SaveAccounts, RefuseBadArchives) {
    JsonFileDataService& data = Start();
    data.SwitchToAccount("me");
    data.SetVocabUnlocked(2, true);
    const std::string before = Saved(MyFile);
    // Makes an array of 1,100,001 numbers in about 2.2 MB of text, which has to be refused as a
    // decoding failure.
    std::string tooMuch;
    for (size_t i = 0; i < 1'100'000; ++i) tooMuch += ",1";
    // Bytes without the gzip header are taken as plain text, so hello fails only at parsing. Nine
    // megabytes of spaces compress to very little, so the limit must apply to the unpacked size.
    // The 100,000 open brackets must end in an error and not exhaust the stack.
    const struct {
        std::string Bytes, Id, Detail;
    } cases[] = {{"", "me", "云存档解码失败"},
                 {"\x1F\x8Bxx", "me", "云存档解码失败"},
                 {"{}", " ", "缺少当前账号 openId，拒绝合并"},
                 {"hello", "me", "云存档解析失败"},
                 {SaveArchiveCodec::GzipCompressUtf8(std::string(9 << 20, ' ') + "{}"), "me", "云存档解码失败"},
                 {R"({"unlockedVocabIds":[1)" + tooMuch + "]}", "me", "云存档解码失败"},
                 {"[{}]", "me", "云存档解析失败"},
                 {std::string(100'000, '['), "me", "云存档解析失败"}};
    for (const auto& c : cases) {
        const auto import = data.ImportCloudBytes(c.Bytes, c.Id);
        EXPECT_FALSE(import.NeedsUpload);
        EXPECT_EQ(import.Detail, c.Detail);
        // A refusal leaves both the file and the loaded data as they were.
        EXPECT_EQ(Saved(MyFile), before);
        EXPECT_TRUE(data.IsVocabUnlocked(2));
    }
}

// Whichever save is newer: what was learned, bought or collected in either of them stays.
TEST_F(SaveAccounts, KeepWhatEitherSaveHas) {
    PutBook(1, {"apple", "pear", "fig", "plum"});
    // The saves disagree about word numbers on purpose: apple is 0 here and 9 in the other, and 2
    // is kiwi here but fig there. Records must be matched by their English.
    const std::string one =
        R"("progress":[{"wordId":0,"vocabId":1,"english":"apple","status":2,"correctCount":1,"wrongCount":9,"lastSeen":5},)"
        R"({"wordId":1,"vocabId":1,"english":"pear","status":3},{"wordId":2,"vocabId":1,"english":"kiwi","status":2}],)"
        R"("wrongs":[{"wordId":1,"vocabId":1,"english":"pear","wrongCount":3,"lastWrongAt":7}],"unlockedVocabIds":[1,2],)"
        R"("unlockedSkills":["ManaSurge"],"relicMetagameTiers":[{"key":"apple","tier":4}],"metaInventory":[{"itemId":"HintScroll","quantity":1}],)"
        R"("relicFragments":[{"key":"apple","count":4}],"redeemedGiftCodes":["A"],"initialSkillSlots":2,"diamond":7,)"
        R"("monsterCodexLit":[1,2],"monsterCodexClaimed":[1,2],"monsterCodexClaimTracked":true)";
    const std::string other =
        R"("progress":[{"wordId":9,"vocabId":1,"english":"apple","status":1,"correctCount":8,"lastSeen":4},)"
        R"({"wordId":1,"vocabId":1,"english":"pear","status":1},{"wordId":2,"vocabId":1,"english":"fig","status":1}],)"
        R"("wrongs":[{"wordId":5,"vocabId":1,"english":"pear","wrongCount":2,"lastWrongAt":9}],"unlockedVocabIds":[3],)"
        R"("unlockedSkills":["StunHammer"],"relicMetagameTiers":[{"key":"1_0","tier":5}],"metaInventory":[{"itemId":"HintScroll","quantity":3}],)"
        R"("relicFragments":[{"key":"apple","count":2}],"redeemedGiftCodes":[" B "],"initialSkillSlots":1,"diamond":5,)"
        R"("monsterCodexLit":[3],"monsterCodexClaimed":[3],"monsterCodexClaimTracked":true)";
    // The revision here is 9 or 4 against the archive's 5, so each side gets to win once.
    for (const bool oneWins : {true, false}) {
        SCOPED_TRACE(oneWins);
        PutSave(
            SaveOf(
                "me", oneWins ? 9 : 4,
                one + "," +
                    Player(
                        1, 1,
                        R"("TutorialCompleted":true,"TutorialCompletedAt":5,"UnfinishedRun":{"hasEnded":true,"diamonds":2})")),
            MyFile);
        JsonFileDataService& service = Start();
        IDataService& data = service;
        service.SwitchToAccount("me");
        const std::string cloud = SaveOf(
            "me", 5,
            other + "," +
                Player(
                    3, 2,
                    R"("StarterDiamondGiftGranted":true,"LastClearPrepSkillIds":"Fireball","UnfinishedRun":{"fragments":[{"key":"apple","count":9}]})"));
        ASSERT_TRUE(service.ImportCloudBytes(cloud, "me").NeedsUpload);
        // The numbers are looked up in the book again, and kiwi, which isn't in it, stays with -1.
        // For pear the statuses 3 and 1 give 1, so it isn't simply the greater number that is
        // kept.
        EXPECT_THAT(Words(data), UnorderedElementsAre("0 1 apple 2", "1 1 pear 1", "2 1 fig 1", "-1 1 kiwi 2"));
        for (const VocabProgressRecord* word : data.QueryVocabProgress(1)) {
            if (word->English != "apple") continue;
            // Counts and dates take the greater value field by field, so they can come from
            // different saves.
            EXPECT_EQ(word->CorrectCount, 8);
            EXPECT_EQ(word->WrongCount, 9);
            EXPECT_EQ(word->LastSeen, 5);
        }
        ASSERT_EQ(data.QueryWrongWords().size(), 1u);
        EXPECT_EQ(data.QueryWrongWords()[0]->WrongCount, 3);
        EXPECT_EQ(data.QueryWrongWords()[0]->LastWrongAt, 9);
        EXPECT_TRUE(data.IsVocabUnlocked(2) && data.IsVocabUnlocked(3));
        EXPECT_TRUE(data.IsSkillUnlocked("ManaSurge") && data.IsSkillUnlocked("StunHammer"));
        // The archive's key 1_0 is word 0 of book 1, which is apple, so its 5 beats the 4 here.
        EXPECT_EQ(data.GetRelicMetagameTier("apple"), 5);
        // The archive's unfinished run is paid before the two are compared: 2 + 9 = 11 beats 4.
        // Amounts aren't added across saves, or things owned on both devices would double.
        EXPECT_EQ(data.GetRelicFragmentCount("apple"), 11) << "with what the other device's last run owes";
        EXPECT_EQ(data.GetMetaInventoryCount("HintScroll"), 3);
        EXPECT_TRUE(data.IsGiftCodeRedeemed("A") && data.IsGiftCodeRedeemed("B"));
        EXPECT_EQ(data.GetInitialSkillSlots(), 2);
        // Claims are merged as well, or the player could get their diamonds twice.
        EXPECT_EQ(data.GetMonsterCodexLitIds(), (std::vector{1, 2, 3}));
        EXPECT_EQ(data.GetMonsterCodexClaimedIds(), (std::vector{1, 2, 3}));
        const PlayerData& player = data.GetOrCreatePlayerData();
        // Diamond is 7, the greatest amount in either save, and 2 more are still in Unfinished.
        EXPECT_EQ(player.Diamond + player.Unfinished.Diamonds, 9);
        EXPECT_EQ(player.MetaShopHintScrolls, 3);
        EXPECT_TRUE(player.TutorialCompleted && player.StarterDiamondGiftGranted);
        EXPECT_EQ(player.LastClearPrepSkillIds, "Fireball");
        // The run that ended is in the save on this device, and it is counted only when that save
        // wins.
        EXPECT_EQ(player.TotalRuns, oneWins ? 1 : 0);
        EXPECT_EQ(player.Unfinished, UnfinishedRun{.Diamonds = 2}) << "paid for the next run here";
    }
}

// The game was killed in the run that was the last lesson.
TEST_F(SaveAccounts, AMergeEndsAReplayOfTheLessons) {
    // InRunTeachCompleted is in neither save, so the merge has to conclude it from the other
    // fields, whichever side they are on.
    const std::string killed = SaveOf("me", 9,
                                      Player(1, 1,
                                             R"("LoadoutCapacityTeachCompleted":true,"TeachReplayPending":true,)"
                                             R"("UnfinishedRun":{"hasEnded":true,"diamonds":0})"));
    const std::string other = SaveOf("me", 5, Player(1, 1, R"("TutorialCompleted":true)"));
    for (const bool isHere : {true, false}) {
        PutSave(isHere ? killed : other, MyFile);
        JsonFileDataService& data = Start();
        data.SwitchToAccount("me");
        data.ImportCloudBytes(isHere ? other : killed, "me");
        EXPECT_TRUE(data.GetOrCreatePlayerData().InRunTeachCompleted);
        EXPECT_FALSE(data.GetOrCreatePlayerData().TeachReplayPending);
    }
}

TEST_F(SaveAccounts, AWordThatIsWrongAgainIsListedWhateverTheClocksSay) {
    PutBook(1, {"apple", "pear"});
    // The archive dates the removal of apple an hour ahead, and that of pear at the last moment
    // there is.
    const std::string cloud = SaveOf("me", 9,
                                     fmt::format(R"("wrongsRemovedAt":{{"1:apple":{},"1:pear":{}}})",
                                                 Dates::UtcMilliseconds() + 3'600'000, INT64_MAX));
    JsonFileDataService& data = Start();
    data.SwitchToAccount("me");
    data.ImportCloudBytes(cloud, "me");
    for (const int word : {0, 1}) data.RecordWrongWord(word, 1);
    // The same removals arrive again. Apple must count as wrong after its removal although the
    // clock here is behind that date. Nothing is later than INT64_MAX, so pear stays removed.
    data.ImportCloudBytes(cloud, "me");
    const auto wrong = data.QueryWrongWords(1);
    ASSERT_EQ(wrong.size(), 1u);
    EXPECT_EQ(wrong.front()->English, "apple");
}

// Another device has reset the progress while this one was offline.
TEST_F(SaveAccounts, WhatIsEarnedAfterAResetStays) {
    PutBook(1, {"apple", "pear", "fig"});
    const auto play = [](IDataService& data, int diamonds) {
        PlayerData& player = data.GetOrCreatePlayerData();
        player.Diamond += diamonds;
        data.UpdatePlayerData(player);
        data.AddRelicFragments("apple", 3);
        data.AddMetaInventoryCount("HintScroll", 2);
    };
    const auto see = [](IDataService& data, int word, VocabProgressStatus status, std::optional<int64_t> when = {}) {
        data.UpsertVocabProgress(word, 1, status, {}, when);
    };
    using enum VocabProgressStatus;
    JsonFileDataService* data = &Start();
    data->SwitchToAccount("me");
    play(*data, 500);
    data->SetRelicMetagameTier("apple", 3);
    data->SetSkillUnlocked("ManaSurge", true);
    see(*data, 0, Mastered);
    see(*data, 1, Mastered);
    const std::string before = data->BuildCompactJson();
    // The second reset finds nothing left to erase. It must keep what the first one noted, because
    // the import below subtracts it.
    for (int resets = 0; resets < 2; ++resets) data->WipeAllProgressToBlank(false);
    const std::string erased = data->BuildCompactJson();

    // This device still has the old save and plays on. The import takes away what was erased: 570
    // - 500 = 70 diamonds, 6 - 3 = 3 fragments and 4 - 2 = 2 scrolls. Tier 4 is one step above the
    // erased 3, and one step above tier 1 is 2.
    PutSave(before, MyFile);
    data = &Start();
    data->SwitchToAccount("me");
    // Five seconds ahead puts both words clearly after the reset.
    const int64_t later = Dates::UtcMilliseconds() + 5000;
    see(*data, 1, Seen, later);
    see(*data, 2, Mastered, later);
    data->SetSkillUnlocked("StunHammer", true);
    data->SetRelicMetagameTier("apple", 4);
    play(*data, 70);
    EXPECT_TRUE(data->ImportCloudBytes(erased, "me").WasResetElsewhere);
    // Apple was seen only before the reset and goes. Pear stays as Seen, without its earlier
    // mastery.
    EXPECT_THAT(Words(*data), UnorderedElementsAre("1 1 pear 1", "2 1 fig 2"));
    EXPECT_EQ(data->GetOrCreatePlayerData().Diamond, 70);
    EXPECT_EQ(data->GetRelicFragmentCount("apple"), 3);
    EXPECT_EQ(data->GetRelicMetagameTier("apple"), 2);
    EXPECT_EQ(data->GetMetaInventoryCount("HintScroll"), 2);
    EXPECT_TRUE(data->IsSkillUnlocked("StunHammer"));
    EXPECT_FALSE(data->IsSkillUnlocked("ManaSurge"));

    // An archive of an older version doesn't say what was erased. Then only words are kept, for they have a date.
    PutSave(before, MyFile);
    data = &Start();
    data->SwitchToAccount("me");
    see(*data, 2, Mastered, later);
    // The reset is dated one second before fig was seen, so fig stays, while apple and pear are
    // older and go.
    data->ImportCloudBytes(SaveOf("me", 9, fmt::format(R"("lastResetAt":{})", later - 1000)), "me");
    EXPECT_THAT(Words(*data), UnorderedElementsAre("2 1 fig 2"));
    EXPECT_EQ(data->GetOrCreatePlayerData().Diamond, 0);
    EXPECT_EQ(data->GetRelicFragmentCount("apple"), 0);
}

}  // namespace
