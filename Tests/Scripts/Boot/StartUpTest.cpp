// The start-up gate, with a store whose requests succeed, fail or get lost.
#include <filesystem>

#include "Core/GameManager.h"
#include "Data/Saves/SaveArchiveCodec.h"
#include "Engine/App/Application.h"
#include "Engine/UI/UiText.h"
#include "Platform/CloudPayload.h"
#include "Platform/PrivacyConsentStore.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"
#include "Tests/Scripts/Platform/StoreTest.h"
#include "Tutorial/TutorialStoryOverlay.h"

namespace {

class StartUpTest : public StoreTest {
protected:
    // Packs a save the way an upload does, so that tests can place it in the cloud.
    static std::string Archived(const std::string& save) { return CloudPayload::Encode(save).Text; }
    // The way back: decode, then unzip. If either step fails the result is empty, so a comparison
    // with the real save fails instead of throwing.
    std::string InCloud() const {
        return SaveArchiveCodec::TryGunzipToUtf8(CloudPayload::Decode({.Content = _store->Archive()}).value_or(""))
            .value_or("");
    }
};

TEST_F(StartUpTest, NoFailureOfTheStoreLocksPlayersOutOrLosesProgress) {
    using Way = ScriptedStore::Way;
    // Four ways for a call to go wrong: an answer that says no, no answer, a repeated answer, and
    // an exception from the call itself.
    const Way refused{.refuses = true}, lost{.isLost = true}, twice{.answers = 2}, thrown{.throws = true};
    // Each case scripts the store, then lists the buttons the player needs, in order. An empty
    // list demands that the game gets to the menu by itself.
    const struct {
        const char* name;
        std::function<void(ScriptedStore&)> arrange;
        std::vector<const char*> taps;  // when these buttons appear
    } cases[] = {
        {"a good day", [](auto&) {}, {}},
        {"every answer comes twice",
         [=](auto& store) {
             // Runs through the numbers of the calls, so a call declared after SaveArchive
             // wouldn't be covered. The next three uses of each are answered twice.
             for (int call = 0; call <= static_cast<int>(Call::SaveArchive); ++call) {
                 store.Next(static_cast<Call>(call), twice, 3);
             }
         },
         {}},
        {"no library, and later one that refuses",
         [=](auto& store) {
             // Scripted answers are used up in order: the first attempt throws, the second is
             // refused and the third works, hence two taps on the retry button.
             store.Next(Call::Initialize, thrown);
             store.Next(Call::Initialize, refused);
         },
         {"重试初始化", "重试初始化"}},
        {"the library doesn't start", [=](auto& store) { store.Next(Call::Initialize, lost); }, {"重试初始化"}},
        {"the library starts very late", [=](auto& store) { store.Next(Call::Initialize, {.after = 25.0}); }, {}},
        {"the update check fails again and again",
         [=](auto& store) {
             // Two refusals and one lost answer make three failed checks, and so three taps.
             store.Next(Call::CheckForUpdate, refused, 2);
             store.Next(Call::CheckForUpdate, lost);
         },
         {"重试检查", "重试检查", "重试检查"}},
        {"signed out, and the login fails",
         [=](auto& store) {
             store.SwitchTo("", false);
             store.WillSignIn("ann");
             store.Next(Call::OpenLogin, refused);
             store.Next(Call::OpenLogin, thrown);
             store.Next(Call::OpenLogin, lost);
         },
         {"重新登录", "重新登录", "重新登录"}},
        {"the login is left open for too long, then used",
         [=](auto& store) {
             store.SwitchTo("", false);
             store.WillSignIn("ann");
             // No tap is listed, so the login must still count when its answer comes after 130 s.
             store.Next(Call::OpenLogin, {.after = 130.0});
         },
         {}},
        {"nothing is known of the player", [=](auto& store) { store.Next(Call::LoadUserInfo, refused); }, {}},
        {"the age rules aren't answered", [=](auto& store) { store.Next(Call::LoadUserInfo, lost); }, {"重新校验"}},
        {"somebody else may not play",
         [=](auto& store) {
             // The first tap leaves the account that may not play. The second is ann's own
             // consent, which is asked for each account.
             store.minors = {"kid"};
             store.SwitchTo("kid", false);
             store.WillSignIn("ann");
         },
         {"切换账号", "同意并继续"}},
        {"the library can't be listened to at first, and somebody else may not play",
         [=](auto& store) {
             store.Next(Call::SetListener, thrown);
             store.minors = {"kid"};
             store.SwitchTo("kid", false);
             store.WillSignIn("ann");
         },
         {"重试初始化", "切换账号", "同意并继续"}},
        {"no list of archives",
         [=](auto& store) {
             store.Next(Call::ListArchives, refused);
             store.Next(Call::ListArchives, lost);
             store.Next(Call::ListArchives, thrown);
         },
         {}},
        {"no archive to read",
         [=](auto& store) {
             store.Next(Call::ReadArchive, refused);
             store.Next(Call::ReadArchive, lost);
         },
         {}},
        {"nothing can be written",
         [=](auto& store) {
             // Four uploads in a row go wrong, each in another way; the last one is answered, but
             // 50 s late. The progress must still reach the cloud within the waiting time below.
             store.Next(Call::SaveArchive, refused);
             store.Next(Call::SaveArchive, lost);
             store.Next(Call::SaveArchive, {.answers = 0});
             store.Next(Call::SaveArchive, {.after = 50.0});
         },
         {}},
    };
    // Neither save contains the other: the device has the skill and the higher revision 9, the
    // cloud has book 3 and revision 5. Taking just the newer one would lose book 3, so the checks
    // at the end hold only after a merge.
    const std::string mine = R"({"saveVersion":6,"saveRevision":9,"ownerOpenId":"ann","unlockedSkills":["ManaSurge"]})";
    const std::string others = R"({"saveVersion":6,"saveRevision":5,"ownerOpenId":"ann","unlockedVocabIds":[1,3]})";
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        BeginWorld(c.name);
        // The same 3.1 s is checked between neighbouring archive calls at the end of the case.
        _store->spacing = 3.1;
        _store->SetArchive(Archived(others));
        PickUp("phone");
        PutSave(mine, "vellumkeep_save_ann.json");
        // The script is set before the device is turned on, so that it meets the calls of the
        // start-up.
        c.arrange(*_store);
        TurnOn();
        for (const char* button : c.taps) {
            // Waits for the button to appear before tapping; a missing one ends the test with its
            // text as the message.
            ASSERT_TRUE(Wait([&] { return GameDriver::FindElement(button); }, 150.0)) << button;
            Wait(0.4);  // what has just appeared can't be tapped for 0.25 s
            _game->Tap(button);
        }
        // The limit has to exceed the 130 s after which the slowest login is answered.
        ASSERT_TRUE(Wait(IsInMenu, 200.0));
        EXPECT_EQ(QuorPlatformService::OpenId(), "ann");
        EXPECT_TRUE(Save().IsSkillUnlocked("ManaSurge"));
        EXPECT_FALSE(Files::Exists(PathOf("vellumkeep_save_kid.json"))) << "an account that may not play has no save";

        // After a while, both the device and the cloud have everything.
        Wait(250.0);
        ASSERT_TRUE(IsInMenu());
        EXPECT_TRUE(Save().IsVocabUnlocked(3));
        EXPECT_TRUE(Save().IsSkillUnlocked("ManaSurge"));
        // Compares the whole text, so the cloud must hold exactly what the device has, not just
        // the two unlocks.
        EXPECT_EQ(InCloud(), Save().BuildCompactJson());
        EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
        // Starts at 1, because each call is compared with the one before it.
        for (size_t i = 1; i < _store->archiveCalls.size(); ++i) {
            EXPECT_GE(_store->archiveCalls[i] - _store->archiveCalls[i - 1], 3.1);
        }
    }
}

