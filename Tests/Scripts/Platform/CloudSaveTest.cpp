// Progress that follows the player from device to device, even when single requests fail.
#include <filesystem>

#include "Battle/Flow/RunEnding.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Core/SkillId.h"
#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexProgress.h"
#include "Data/Saves/SaveArchiveCodec.h"
#include "Data/StoreAccount.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Scene/World.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "Meta/MetaLoadoutDraft.h"
#include "Platform/CloudPayload.h"
#include "Platform/CloudSaveStatus.h"
#include "Platform/GiftCodeCatalog.h"
#include "Platform/GiftCodeRedeemOverlay.h"
#include "Platform/PrivacyConsentStore.h"
#include "Platform/QuorCloudSaveSync.h"
#include "Platform/QuorSettings.h"
#include "Tests/Scripts/Platform/StoreTest.h"

namespace {

using Way = ScriptedStore::Way;

class CloudSaveTest : public StoreTest {
protected:
    static std::string Packed(const std::string& save) { return CloudPayload::Encode(save).Text; }

    // Until everything that was earned so far is in the cloud.
    void WaitForUpload() {
        ASSERT_TRUE(Wait([this] { return _store->Archive() == Packed(Save().BuildCompactJson()); }, 40.0));
        Wait(0.5);
    }
    bool HasWritten(int times) {
        return Wait([&] { return _store->calls[Call::SaveArchive] >= times; }, 3.0) &&
               _store->calls[Call::SaveArchive] == times;
    }
    void ReturnToForeground() {
        World::RaisePause(true);
        World::RaisePause(false);
    }
    void Reset() {
        const auto pending = QuorCloudSaveSync::ResetProgressIncludingCloudAsync();
        ASSERT_TRUE(Wait([&] { return pending.IsDone(); }, 100.0));
        ASSERT_TRUE(pending.Result().IsErased);
    }
};

TEST_F(CloudSaveTest, DevicesInTurnShareWhatWasEarned) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    Play("tablet");
    EXPECT_TRUE(Save().IsVocabUnlocked(2));
    EXPECT_TRUE(CloudSavePresence::HadExistingArchive);
    Save().SetVocabUnlocked(3, true);
    Play("phone");  // the tablet wrote when it was switched off
    EXPECT_TRUE(Save().IsVocabUnlocked(2) && Save().IsVocabUnlocked(3));
    EXPECT_EQ(Player().Diamond, 100) << "one gift for the player, not for each device";
}

// Merging an archive that this device knows would give back what was paid since it was written.
TEST_F(CloudSaveTest, WhatWasSpentStaysSpent) {
    const std::pair<const char*, Way> cases[] = {{"the write gets lost", {.isLost = true}},
                                                 {"it arrives, but the answer doesn't", {.answers = 0}},
                                                 {"it is refused", {.refuses = true}}};
    for (const auto& [name, way] : cases) {
        SCOPED_TRACE(name);
        BeginWorld(name);
        Play("phone");
        SetDiamonds(500);
        WaitForUpload();
        _store->Next(Call::SaveArchive, way, 100);
        for (int price : {100, 150}) {
            SetDiamonds(Player().Diamond - price);
            Wait(2.0);
        }
        Kill();
        TurnOn();
        ASSERT_TRUE(Wait(IsInMenu));
        EXPECT_EQ(Player().Diamond, 250);
        // The next case begins with a store that takes writes again.
        _store->GoWellAgain(Call::SaveArchive);
        Wait(100.0);
    }

    // The same for an archive that was merged: here the tablet has read the phone's archive and spent some of it.
    BeginWorld("read");
    Play("phone");
    SetDiamonds(500);
    WaitForUpload();
    Play("tablet");
    ASSERT_EQ(Player().Diamond, 500);
    _store->Next(Call::SaveArchive, {.isLost = true}, 100);
    SetDiamonds(200);
    Kill();
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_EQ(Player().Diamond, 200);
}

