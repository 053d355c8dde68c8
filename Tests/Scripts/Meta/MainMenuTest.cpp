/*
 * Drives the main menu through simulated taps, keys and frames, and checks which named elements
 * then exist and what text they show. The fixture builds a scene that holds nothing but the menu
 * controller, and each test opens it with OpenMenu. Tests that need words or progress call
 * AddServices first, and the others run the menu with no data service at all. The service locator,
 * the scene definitions and the cloud status are shared by the whole process, so SetUp puts the
 * locator and the scenes into a known state before each test.
 */
#include "Meta/MainMenuController.h"

#include <gtest/gtest.h>

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/InMemoryDataService.h"
#include "Data/Words/WordEntry.h"
#include "Engine/App/Application.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Button.h"
#include "Meta/MetaDialogs.h"
#include "Platform/CloudSaveStatus.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/ScriptedStore.h"

namespace {

bool IsThere(const char* element) { return GameDriver::FindElement(element); }
// Counts exact name matches among nodes that have a UiRect. A lookup by name can't tell one window
// from two, so the tests use this to show that a repeated tap or refresh adds no second copy.
int Count(const char* name) {
    int count = 0;
    for (const UiRect* rect : Scene::FindAll<UiRect>()) count += rect->Node().Name() == name;
    return count;
}

// The menu by itself, without the rest of the game.
class MainMenuTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        // Takes away any services that are still set from before, so a test that doesn't call
        // AddServices really runs without data.
        DataServiceLocator::Set(nullptr, nullptr);
        TutorialConfig::ApplyOpeningSkipTutorial();
        _game = std::make_unique<GameDriver>();
        Scenes::Define("MainMenu", [] { SceneNode::Create("MainMenuController").Add<MainMenuController>(); });
        // An empty scene is enough here: it only gives the tests somewhere to go when the menu has
        // to be left.
        Scenes::Define("Battle", [] {});
    }
    void TearDown() override {
        // The driver goes before the save folder is torn down, in the reverse order of SetUp, so
        // the game no longer runs when its folder is cleaned up.
        _game = nullptr;
        SaveFolder::TearDown();
    }
    GameDriver& OpenMenu() {
        Scenes::Load("MainMenu");
        _game->Run(0.1);
        return *_game;
    }
    // Call this before OpenMenu, so that the menu finds the services when it is built. The locator
    // owns them, and the returned reference is good until the next Set. The book has eight words,
    // a number on which the 3/8 and 38% of the last test depend.
    static IDataService& AddServices() {
        PutBook(1, {"cat", "dog", "egg", "fox", "hen", "jam", "key", "pig"});
        DataServiceLocator::Set(std::make_unique<DictService>(), std::make_unique<InMemoryDataService>());
        // SetUp has applied this already, but at that time there was no data service.
        TutorialConfig::ApplyOpeningSkipTutorial();
        return *DataServiceLocator::Data();
    }

private:
    std::unique_ptr<GameDriver> _game;
};

TEST_F(MainMenuTest, EscapeClosesTheTopmostWindowAndAsksToQuitAtLast) {
    AddServices();
    GameDriver& game = OpenMenu();
    const auto escape = [&game] {
        game.Press(Key::Escape);
        game.Run(0.1);
    };
    // The shop is opened over the settings, so the presses of Escape must close them in the
    // reverse order. The third press finds no window left and asks about quitting, and the fourth
    // takes that question back instead of confirming it.
    game.Tap("Menu_游戏设置");
    game.Tap("Menu_钻石商城");
    game.Run(0.1);
    ASSERT_TRUE(IsThere("DiamondShopOverlay"));
    escape();
    EXPECT_FALSE(IsThere("DiamondShopOverlay"));
    EXPECT_TRUE(IsThere("GameSettingsPanel"));
    escape();
    EXPECT_FALSE(IsThere("GameSettingsPanel"));
    escape();
    EXPECT_TRUE(IsThere("QuitGameConfirm"));
    escape();
    EXPECT_FALSE(IsThere("QuitGameConfirm"));
    EXPECT_FALSE(Application::IsQuitting());

    // In a text field, Escape only ends typing.
    game.Tap("Menu_词库选择");
    game.Tap("Tut_VocabEnter_1");
    game.Run(0.5);
    game.Tap("RelicSearchBg");
    game.Type("a");
    escape();
    EXPECT_TRUE(IsThere("RunLoadoutOverlay"));
    // The Escape before this has ended typing, so the letter goes nowhere and the field still says
    // "a". Only the next Escape closes the loadout.
    game.Type("b");
    EXPECT_EQ(GameDriver::TextOf("RelicSearchBg", "Text"), "a");
    escape();
    EXPECT_FALSE(IsThere("RunLoadoutOverlay"));
}