// In each round another one of the calls that ask who is signed in throws.
TEST_F(StartUpTest, ANewPlayerSeesTheStoryAndTheirProgressIsUploaded) {
    // The bound grows while the loop runs: each round stores how often the question was asked. If
    // round 0 counts four calls, rounds 1 to 3 follow, and later rounds may move the end again.
    for (int question = 0, asked = 1; question < asked; ++question) {
        SCOPED_TRACE(question);
        BeginWorld(std::to_string(question));
        // Lets the first calls through with plain answers; the next one throws. In round 0 none
        // are let through, so the very first call fails.
        _store->Next(Call::CurrentUser, {}, question);
        _store->Next(Call::CurrentUser, {.throws = true});
        Play("phone");
        EXPECT_TRUE(Wait([] { return GameDriver::FindElement(TutorialStoryOverlay::ObjectName) != nullptr; }, 1.0));
        // Makes a change after the start, so that there is something new to upload.
        Save().SetVocabUnlocked(2, true);
        Wait(50.0);
        EXPECT_EQ(InCloud(), Save().BuildCompactJson());
        asked = _store->calls[Call::CurrentUser];
    }
}

// A player whose progress seems to be gone has to know why.
TEST_F(StartUpTest, ASaveThatCantBeUsedIsExplained) {
    // One save is cut off in the middle of a key and can't be parsed. The other is well formed,
    // but its version 99 is above the 6 used by the other saves here.
    const std::string damaged = R"({"saveVersion":6,"owner)";
    const std::string later = R"({"saveVersion":99,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})";
    // Each row pairs a save on the device and one in the cloud with the text and button the player
    // gets. Rows that leave out hasCloud have a cloud; where it is false, the texts speak of a
    // backup instead.
    const struct {
        std::string save, cloud;
        bool isCloudAway;
        std::string says, button;
        bool keepsProgress;
        bool hasCloud = true;
    } cases[] = {{damaged, "", false, "游戏将重新开始", "重新开始", false},
                 {damaged, "", true, "连上网络后会自动找回进度", "先玩着", false},
                 {damaged, R"({"saveVersion":6,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})", false,
                  "已改用云存档中的进度", "继续游戏", true},
                 {damaged, damaged, false, "云端也没有可用的进度", "重新开始", false},
                 {damaged, later, false, "更新游戏后会自动找回进度", "先玩着", false},
                 {damaged, later, false, "备份来自更高版本的游戏", "先玩着", false, false},
                 {damaged, "", false, "没有可用的备份", "重新开始", false, false},
                 {damaged, R"({"saveVersion":6,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})", false,
                  "已改用备份中的进度", "继续游戏", true, false},
                 {later, "", false, "新的进度不会保存", "暂不更新，继续", true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.says);
        BeginWorld(c.says);
        _store->isElsewhere = c.hasCloud;
        PickUp("phone");
        PutSave(c.save, "vellumkeep_save_ann.json");
        Files::Write(TutorialConfig::DiskCompletedPathFor("ann"), "1");  // as beside every save that was played
        if (!c.cloud.empty()) _store->SetArchive(Archived(c.cloud));
        // A hundred refusals, so that repeated attempts don't find the archive after all.
        if (c.isCloudAway) _store->Next(Call::ListArchives, {.refuses = true}, 100);
        TurnOn();
        ASSERT_TRUE(Wait([&] { return GameDriver::FindElement(c.button) != nullptr; }));
        // The message must hold the game back until its button is tapped, even if a second passes.
        Wait(1.0);
        EXPECT_FALSE(IsInMenu());
        EXPECT_TRUE(GameDriver::FindElement("QuorLoginGate"));
        // Takes the second text inside the gate, so a text added in front of it would shift the
        // index. The row holds just a part of the message.
        EXPECT_NE(Scene::FindNode("QuorLoginGate")->GetAllInChildren<UiText>()[1]->Text().find(c.says),
                  std::string::npos);
        EXPECT_TRUE(_game->Tap(c.button));
        ASSERT_TRUE(Wait(IsInMenu));
        Wait(0.5);
        const std::string toast = GameDriver::TextOf("PlatformStatusToast", "Text");
        // Where there is no cloud, the toast must not mention one either.
        EXPECT_TRUE(c.hasCloud || toast.find("云") == std::string::npos) << toast;
        // Book 2 is in the usable saves but can't come from the damaged one, so it tells whether
        // progress was found.
        EXPECT_EQ(Save().IsVocabUnlocked(2), c.keepsProgress);
        // A damaged save is put aside under another name instead of being overwritten. One from a
        // later version isn't, as it is still good for that version.
        EXPECT_EQ(Files::List(Folders::PersistentData(), "*.damaged_*").size(), c.save == damaged ? 1u : 0u);

        // It isn't shown again after signing out and in, except that nothing is saved.
        _store->SwitchTo("");
        _store->WillSignIn("ann");
        ASSERT_TRUE(Wait([] { return !IsInMenu(); }));
        // With a damaged save the second sign-in leads straight to the menu. With a later one the
        // message stands in the way again, so this wait runs out and returns false.
        EXPECT_EQ(Wait(IsInMenu), c.save == damaged);
    }
}