// If only the two balances were compared, the larger one would give back what the other device has spent.
TEST_F(CloudSaveTest, DevicesThatSpendInTurnShareOneBalance) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    SetDiamonds(500);
    WaitForUpload();
    Play("tablet");
    SetDiamonds(300);
    Kill();  // before it is uploaded
    Play("phone");
    SetDiamonds(Player().Diamond - 100);
    SetDiamonds(Player().Diamond + 50);
    WaitForUpload();
    Play("tablet");
    EXPECT_EQ(Player().Diamond, 250);
    WaitForUpload();
    Play("phone");
    EXPECT_EQ(Player().Diamond, 250);

    // Both devices spend the same diamonds: the balance doesn't become negative.
    _store->Next(Call::SaveArchive, {.isLost = true}, 100);
    SetDiamonds(0);
    Kill();
    _store->GoWellAgain(Call::SaveArchive);
    Play("tablet");
    SetDiamonds(50);
    WaitForUpload();
    Play("phone");
    EXPECT_EQ(Player().Diamond, 0);
    SetDiamonds(30);
    WaitForUpload();
    Play("tablet");
    EXPECT_EQ(Player().Diamond, 30);
}

// Without a note of the removal, another device that still has the word on its list would bring it back.
TEST_F(CloudSaveTest, AWordStaysOffTheListUntilItIsWrongAgain) {
    enum Id { Cat, Dog };
    const auto wrongWords = [] {
        std::string words;
        for (const WrongWordRecord* word : Save().QueryWrongWords(1)) {
            words += fmt::format("{} {} ", word->English, word->WrongCount);
        }
        return words;
    };
    Play("phone");
    for (const Id id : {Cat, Cat, Dog}) Save().RecordWrongWord(id, 1);
    WaitForUpload();
    Play("tablet");
    ASSERT_EQ(wrongWords(), "cat 2 dog 1 ");
    Save().ClearWrongWord(Cat, 1);
    WaitForUpload();
    Play("phone");
    EXPECT_EQ(wrongWords(), "dog 1 ");

    // A device with an older version, which doesn't note removals, writes the word to the cloud again.
    _store->SetArchive(
        Packed(R"({"saveVersion":6,"saveRevision":99,"ownerOpenId":"ann","unlockedVocabIds":[4],)"
               R"("wrongs":[{"wordId":0,"vocabId":1,"english":"cat","wrongCount":2,"lastWrongAt":1}]})"));
    ReturnToForeground();
    ASSERT_TRUE(Wait([] { return Save().IsVocabUnlocked(4); }, 10.0));
    EXPECT_EQ(wrongWords(), "dog 1 ");

    Save().RecordWrongWord(Cat, 1);
    WaitForUpload();
    Play("tablet");
    EXPECT_EQ(wrongWords(), "dog 1 cat 1 ");
}

// Two devices that can't reach the cloud both pay a reward that an account gets only once.
TEST_F(CloudSaveTest, RewardsThatComeOnceCountOnce) {
    BuildSettings::Instance().sharedGiftCodes = {"ember208"};
    const int form = *MonsterCodexId::TryPack('a', 3, false), reward = MonsterCodexId::DiamondForQuality(3);
    for (const char* device : {"phone", "tablet"}) {
        Play(device);
        Save().SetVocabUnlocked(2, true);
        WaitForUpload();
    }
    _store->Next(Call::SaveArchive, {.isLost = true}, 100);
    for (const char* device : {"phone", "tablet"}) {
        Play(device);
        ASSERT_EQ(Player().Diamond, 100);
        Save().TryAddMonsterCodexLit(form);
        EXPECT_TRUE(MonsterCodexProgress::TryClaim(form));
        GiftCodeCatalog::TryRedeem("ember208", [](GiftCodeCatalog::RedeemResult, const std::string&) {});
        EXPECT_EQ(Player().Diamond, 300 + reward);
        Kill();
    }
    _store->GoWellAgain(Call::SaveArchive);
    for (const char* device : {"phone", "tablet", "phone"}) {
        Play(device);
        Save().SetVocabUnlocked(3, true);
        WaitForUpload();
        EXPECT_EQ(Player().Diamond, 300 + reward) << device;
    }
}

// A backup of the phone was restored on a new device, with the id under which the phone counts its diamonds.
TEST_F(CloudSaveTest, ACopyOfADeviceCountsAsAnotherDevice) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    TurnOff();
    const std::string phone = Folders::PersistentData();
    std::filesystem::copy(phone, Files::Join(Files::Parent(phone), "copy"), std::filesystem::copy_options::recursive);

    _store->Next(Call::SaveArchive, {.isLost = true}, 100);
    for (const char* device : {"phone", "copy"}) {
        Play(device);
        SetDiamonds(Player().Diamond + 50);
        Kill();
    }
    _store->GoWellAgain(Call::SaveArchive);
    for (const char* device : {"phone", "copy", "phone"}) {
        Play(device);
        Save().SetVocabUnlocked(3, true);
        WaitForUpload();
    }
    EXPECT_EQ(Player().Diamond, 200);
}