TEST_F(MainMenuTest, StandsBeforeAnyDataServiceExists) {
    GameDriver& game = OpenMenu();
    ASSERT_TRUE(MainMenuController::RuntimeUiCanvasRoot());
    for (const char* label : {"局外背包", "怪物图鉴", "错词管理", "钻石商城", "游戏设置"}) {
        SceneNode* button = GameDriver::FindElement(std::string("Menu_") + label);
        ASSERT_TRUE(button);
        button->Get<Button>()->SetInteractable(true);  // without data, the lessons lock it
        game.Tap(button->Name());
        game.Run(0.1);
    }
    EXPECT_TRUE(IsThere("GameSettingsPanel"));
    // The second tap must not stack another panel on the first.
    game.Tap("Menu_词库选择");
    game.Tap("Menu_词库选择");
    EXPECT_EQ(Count("VocabPanel"), 1);
    // Without data, book 1 counts as open with nothing mastered, while book 5 shows a dash instead
    // of a percentage and can't be entered.
    EXPECT_EQ(GameDriver::TextOf("Row_1", "Percent"), "0%");
    EXPECT_EQ(GameDriver::TextOf("Row_5", "Percent"), "—");
    EXPECT_FALSE(game.FindElement("Tut_VocabEnter_5")->Get<Button>()->IsInteractable());
    MainMenuController::RefreshAfterPlatformReady();
    game.Run(0.1);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

TEST_F(MainMenuTest, AsksOnceBeforeQuitting) {
    AddServices();
    GameDriver& game = OpenMenu();
    game.Tap("Menu_退出游戏");
    game.Tap("Menu_退出游戏");
    EXPECT_EQ(Count("QuitGameConfirm"), 1);
    game.Tap(Vector2{20.0f, 20.0f});
    EXPECT_TRUE(IsThere("QuitGameConfirm")) << "a press beside the dialog reaches nothing";

    // One finger on each button, lifted together: the first one counts.
    const Vector2 cancel = game.FindElement("Btn_取消")->Rect()->ScreenRect().Center();
    const Vector2 quit = game.FindElement("Btn_退出")->Rect()->ScreenRect().Center();
    game.Touch(cancel, 1);
    game.Touch(quit, 2);
    // This release is fed to the input directly, and no Step stands between it and the lifting of
    // finger 2. Cancel comes first and closes the dialog, so the release on the other button must
    // not quit.
    Input::FeedPointer({Input::PointerChange::Kind::Release, 1, cancel, {}});
    game.Lift(2);
    game.Step();
    EXPECT_FALSE(IsThere("QuitGameConfirm"));
    EXPECT_FALSE(Application::IsQuitting());
    game.Tap("Menu_退出游戏");
    game.Run(0.4);  // what has just appeared can't be tapped for 0.25 s
    game.Tap("Btn_退出");
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(MainMenuTest, TheBallBouncesWhileARelicCanBeRaised) {
    IDataService& data = AddServices();
    GameDriver& game = OpenMenu();
    const int cat = DataServiceLocator::Dict()->FindByEnglish(1, "cat")->WordId;
    data.UpsertVocabProgress(cat, 1, VocabProgressStatus::Mastered);
    // The limit lies between this value and the next: four fragments of a mastered word aren't
    // enough to raise it, five are.
    data.SetRelicFragmentCount("cat", 4);
    auto& menu = *Scene::Find<MainMenuController>();
    menu.RefreshBackpackUpgradeAlert();
    EXPECT_FALSE(IsThere("UpgradeAlertBall"));
    data.SetRelicFragmentCount("cat", 5);
    menu.RefreshBackpackUpgradeAlert();
    // Refreshing twice must leave a single ball.
    menu.RefreshBackpackUpgradeAlert();
    ASSERT_EQ(Count("UpgradeAlertBall"), 1);
    const UiRect& ball = *game.FindElement("UpgradeAlertBall")->Rect();
    EXPECT_EQ(ball.Node().Parent()->Name(), "Menu_局外背包");
    // Both start values lie outside the expected range of -12 to -5 on the side where the first
    // frame replaces them. Starting both at 0 would leave the highest value stuck at 0.
    float lowest = 0.0f, highest = -100.0f;
    for (int frame = 0; frame < 90; ++frame) {
        game.Step();
        lowest = std::min(lowest, ball.AnchoredPosition().y);
        highest = std::max(highest, ball.AnchoredPosition().y);
    }
    EXPECT_NEAR(lowest, -12.0f, 0.05f);
    EXPECT_NEAR(highest, -5.0f, 0.05f);
    data.SetRelicFragmentCount("cat", 0);
    menu.RefreshBackpackUpgradeAlert();
    EXPECT_FALSE(IsThere("UpgradeAlertBall"));
}

TEST_F(MainMenuTest, TheStatusOfTheCloudIsShownAsLongAsTheMenuExists) {
    using enum CloudSaveStatus::State;
    GameDriver& game = OpenMenu();
    // Sizes are divided by 1024: 1536 bytes become 1.5KB and 2097152 become 2MB, without a
    // needless decimal. A failure names its detail if there is one and otherwise uses another
    // sentence.
    const struct {
        CloudSaveStatus::State state;
        const char* detail;
        int bytes;
        const char* line;
    } cases[] = {
        {Syncing, "", 0, "进度：正在同步云存档…"},
        {Synced, "", 512, "进度：已同步云存档（512B）"},
        {Uploading, "", 1536, "进度：正在上传云存档（1.5KB）…"},
        {Synced, "", 2097152, "进度：已同步云存档（2MB）"},
        {Failed, "超时", -1, "进度：云同步失败（超时）"},
        {Failed, "", -1, "进度：云同步失败，暂用本机"},
        {LocalOnly, "", -1, "进度：仅本机（未登录云存档）"},
    };
    CloudSaveStatus::Set(Synced, "", 512);
    EXPECT_EQ(GameDriver::TextOf("CloudSaveStatus"), "进度：仅保存在本机") << "the stand-in has no cloud";
    // The store is exchanged while the menu is open. From here on each Set must reach the label at
    // once, as no frame runs before the text is read.
    StorePlatform::Use(std::make_shared<ScriptedStore>(Folders::PersistentData(), ""));
    for (const auto& row : cases) {
        CloudSaveStatus::Set(row.state, row.detail, row.bytes);
        EXPECT_EQ(GameDriver::TextOf("CloudSaveStatus"), row.line);
    }
    Scenes::Load("Battle");
    game.Step();
    // The label went away with the menu scene. A change of status must cope with that, and the
    // line can still be asked for.
    CloudSaveStatus::Set(Unknown, "", 0);
    EXPECT_EQ(CloudSaveStatus::StatusLine(), "进度：—");
}

TEST_F(MainMenuTest, BooksAreUnlockedWithDiamonds) {
    IDataService& data = AddServices();
    GameDriver& game = OpenMenu();
    // One diamond less than the price of 20000, so the dialog explains the shortage and offers no
    // button to unlock.
    data.GetOrCreatePlayerData().Diamond = 19999;
    MetaDialogs::ShowVocabDiamondUnlock(5);
    EXPECT_FALSE(IsThere("UnlockVocab"));
    EXPECT_NE(GameDriver::TextOf("MetaOverlay", "Content").find("钻石不足"), std::string::npos);

    data.GetOrCreatePlayerData().Diamond = 20000;
    MetaDialogs::ShowVocabDiamondUnlock(5);
    game.Step();
    // The new dialog has taken the place of the refusal, which was never closed by hand.
    EXPECT_EQ(Count("MetaOverlay"), 1);
    EXPECT_EQ(game.FindElement("MetaOverlay")->Child(0).Name(), "Box");
    game.Tap("UnlockVocab");
    EXPECT_EQ(data.GetOrCreatePlayerData().Diamond, 0);
    EXPECT_TRUE(data.IsVocabUnlocked(5));
    EXPECT_EQ(GameDriver::TextOf("MetaOverlay", "Title"), "词库已解锁");
    game.Run(0.4);  // what has just appeared can't be tapped for 0.25 s
    game.Tap("Close");
    EXPECT_FALSE(IsThere("MetaOverlay"));

    MetaDialogs::ShowVocabDiamondUnlock(1);
    EXPECT_EQ(GameDriver::TextOf("MetaOverlay", "Content"), "该词库无需钻石解锁。");
}

TEST_F(MainMenuTest, ShowsHowMuchOfABookIsMastered) {
    IDataService& data = AddServices();
    const int first = DataServiceLocator::Dict()->GetVocabEntries(1).front().WordId;
    // Takes it for granted that the first three words of the book have consecutive ids.
    data.SetVocabProgressStatusBatch(1, {first, first + 1, first + 2}, VocabProgressStatus::Mastered);
    GameDriver& game = OpenMenu();
    game.Tap("Menu_词库选择");
    game.Step();
    // 3 of 8 is 0.375, which is rounded to 38% in the text. The bar below uses the exact fraction,
    // less 6 units, with a tolerance of 1.
    EXPECT_EQ(GameDriver::TextOf("Row_1", "Percent"), "38%");
    EXPECT_EQ(GameDriver::TextOf("Row_1", "Count"), "3/8");
    const UiRect& track = *game.FindElement("Row_1")->FindDescendant("ProgressTrack")->Rect();
    EXPECT_NEAR(track.Node().FindChild("Fill")->Rect()->Width(), track.Width() * 0.375f - 6.0f, 1.0f);

    // A drag that begins on a button moves the list and presses nothing.
    const Vector2 button = game.FindElement("Tut_VocabEnter_3")->Rect()->ScreenRect().Center();
    game.Drag(button, button + Vector2{0.0f, 120.0f}, 0.3, 1);
    // Screen y grows upwards. The list needn't follow the whole 120 units of the drag, so more
    // than 50 is enough.
    EXPECT_GT(game.FindElement("Tut_VocabEnter_3")->Rect()->ScreenRect().Center().y, button.y + 50.0f);
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");

    game.Tap("Tut_VocabEnter_4");
    game.Run(0.1);
    EXPECT_TRUE(IsThere("RunLoadoutOverlay"));
    EXPECT_EQ(GameManager::Instance().CurrentVocabId, 4);
}

}  // namespace