// A file that can be opened, but not read, even by root. An account without a file of its own may have played before
// there were accounts.
TEST_F(StartUpTest, WhoseSaveCantBeReadIsToldSoAndTaughtNothing) {
    for (const char* file : {"vellumkeep_save_ann.json", JsonFileDataService::LegacySaveFileName}) {
        SCOPED_TRACE(file);
        BeginWorld(file);
        PickUp("phone");
        // Opening this file works, but reading from its beginning fails, because no memory is
        // mapped at address 0. File permissions play no part in that.
        std::filesystem::create_symlink("/proc/self/mem", PathOf(file));
        TurnOn();
        ASSERT_TRUE(Wait(IsInMenu));
        Wait(1.0);
        EXPECT_EQ(GameDriver::TextOf("PlatformStatusToast", "Text"), "存档暂时无法读取，请重新启动游戏");
        // Unreadable progress looks like none at all. The game must not take this player for a new
        // one, so the story, the lessons after the login and the guides in battle all stay off.
        EXPECT_FALSE(GameDriver::FindElement(TutorialStoryOverlay::ObjectName));
        EXPECT_EQ(TutorialConfig::GetPostLoginTeachStep(false), TutorialConfig::PostLoginTeachStep::None);
        EXPECT_FALSE(TutorialConfig::ShouldRunInBattleGuides());

        // Removes the link itself and not its target. This must happen before PutSave, which would
        // otherwise write through the link.
        std::filesystem::remove(PathOf(file));
        PutSave(R"({"saveVersion":6,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})", file);
        // The message asks for a restart, so the readable file is tried with one.
        TurnOff();
        TurnOn();
        ASSERT_TRUE(Wait(IsInMenu));
        EXPECT_TRUE(Save().IsVocabUnlocked(2));
    }
}