TEST_F(CloudSaveTest, WhatWasEarnedBeforeTheArchiveWasSeenCounts) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    _store->Next(Call::ListArchives, {.refuses = true}, 100);
    Play("tablet");
    SetDiamonds(40);
    _store->GoWellAgain(Call::ListArchives);
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(2); }));
    EXPECT_EQ(Player().Diamond, 140);
}

TEST_F(CloudSaveTest, ALostSaveComesBackWholeFromItsOwnArchive) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    TurnOff();
    for (const std::string& file : Files::List(Folders::PersistentData(), "vellumkeep*")) Files::Delete(file);
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_TRUE(Save().IsVocabUnlocked(2));
}

TEST_F(CloudSaveTest, AResetReachesEveryDevice) {
    Play("tablet");
    SetDiamonds(900);
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    Play("phone");
    ASSERT_TRUE(Save().IsVocabUnlocked(2));

    // The blank save isn't uploaded before the phone is switched off.
    _store->Next(Call::SaveArchive, {.refuses = true});
    Save().SetVocabUnlocked(3, true);
    Reset();
    EXPECT_FALSE(CloudSavePresence::HadExistingArchive);
    EXPECT_EQ(Player().Diamond, 100) << "a new player again, with the gift";
    Kill();
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_FALSE(Save().IsVocabUnlocked(2) || Save().IsVocabUnlocked(3));
    WaitForUpload();

    Play("tablet");
    EXPECT_FALSE(Save().IsVocabUnlocked(2));
    EXPECT_EQ(Player().Diamond, 100);
    Play("phone");
    EXPECT_FALSE(Save().IsVocabUnlocked(2));
}

TEST_F(CloudSaveTest, AResetOnlyErasesTheAccountThatAskedForIt) {
    PickUp("phone");
    PutSave(R"({"saveVersion":6,"ownerOpenId":"bob","unlockedVocabIds":[1,3]})", "vellumkeep_save_bob.json");
    PrivacyConsentStore::SetConsented("bob");
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    Save().SetVocabUnlocked(2, true);
    _store->Next(Call::SaveArchive, {.after = 20.0});
    Wait(1.0);
    QuorCloudSaveSync::ResetProgressIncludingCloudAsync();
    _store->SwitchTo("bob");
    ASSERT_TRUE(Wait([] { return IsInMenu() && Save().BoundOpenId() == "bob"; }));
    Wait(5.0);
    EXPECT_TRUE(Save().IsVocabUnlocked(3));
}

TEST_F(CloudSaveTest, AResetWaitsForTheWriteBeforeIt) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    _store->Next(Call::SaveArchive, {.after = 20.0});
    Wait(1.0);
    Reset();
    EXPECT_EQ(_store->Archive(), Packed(Save().BuildCompactJson()));
    EXPECT_EQ(CloudSaveStatus::Current(), CloudSaveStatus::State::Synced);

    // Changes in the cloud, which the reset erases anyway, don't close its dialog.
    _store->SetArchive(Packed(R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4]})"));
    _store->Next(Call::ReadArchive, {.after = 2.0});
    ReturnToForeground();
    Wait(1.0);
    const Ref<SceneNode> dialog = SceneNode::Create("Dialog");
    Reset();
    EXPECT_TRUE(dialog);
    EXPECT_FALSE(Save().IsVocabUnlocked(4));
    EXPECT_EQ(_store->Archive(), Packed(Save().BuildCompactJson()));
}

// The other device writes while the game is in the background, in the middle of an exchange.
TEST_F(CloudSaveTest, AnArchiveReadBeforeSleepIsReadAgain) {
    Play("phone");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    _store->Next(Call::ReadArchive, {.toldAfter = 2.0});
    ReturnToForeground();
    Wait(1.0);
    _store->SetArchive(Packed(R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4]})"));
    ReturnToForeground();
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(4); }, 10.0));
}

