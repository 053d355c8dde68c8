// The dialogs that erase all progress and that ask for a review.
#include <filesystem>

#include "Core/BattleGameplayPause.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/TextField.h"
#include "Platform/PrivacyConsentStore.h"
#include "Platform/ProgressResetConfirmOverlay.h"
#include "Platform/QuorReviewPrompt.h"
#include "Tests/Scripts/Platform/StoreTest.h"

namespace {

// Each test starts as account "ann" in the main menu of a running game, on one device with an
// empty store behind it.
class PlatformDialogsTest : public StoreTest {
protected:
    // The base set-up must come first: Play needs the home folder and the store that BeginWorld
    // makes there.
    void SetUp() override {
        StoreTest::SetUp();
        Play("phone");
    }
};

TEST_F(PlatformDialogsTest, NothingIsErasedByAccident) {
    SetDiamonds(500);
    ProgressResetConfirmOverlay::Show();
    // Asking twice must not stack two dialogs: a single tap on 取消 further down has to leave none.
    ProgressResetConfirmOverlay::Show();
    auto* input = GameDriver::FindElement("ConfirmInput")->Get<TextField>();
    // Nothing typed, a space in the middle and an added full stop are all refused. Spaces around
    // the phrase are accepted, as the loop below shows.
    for (const char* typed : {"", "我 确认", "我确认。"}) {
        input->SetText(typed);
        _game->Tap("Btn_确认清空");
        EXPECT_EQ(GameDriver::TextOf("Status"), "输入不正确。请完整输入「我确认」（不要多字或空格）。");
    }
    EXPECT_EQ(Player().Diamond, 500);
    _game->Tap("Btn_取消");
    EXPECT_FALSE(GameDriver::FindElement("ProgressResetConfirmOverlay"));

    // Without the cloud the menu opens as well, and the blank save is uploaded later.
    for (const bool isOnline : {false, true}) {
        SetDiamonds(500);
        Wait(5.0);
        // The answer to the upload is scripted before the tap that causes it. It comes late, so
        // the dialog can be examined while the erasing is still under way.
        _store->Next(Call::SaveArchive, {.after = 2.0, .refuses = !isOnline});
        ProgressResetConfirmOverlay::Show();
        GameDriver::FindElement("ConfirmInput")->Get<TextField>()->SetText(" 我确认 ");
        _game->Tap("Btn_确认清空");
        // Once the erasing has begun it can't be called off.
        EXPECT_FALSE(GameDriver::FindElement("Btn_取消")->Get<Button>()->IsInteractable());
        const std::string outcome = isOnline ? "本机与云存档均已清空。" : "本机进度已清空，云存档稍后会自动清空。";
        ASSERT_TRUE(Wait([&] { return GameDriver::TextOf("Status").starts_with(outcome); }));
        ASSERT_TRUE(Wait([] { return !GameDriver::FindElement("ProgressResetConfirmOverlay"); }));
        EXPECT_TRUE(IsInMenu());
        // 100 diamonds are what a blank save holds, whether or not the cloud accepted it.
        EXPECT_EQ(Player().Diamond, 100);
        Wait(1.0);
        // The dialog is gone by now, so the menu has to repeat the outcome.
        EXPECT_TRUE(GameDriver::TextOf("PlatformStatusToast", "Text").starts_with(outcome));
        Wait(40.0);
    }
}

// Nothing can be written over it, so the next start would bring everything back.
TEST_F(PlatformDialogsTest, ASaveIsNotErasedBeforeItCanBeRead) {
    SetDiamonds(500);
    // The game has to be off while its file is exchanged, and no last upload may change the store.
    Kill();
    const std::string save = PathOf("vellumkeep_save_ann.json"), aside = PathOf("aside");
    std::filesystem::rename(save, aside);
    std::filesystem::create_symlink("/proc/self/mem", save);  // which can be opened, but not read
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    ProgressResetConfirmOverlay::Show();
    GameDriver::FindElement("ConfirmInput")->Get<TextField>()->SetText("我确认");
    // The dialog stays open after the failure and keeps what was typed, so the second attempt
    // below only needs the tap.
    _game->Tap("Btn_确认清空");
    EXPECT_TRUE(Wait([] { return GameDriver::TextOf("Status") == "重置失败：存档暂时无法读取，请重新启动游戏。"; }));

    // Renaming replaces the link itself, so the real save is back under its own name.
    std::filesystem::rename(aside, save);
    _game->Tap("Btn_确认清空");
    ASSERT_TRUE(Wait([] { return !GameDriver::FindElement("ProgressResetConfirmOverlay"); }));
    // Memory alone would prove little. After a restart the save has to be blank still.
    Kill();
    TurnOn();
    ASSERT_TRUE(Wait(IsInMenu));
    EXPECT_EQ(Player().Diamond, 100);
}

TEST_F(PlatformDialogsTest, ReviewsAreAskedForOnceAtEachMilestone) {
    const auto title = [] { return GameDriver::TextOf("QuorReviewPrompt", "T"); };
    // Masters the ids from 0 up to the given number in book 9, then reports it as the game would.
    // A larger call repeats the ids of a smaller one, which don't count twice.
    const auto master = [](int words) {
        std::vector<int> ids;
        for (int id = 0; id < words; ++id) ids.push_back(id);
        Save().SetVocabProgressStatusBatch(9, ids, VocabProgressStatus::Mastered);
        QuorReviewPrompt::TryShowAfterMasteryUpdate();
    };
    // Some words may count as mastered already. Taking them off makes the total exactly 11, one
    // short of the first milestone at 12.
    const int starters = QuorReviewPrompt::CountMasteredWords();
    master(11 - starters);
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    EXPECT_EQ(title(), "none");

    // Several milestones at once: the first question comes with the settlement, each other one when the last is closed.
    master(80 - starters);
    EXPECT_EQ(title(), "none") << "never in the middle of a run";
    EXPECT_FALSE(Player().ReviewPrompt12Shown) << "it wasn't shown yet";
    // The settlement is represented by its pause alone, which must still be there when the
    // questions are over.
    BattleGameplayPause::Push(BattleGameplayPause::Settlement);
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    for (const char* words : {"已掌握 12 个单词", "已掌握 30 个单词", "已掌握 72 个单词"}) {
        EXPECT_EQ(title(), words);
        EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::ReviewPrompt));
        _game->Tap("下次再说");
        Wait(0.4);  // what has just appeared can't be tapped for 0.25 s
    }
    EXPECT_EQ(title(), "none");
    EXPECT_EQ(BattleGameplayPause::CurrentMask(), BattleGameplayPause::Settlement);
    // The total grows again, but all three milestones have had their question.
    master(100);
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    EXPECT_EQ(title(), "none");

    // Another scene closes it and ends its pause.
    Player().ReviewPrompt12Shown = false;
    master(100);
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    Scenes::Load("Gate");
    _game->Step();
    EXPECT_FALSE(BattleGameplayPause::HasReason(BattleGameplayPause::ReviewPrompt));
    // Showing the question has set the flag, so it is cleared once more to see that the new scene
    // can ask too.
    Player().ReviewPrompt12Shown = false;
    master(100);
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    EXPECT_EQ(title(), "已掌握 12 个单词");

    // The next account hasn't mastered these words.
    Wait(0.4);
    _game->Tap("下次再说");
    // Leaves a question due for the first account, so that silence after the switch means it
    // wasn't carried over.
    Player().ReviewPrompt12Shown = false;
    master(100);
    // The consent is stored beforehand, since the wait below needs bob to reach the menu.
    PrivacyConsentStore::SetConsented("bob");
    _store->SwitchTo("bob");
    ASSERT_TRUE(Wait([] { return IsInMenu() && Save().BoundOpenId() == "bob"; }));
    QuorReviewPrompt::TryShowPendingAfterSettlement();
    EXPECT_EQ(title(), "none");
}

}  // namespace