TEST_F(StartUpTest, AnUpdateCheckWithoutAnswerIsNotTheLast) {
    Play("phone");
    // The start has already made its own check, so the lambda returns the difference to this
    // count.
    const int before = _store->calls[Call::CheckForUpdate];
    const auto checksAfter = [&](double seconds) {
        Wait(seconds);
        // Sends the game to the background and back, which is when it may check again.
        World::RaisePause(true);
        World::RaisePause(false);
        return _store->calls[Call::CheckForUpdate] - before;
    };
    _store->Next(Call::CheckForUpdate, {.isLost = true});
    EXPECT_EQ(checksAfter(0.0), 1);
    EXPECT_EQ(checksAfter(50.0), 1) << "the check's own screens may have sent the game to the background";
    // The lost check still counts as running after 50 s, but no longer after 65 s, so the next
    // return starts a new one.
    EXPECT_EQ(checksAfter(15.0), 2);
}

// The archive's content can only be read three seconds after the list, so the list is requested early.
TEST_F(StartUpTest, TheArchivesAreListedWhileTheAgeRulesAreChecked) {
    PickUp("phone");
    _store->Next(Call::LoadUserInfo, {.after = 3.0});
    TurnOn();
    // The answer takes three seconds, so when this wait ends the age rules are still open, and the
    // list must have been requested already.
    ASSERT_TRUE(Wait([&] { return _store->calls[Call::LoadUserInfo] == 1; }));
    EXPECT_EQ(_store->calls[Call::ListArchives], 1);
    EXPECT_TRUE(Wait(IsInMenu));
    EXPECT_EQ(_store->calls[Call::ListArchives], 1) << "and not again";
}