// The list is requested while the age rules are checked, and the game may go to the background meanwhile.
TEST_F(CloudSaveTest, AListOfArchivesFromBeforeSleepIsReadAgain) {
    PickUp("phone");
    _store->Next(Call::LoadUserInfo, {.after = 5.0});
    TurnOn();
    ASSERT_TRUE(Wait([this] { return _store->calls[Call::ListArchives] == 1; }));
    World::RaisePause(true);
    _store->SetArchive(Packed(R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4]})"));
    World::RaisePause(false);
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_TRUE(Save().IsVocabUnlocked(4));
}

// Such an archive may still be rescued by hand, and the player's progress has to reach the cloud meanwhile.
TEST_F(CloudSaveTest, UnreadableArchivesAreCopiedBeforeTheyAreReplaced) {
    const std::string cases[] = {"AAAA", "QXGZ1:", "QXGZ1:?", "hello", "{", Packed("[]"), "QXGZ1:H4sIAAAA"};
    for (const std::string& content : cases) {
        SCOPED_TRACE(content);
        BeginWorld(Codecs::Fingerprint(content));
        _store->SetArchive(content);
        Play("phone");
        EXPECT_EQ(Player().Diamond, 0) << "no gift before the archive was seen";
        Save().SetVocabUnlocked(2, true);
        Wait(20.0);
        EXPECT_EQ(_store->Archive(), content) << "the next read may bring it whole";
        _store->Next(Call::SaveArchive, {.refuses = true});
        Wait(20.0);
        EXPECT_EQ(_store->Archive(), content) << "there is no copy";
        WaitForUpload();
        EXPECT_EQ(_store->Archive(2), content);
        EXPECT_EQ(Player().Diamond, 100);
    }

    // Without progress on the device, or without a free archive id, it stays in its place.
    for (const bool isFull : {false, true}) {
        BeginWorld(isFull ? "full" : "new");
        _store->SetArchive("hello");
        for (int id = 2; isFull && id <= 4; ++id) _store->SetArchive("older", id);
        Play("phone");
        if (isFull) Save().SetVocabUnlocked(2, true);
        Wait(100.0);
        EXPECT_EQ(_store->Archive(), "hello");
        EXPECT_EQ(_store->Archive(2), isFull ? "older" : "hello");
    }
}

TEST_F(CloudSaveTest, ArchivesAreReadInEveryForm) {
    const std::string save = R"({"saveVersion":6,"saveRevision":5,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})";
    const Bytes gzip = SaveArchiveCodec::GzipCompressUtf8(save);
    const StoreArchive forms[] = {{.Content = Packed(save)},
                                  {.Content = Codecs::ToBase64(gzip)},
                                  {.Content = Codecs::ToBase64(save)},
                                  {.Content = save},
                                  {.ContentBytes = gzip},
                                  {.Content = "AAAA", .ContentBytes = gzip}};
    for (const StoreArchive& form : forms) {
        const auto bytes = CloudPayload::Decode(form);
        ASSERT_TRUE(bytes) << form.Content;
        EXPECT_EQ(SaveArchiveCodec::TryGunzipToUtf8(*bytes), save);
    }
    EXPECT_EQ(CloudPayload::Decode({}), "");
}

TEST_F(CloudSaveTest, ALateWriteIsFollowedByTheNewerSave) {
    Play("phone");
    Wait(10.0);  // what the first start has to send
    const int before = _store->calls[Call::SaveArchive];
    _store->Next(Call::SaveArchive, {.after = 45.0});
    Save().SetVocabUnlocked(2, true);
    Wait(10.0);
    Save().SetVocabUnlocked(3, true);
    Wait(60.0);
    EXPECT_EQ(_store->Archive(), Packed(Save().BuildCompactJson()));
    EXPECT_EQ(_store->calls[Call::SaveArchive], before + 3) << "the late one, the newer one, and once more";

    // The same when the player has signed out and in again before the late answer.
    _store->Next(Call::SaveArchive, {.after = 20.0});
    Save().SetVocabUnlocked(4, true);
    Wait(1.0);
    _store->SwitchTo("");
    _store->WillSignIn("ann");
    ASSERT_TRUE(Wait([] { return !IsInMenu(); }, 2.0) && Wait(IsInMenu, 10.0));
    Save().SetVocabUnlocked(5, true);
    Wait(30.0);
    EXPECT_EQ(_store->Archive(), Packed(Save().BuildCompactJson()));
}