TEST_F(StartUpTest, ConsentIsAskedOnceAndForEveryAccount) {
    PickUp("phone");
    // The argument leaves the consent dialog unanswered, so that the test can deal with it.
    TurnOn(false);
    ASSERT_TRUE(Wait([] { return GameDriver::FindElement("PrivacyConsentOverlay"); }));
    EXPECT_EQ(_store->calls[Call::Initialize], 0) << "the store isn't called before the consent";
    // The dialog doesn't go away or accept by itself, however long the player reads. The Return
    // key then accepts it.
    Wait(30.0);
    _game->Press(Key::Return);
    ASSERT_TRUE(Wait(IsInMenu));
    TurnOff();
    // A second start with the dialog left to the test reaches the menu, so the consent was stored.
    TurnOn(false);
    ASSERT_TRUE(Wait(IsInMenu));

    // The consent counts for the account for which the dialog was opened, even when another one has signed in
    // meanwhile.
    TurnOff();
    // Bob signs in unannounced while the game is off, so the next start asks for his consent. Eve
    // replaces him while his dialog is open.
    _store->SwitchTo("bob", false);
    TurnOn(false);
    ASSERT_TRUE(Wait([] { return GameDriver::FindElement("PrivacyConsentOverlay"); }));
    _store->SwitchTo("eve");
    _game->Tap("同意并继续");
    // The tap counted for bob, so the dialog has to come up once more, now for eve.
    ASSERT_TRUE(Wait([] { return GameDriver::FindElement("PrivacyConsentOverlay"); }));
    EXPECT_TRUE(PrivacyConsentStore::HasAccountConsent("bob"));
    EXPECT_FALSE(PrivacyConsentStore::HasAccountConsent("eve"));
    _game->Tap("不同意并退出");
    EXPECT_TRUE(Application::IsQuitting());
    // Quitting has only been requested; the start-up must not go on to the menu in the meantime.
    Wait(5.0);
    EXPECT_FALSE(IsInMenu());
}

TEST_F(StartUpTest, AnOldConsentCounts) {
    PickUp("phone");
    // Only the old key is written here. After the query the key for the device must be set as
    // well.
    Preferences::SetInt("vellumkeep_legal_consent_v2", 1);
    EXPECT_TRUE(PrivacyConsentStore::HasDeviceSdkConsent());
    EXPECT_EQ(Preferences::GetInt("vellumkeep_legal_device_sdk_v2"), 1);
}

TEST_F(StartUpTest, NoticesOfTheAgeRulesHaveTheirVerdict) {
    using enum ComplianceGateResult;
    // The order of the rules shows in the rows: code 2003 outranks a message about age, such a
    // message outranks code 0, and code 1 restricts even with the text "ok". Only code 0 without
    // text lets the player in.
    const struct {
        int code;
        const char* message;
        ComplianceGateResult verdict;
    } cases[] = {{2003, "年龄", RestrictedBySdk},
                 {2005, "", RestrictedBySdk},
                 {0, "适龄提示", AgeBlocked},
                 {7, "年龄不符", AgeBlocked},
                 {0, "", CanPlay},
                 {1, "ok", RestrictedBySdk}};
    for (const auto& c : cases) EXPECT_EQ(QuorPlatformService::VerdictOf(c.code, c.message), c.verdict) << c.code;
}