TEST_F(CloudSaveTest, OrdinaryChangesAreWrittenTogetherAndCriticalOnesAtOnce) {
    Play("phone");
    WaitForUpload();
    const int before = _store->calls[Call::SaveArchive];
    Save().RecordWrongWord(1, 1);
    Wait(4.0);
    Save().RecordWrongWord(2, 1);
    Wait(5.5);
    EXPECT_EQ(_store->calls[Call::SaveArchive], before);
    EXPECT_TRUE(HasWritten(before + 1));
    Save().RecordWrongWord(3, 1);
    Save().SetVocabUnlocked(2, true);
    EXPECT_TRUE(HasWritten(before + 2));

    // When the game goes to the background, ordinary changes are written at once.
    Save().RecordWrongWord(4, 1);
    World::RaisePause(true);
    EXPECT_EQ(_store->calls[Call::SaveArchive], before + 3);
    QuorCloudSaveSync::RequestFlushNow();
    Wait(5.0);
    EXPECT_EQ(_store->calls[Call::SaveArchive], before + 3) << "there is nothing new";
}

TEST_F(CloudSaveTest, ChangesFromTheCloudWaitForTheEndOfARun) {
    Play("tablet");
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    const int tabletsWrites = _store->calls[Call::SaveArchive];
    _store->Next(Call::ListArchives, {.refuses = true}, 100);
    Play("phone");
    EXPECT_FALSE(Save().IsVocabUnlocked(2));
    GameManager::Instance().CurrentVocabId = 1;
    Scenes::Load("Battle");
    Wait([] { return Scenes::ActiveName() == "Battle"; });
    _store->GoWellAgain(Call::ListArchives);
    Wait(60.0);
    ASSERT_EQ(Scenes::ActiveName(), "Battle");
    EXPECT_EQ(_store->calls[Call::ReadArchive], 1);
    EXPECT_FALSE(Save().IsVocabUnlocked(2));
    Save().SetVocabUnlocked(3, true);
    Wait(10.0);
    EXPECT_EQ(_store->calls[Call::SaveArchive], tabletsWrites);

    Scenes::Load("MainMenu");
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(2) && Save().IsVocabUnlocked(3); }, 10.0));

    // In the menu they are merged as soon as the game returns to the foreground.
    WaitForUpload();
    const std::string others = R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4]})";
    _store->SetArchive(Packed(others));
    ReturnToForeground();
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(4) && IsInMenu(); }, 10.0));
}

TEST_F(CloudSaveTest, ChangesFromTheCloudKeepTheOpenLoadout) {
    Play("phone");
    Player().TutorialCompleted = Player().LoadoutCapacityTeachCompleted = Player().InRunTeachCompleted = true;
    Save().AddMetaInventoryCount("HintScroll", 3);
    SetDiamonds(500);
    WaitForUpload();
    GameManager::Instance().PendingOpenRunLoadout = true;
    Scenes::Load("MainMenu");
    const auto screen = [] { return Scene::Find<RunLoadoutScreen>(); };
    ASSERT_TRUE(Wait([&] { return screen() != nullptr; }, 5.0));
    RunLoadout* loadout = &screen()->Loadout();
    ASSERT_TRUE(loadout->TogglePick(2) && loadout->TogglePick(0));
    ASSERT_TRUE(loadout->TryBuyNextSlot());
    loadout->AssignSkill(1, SkillId::Fireball);
    ASSERT_EQ(loadout->quickSlots.TryAssignToSlot(1, ItemType::HintScroll, 2, Save()), "");
    const std::vector<std::string> words = loadout->PickedWords();
    const int diamonds = Player().Diamond;
    EXPECT_LT(diamonds, 500);
    WaitForUpload();

    _store->SetArchive(Packed(R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4]})"));
    ReturnToForeground();
    ASSERT_TRUE(Wait([&] { return Save().IsVocabUnlocked(4) && IsInMenu() && screen(); }, 10.0));
    loadout = &screen()->Loadout();
    EXPECT_EQ(loadout->PickedWords(), words);
    EXPECT_EQ(loadout->SkillIn(1), SkillId::Fireball);
    EXPECT_EQ(loadout->quickSlots.GetSlot(1).Count, 2);
    EXPECT_EQ(Player().Diamond, diamonds);

    // A reset on another device erases the bought slot together with the diamonds that paid for it.
    _store->SetArchive(Packed(fmt::format(
        R"({{"saveVersion":6,"saveRevision":9,"ownerOpenId":"ann","lastResetAt":{}}})", Dates::UtcMilliseconds())));
    ReturnToForeground();
    const auto notice = [] { return GameDriver::TextOf("PlatformStatusToast", "Text"); };
    EXPECT_TRUE(Wait([&] { return notice() == "其他设备重置了进度，此后的收获已保留"; }, 10.0));
    EXPECT_FALSE(Save().IsVocabUnlocked(4) || screen());
    EXPECT_EQ(GameManager::Instance().PrepSessionSkillSlots, 0);
}

// Players copy gift codes from other programs: when they return, the cloud is read again.
TEST_F(CloudSaveTest, ChangesFromTheCloudWaitWhileThePlayerTypes) {
    Play("phone");
    Player().TutorialCompleted = Player().LoadoutCapacityTeachCompleted = Player().InRunTeachCompleted = true;
    Save().SetVocabUnlocked(2, true);
    WaitForUpload();
    Scenes::Load("MainMenu");
    Wait(1.0);
    const auto typed = [](const char* field) { return GameDriver::TextOf(field, "Text"); };
    const auto comeBackToNews = [this](int book) {
        WaitForUpload();  // it would replace the news
        _store->SetArchive(Packed(
            fmt::format(R"({{"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[{}]}})", book)));
        ReturnToForeground();
        Wait(20.0);
    };

    GiftCodeRedeemOverlay::Show();
    Wait(0.5);
    _game->Type("ember");
    _game->Tap("礼包码兑换");  // ends typing
    comeBackToNews(4);
    EXPECT_EQ(typed("CodeInput"), "ember");
    _game->Tap("Btn_取消");
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(4) && IsInMenu(); }, 10.0));

    // The loadout is restored after the merge, but not the text of its search field.
    WaitForUpload();
    GameManager::Instance().PendingOpenRunLoadout = true;
    Scenes::Load("MainMenu");
    ASSERT_TRUE(Wait([] { return Scene::Find<RunLoadoutScreen>() != nullptr; }, 5.0));
    Wait(0.5);
    _game->Tap("RelicSearchBg");
    _game->Type("do");
    comeBackToNews(5);
    EXPECT_EQ(typed("RelicSearchBg"), "do");
    _game->Tap("出发准备");
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(5) && Scene::Find<RunLoadoutScreen>(); }, 10.0));
}

TEST_F(CloudSaveTest, ItemsPackedForARunComeBackOnce) {
    Play("phone");
    Save().AddMetaInventoryCount("SmallHpPotion", 3);
    WaitForUpload();
    MetaLoadoutDraft luggage;
    ASSERT_EQ(luggage.TryAssignToSlot(0, ItemType::SmallHpPotion, 2, Save()), "");
    GameManager::Instance().CurrentVocabId = 1;
    luggage.CommitToRun(Save());
    Scenes::Load("Battle");
    const auto hasDeparted = [this] {
        if (!_game->Tap("下一步")) _game->Tap("DepartBtn");
        return Scene::Find<RunEnding>() != nullptr;
    };
    ASSERT_TRUE(Wait(hasDeparted));

    // Another device, which doesn't know of the run, still has all three potions.
    _store->SetArchive(Packed(R"({"saveVersion":6,"saveRevision":1,"ownerOpenId":"ann","unlockedVocabIds":[4],)"
                              R"("metaInventory":[{"itemId":"SmallHpPotion","quantity":3}]})"));
    ReturnToForeground();
    Wait(10.0);
    EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 1);
    auto* run = Scene::Find<RunEnding>();
    ASSERT_TRUE(run && run->TryAbandonRunToSettlement());
    run->CommitRunLeaveRewards();
    Scenes::Load("MainMenu");
    EXPECT_TRUE(Wait([] { return Save().IsVocabUnlocked(4) && IsInMenu(); }, 10.0));
    EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 3);

    // The game is killed during a run. The next device gets the packed items back, once: also a new one, and also this
    // one after the other has played.
    Save().AddMetaInventoryCount("SmallHpPotion", -2);
    Player().Unfinished = {.Items = {{"SmallHpPotion", 2}}};
    Save().UpdatePlayerData(Player());
    WaitForUpload();
    Kill();
    for (const char* device : {"tablet", "phone"}) {
        Play(device);
        EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 3) << device;
        Save().SetVocabUnlocked(5, true);
        WaitForUpload();
    }
}