TEST_F(StartUpTest, ARefusalEndsTheGameUntilAnotherAccountSignsIn) {
    const auto isReminded = [] { return GameDriver::FindElement("GameHealthReminderOverlay") != nullptr; };
    Play("phone");
    GameManager::Instance().CurrentVocabId = 1;
    // Two potions are out in an unfinished battle. When the refusal ends it, they must return to
    // the inventory, which is checked below.
    Save().GetOrCreatePlayerData().Unfinished.Items = {{"SmallHpPotion", 2}};
    Scenes::Load("Battle");
    Wait(1.0);
    _store->Notify(2003);
    // A harmless notice right after the refusal must not lift it.
    _store->Notify(0);
    ASSERT_TRUE(Wait(isReminded, 1.0));
    EXPECT_EQ(Scenes::ActiveName(), "Gate");
    EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 2);

    // Changes from the cloud don't open the menu.
    _store->SetArchive(Archived(R"({"saveVersion":6,"ownerOpenId":"ann","unlockedVocabIds":[1,3]})"));
    World::RaisePause(true);
    World::RaisePause(false);
    Wait(5.0);
    EXPECT_EQ(Scenes::ActiveName(), "Gate");

    // The same account signs in again.
    _game->Tap("切换账号");
    // The reminder goes away at once, so the one awaited next is a new one for the same account.
    EXPECT_FALSE(isReminded());
    ASSERT_TRUE(Wait(isReminded));
    Wait(0.4);
    _store->WillSignIn("bob");
    _game->Tap("切换账号");
    ASSERT_TRUE(Wait([] { return GameDriver::FindElement("同意并继续"); }));
    Wait(0.4);
    _game->Tap("同意并继续");
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_EQ(Save().BoundOpenId(), "bob");
    // The two potions belong to ann and must not move over to bob.
    EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 0);

    _store->Notify(7, "年龄不符");
    ASSERT_TRUE(Wait(isReminded));
    EXPECT_TRUE(GameDriver::FindElement("当前账号的年龄未达到本游戏的适龄要求，无法进入游戏。"));
    _game->Tap("退出游戏");
    EXPECT_TRUE(Application::IsQuitting());
    // Leaving over the age limit also signs the account out, so the next start isn't stuck with
    // it.
    EXPECT_EQ(_store->CurrentUser(), "");
}

TEST_F(StartUpTest, EveryAccountGetsItsOwnProgress) {
    Play("phone");
    SetDiamonds(700);
    // The store doesn't report the first switch: the next step of the cloud sync notices it.
    for (const bool isTold : {false, true}) {
        _store->SwitchTo(isTold ? "ann" : "bob", isTold);
        SetDiamonds(Player().Diamond + 1);
        if (!isTold) {
            ASSERT_TRUE(Wait([] { return GameDriver::FindElement("同意并继续"); }));
            _game->Tap("同意并继续");
        }
        // A reported switch must leave the menu within a second. For the unreported one the result
        // is ignored, since the menu may be left at another time.
        ASSERT_TRUE(Wait([] { return !IsInMenu(); }, 1.0) || !isTold);
        ASSERT_TRUE(Wait(IsInMenu));
        EXPECT_EQ(Save().BoundOpenId(), isTold ? "ann" : "bob");
        EXPECT_EQ(Player().Diamond, isTold ? 701 : 100);
    }
    _store->SwitchTo("");
    _store->WillSignIn("ann");
    ASSERT_TRUE(Wait([] { return !IsInMenu(); }, 1.0));
    ASSERT_TRUE(Wait(IsInMenu)) << "signed out, the player signs in again";
}

TEST_F(StartUpTest, AMissingGameIdIsReported) {
    PickUp("phone");
    TurnOn();
    // The value is a blank, not an empty text, and has to count as missing too. It is set before
    // any time passes, so the start-up meets it.
    QuorSettings::Instance().gameId = " ";
    Wait(20.0);
    EXPECT_EQ(GameDriver::TextOf("GameBootLoadingScreen", "Status"), "账号服务未配置，无法进入游戏");
    EXPECT_EQ(_store->calls[Call::Initialize], 0);
}

}  // namespace