// Toasts are closed together with the loading screen, so the result is shown in the menu.
TEST_F(CloudSaveTest, TheMenuTellsTheResultOfTheFirstExchange) {
    const std::string save = R"({"saveVersion":6,"saveRevision":5,"ownerOpenId":"ann","unlockedVocabIds":[1,2]})";
    const struct {
        Call call;
        Way way;
        const char* says;
    } cases[] = {{Call::ListArchives, {}, "已从云端恢复进度"},
                 {Call::ListArchives, {.refuses = true}, "云存档暂不可用，已用本机进度"},
                 {Call::ReadArchive, {.refuses = true}, "云存档读取失败，已用本机进度"}};
    for (const auto& [call, way, says] : cases) {
        BeginWorld(says);
        _store->SetArchive(Packed(save));
        _store->Next(call, way, 100);
        Play("phone");
        Wait(1.5);
        EXPECT_EQ(GameDriver::TextOf("PlatformStatusToast", "Text"), says);
    }
}

// This version would write an archive without what only the later one knows.
TEST_F(CloudSaveTest, NothingReplacesTheArchiveOfALaterVersion) {
    for (const bool isArchived : {true, false}) {
        SCOPED_TRACE(isArchived);
        BeginWorld(isArchived ? "archived" : "new");
        Play("phone");
        Save().SetVocabUnlocked(2, true);
        WaitForUpload();
        const std::string archive = isArchived ? _store->Archive() : "";
        TurnOff();
        _store->SetArchive(archive);
        std::string later = Saved("vellumkeep_save_ann.json");
        later.replace(later.find(R"("saveVersion":6)"), 15, R"("saveVersion":99)");
        PutSave(later, "vellumkeep_save_ann.json");

        TurnOn();
        ASSERT_TRUE(Wait([] { return GameDriver::FindElement("暂不更新，继续") != nullptr; }));
        Wait(0.4);
        _game->Tap("暂不更新，继续");
        ASSERT_TRUE(Wait(IsInMenu));
        Save().SetVocabUnlocked(3, true);
        QuorCloudSaveSync::RequestFlushNow();
        Wait(40.0);
        ReturnToForeground();
        Wait(10.0);
        TurnOff();
        EXPECT_EQ(_store->Archive(), archive);
    }
}

// When the save can be read again, the archives that it has written are still known.
TEST_F(CloudSaveTest, MergingAfterAnUnreadableSaveReturnsNothingThatWasUsed) {
    enum When { BeforeTheMenu, InTheMenu, AtTheNextStart };
    for (const When when : {BeforeTheMenu, InTheMenu, AtTheNextStart}) {
        SCOPED_TRACE(when);
        BeginWorld(std::to_string(when));
        Play("phone");
        Save().AddMetaInventoryCount("SmallHpPotion", 3);
        WaitForUpload();
        _store->Next(Call::SaveArchive, {.isLost = true}, 100);
        Save().AddMetaInventoryCount("SmallHpPotion", -2);
        Kill();

        const std::string save = PathOf("vellumkeep_save_ann.json"), aside = PathOf("aside");
        std::filesystem::rename(save, aside);
        std::filesystem::create_symlink("/proc/self/mem", save);  // which can be opened, but not read
        const auto giveBack = [&] { std::filesystem::rename(aside, save); };
        const int reads = _store->calls[Call::ReadArchive];
        _store->Next(Call::ReadArchive, {.after = 2.0});
        TurnOn();
        ASSERT_TRUE(Wait([&] { return _store->calls[Call::ReadArchive] > reads; }));
        if (when == BeforeTheMenu) giveBack();
        ASSERT_TRUE(Wait(IsInMenu));
        if (when == InTheMenu) giveBack();
        Wait(40.0);
        EXPECT_TRUE(IsInMenu());
        EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), when == AtTheNextStart ? 0 : 1);
        Kill();
        if (when == AtTheNextStart) giveBack();
        TurnOn();
        ASSERT_TRUE(Wait(IsInMenu));
        EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 1);
    }
}

}  // namespace
