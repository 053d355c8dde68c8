// How a new player gets from the first start into their first run, whatever they do on the way.
#include <gtest/gtest.h>

#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Button.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/QuorPlatformService.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tutorial/TutorialCoachMark.h"

namespace {

class FirstHourTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"cat", "dog", "egg", "fox", "hen", "jam", "key", "pig"});
        // Marks the small book written above as the current pack, so that the start has no reason
        // to unpack another one over it.
        Files::Write(PathOf("dict/.dict_pack_version"), DictRuntimeBootstrap::PackVersion());
        TurnOn();
    }
    void TearDown() override {
        _game = nullptr;
        SaveFolder::TearDown();
    }

    // Restarts the game on the same folder, so whatever was saved is found again. The old game is
    // released first: in a plain assignment the new one would be built while the old one still
    // existed.
    void TurnOn() {
        _game = nullptr;
        _game =
            std::make_unique<GameDriver>(GameDriver::Options{.onStart = Game::Options().onStart, .isNewPlayer = true});
        ASSERT_TRUE(_game->RunUntil(IsInMenu));
    }
    // Starts the game as after an update that brought new lessons.
    void TurnOnUpdated() {
        _game = nullptr;
        // 2 stands for lessons older than the current ones. It is written while no game is
        // running, so neither the old game nor the new one can miss it or overwrite it.
        Preferences::SetInt(TutorialConfig::DeviceCurriculumPrefsKeyFor(StoreAccount::LocalPlayer), 2);
        TurnOn();
    }

    static bool IsInMenu() { return Scenes::ActiveName() == "MainMenu" && !GameBootLoadingScreen::IsActive(); }
    static bool IsThere(const char* name) { return GameDriver::FindElement(name); }
    // Stricter than IsThere: a locked button is there, but it isn't open.
    static bool IsOpen(const char* name) {
        const SceneNode* node = GameDriver::FindElement(name);
        return node && node->Get<Button>() && node->Get<Button>()->IsInteractable();
    }
    static bool IsLit() { return Scene::Find<TutorialCoachMark>(); }
    static PlayerData& Player() { return DataServiceLocator::Data()->GetOrCreatePlayerData(); }
    static bool IsInLoadout() { return IsThere("RunLoadoutOverlay"); }

    // In steps of a tenth of a second.
    bool Wait(const std::function<bool()>& done, double longest = 20.0) {
        // The condition is asked before each step and once more at the end. So it may run again
        // after it has come true, which matters if it also presses something, as in ReachLoadout.
        for (double passed = 0.0; passed < longest && !done(); passed += 0.1) _game->Step(0.1);
        return done();
    }

    // Presses what leads on, as a sensible player would.
    bool ReachLoadout() {
        return Wait([this] {
            // The order is a priority: what may lie on top, such as a question or the story, comes
            // before the books and the menu beneath it. Only one is pressed per step, since a
            // press can change everything that is shown.
            for (const char* next : {"Cancel", "启动新游戏教学", "SkipStoryBtn", "Tut_VocabEnter_1", "Menu_词库选择"}) {
                if (!IsThere(next)) continue;
                _game->Tap(next);
                break;
            }
            return IsInLoadout();
        });
    }

    std::unique_ptr<GameDriver> _game;
};

TEST_F(FirstHourTest, TheStoryLeadsIntoTheFirstBook) {
    ASSERT_TRUE(IsThere("TutorialStoryOverlay"));
    EXPECT_EQ(Player().Diamond, TutorialConfig::StarterDiamondGift);
    // Behind the story the menu is locked, even the button for leaving the game.
    EXPECT_FALSE(IsOpen("Menu_词库选择") || IsOpen("Menu_退出游戏"));

    // A restart in the middle of the story must not count as having read it.
    TurnOn();
    ASSERT_TRUE(IsThere("TutorialStoryOverlay")) << "it wasn't read to its end";
    _game->Tap("SkipStoryBtn");
    ASSERT_TRUE(Wait([] { return IsLit(); }));
    EXPECT_TRUE(IsOpen("Menu_词库选择"));
    EXPECT_FALSE(IsOpen("Menu_游戏设置"));
    // This press falls on a locked button and must not get in the way of the next one, which the
    // lesson is waiting for.
    _game->Tap("Menu_游戏设置");
    _game->Tap("Menu_词库选择");
    ASSERT_TRUE(Wait([] { return IsLit() && IsThere("VocabPanel"); }));
    EXPECT_TRUE(IsOpen("Tut_VocabEnter_1"));
    EXPECT_FALSE(IsOpen("Tut_VocabEnter_2"));

    // Signing out hides the lesson, and it is there again after signing in.
    QuorPlatformService::Logout();
    ASSERT_TRUE(Wait([] { return Scenes::ActiveName() == "Gate"; }));
    EXPECT_FALSE(IsThere("SkipBtn") || IsLit());
    // Nothing is pressed between the gate and the menu: signing in again happens by itself.
    ASSERT_TRUE(Wait([] { return IsInMenu() && IsLit(); }));
    _game->Tap("Menu_词库选择");
    ASSERT_TRUE(Wait([] { return IsThere("VocabPanel"); }));

    // Ending the lessons opens all books.
    _game->Tap("SkipBtn");
    // The skip button only asks. The lessons end with this confirmation.
    _game->Tap("确认关闭");
    _game->Run(0.2);
    EXPECT_FALSE(IsLit() || IsThere("SkipBtn"));
    EXPECT_TRUE(IsOpen("Tut_VocabEnter_2") && IsOpen("Menu_游戏设置"));
    // The decision has to be saved, not just hold until the game is closed.
    TurnOn();
    _game->Run(1.0);
    EXPECT_FALSE(IsThere("TutorialStoryOverlay") || IsLit());
    EXPECT_TRUE(IsOpen("Menu_游戏设置"));
}

TEST_F(FirstHourTest, NewLessonsAreOfferedOnceAfterTheOldOnes) {
    const char* prompt = "TutorialCurriculumPromptOverlay";
    for (const char* answer : {"拒绝教学自己探索", "启动新游戏教学"}) {
        SCOPED_TRACE(answer);
        // Ends all lessons at the start of each round, so that the replay begun by one answer
        // can't influence the next.
        TutorialConfig::ApplyOpeningSkipTutorial();
        TurnOnUpdated();
        ASSERT_TRUE(IsThere(prompt));
        // A press beside the question must not close it, because it needs a real answer.
        _game->Tap(Vector2{20.0f, 20.0f});
        _game->Run(0.1);
        EXPECT_TRUE(IsThere(prompt));
        _game->Tap(answer);
        _game->Run(0.1);
        EXPECT_FALSE(IsThere(prompt));
        const bool isTaughtAgain = std::string_view(answer).starts_with("启动");
        EXPECT_EQ(IsThere("TutorialStoryOverlay"), isTaughtAgain);
        // After a restart the question stays away whatever the answer was. The story comes back if
        // it was accepted, since it hasn't been read yet.
        TurnOn();
        EXPECT_FALSE(IsThere(prompt));
        EXPECT_EQ(IsThere("TutorialStoryOverlay"), isTaughtAgain);
    }

    // The last round left the story pending. These two calls complete the lessons, so the next
    // start is again that of a player who knows the old ones.
    TutorialConfig::MarkTutorialCompleted();
    TutorialConfig::MarkLoadoutCapacityTeachCompleted();
    TurnOnUpdated();
    ASSERT_TRUE(IsThere(prompt));
    _game->Tap("SkipBtn");
    _game->Tap("确认关闭");
    _game->Run(0.1);
    EXPECT_FALSE(IsThere(prompt)) << "answered by ending all lessons";
    EXPECT_TRUE(IsOpen("Menu_游戏设置"));
}

// Story, menu, books, both ways to skip, the question after an update, the reset in the settings, and restarts in
// between: in whatever order they come, a run can still be started. Each repetition (--gtest_repeat) plays differently.
TEST_F(FirstHourTest, NoOrderOfPressesLocksTheMenu) {
    constexpr int Players = 4, Moves = 25;
    constexpr const char* Buttons[] = {
        "BlackBed",       "SkipStoryBtn",     "SkipTutorialBtn",  "Confirm",       "Cancel",
        "启动新游戏教学", "拒绝教学自己探索", "Menu_词库选择",    "Menu_游戏设置", "Btn_ResetTeach",
        "Menu_错词管理",  "Tut_VocabEnter_1", "Tut_VocabEnter_2", "SkipBtn",       "Ack"};
    for (int player = 0; player < Players; ++player) {
        // Static, so the players differ from each other and also from those of earlier
        // repetitions. With 4 players, the second repetition begins with seed 5.
        static uint32_t s_seed = 0;
        SeededRandom random(++s_seed);
        std::string way;
        for (int move = 0; move < Moves; ++move) {
            // Out of 40 choices one restarts, one restarts as after an update, eight wait for up
            // to 1.9 seconds, and the other 30 press a button.
            const int choice = random.Next(40);
            if (choice == 0) TurnOn(), way += " restart";
            else if (choice == 1) TurnOnUpdated(), way += " update";
            else if (choice < 10) _game->Step(0.1 * random.Next(20));
            else {
                // Only buttons that are there are drawn from, or most presses would hit nothing.
                // Locked ones are included, since players press those too.
                std::vector<const char*> there;
                for (const char* name : Buttons)
                    if (IsThere(name)) there.push_back(name);
                if (there.empty()) continue;
                const char* pressed = there[static_cast<size_t>(random.Next(static_cast<int>(there.size())))];
                _game->Tap(pressed);
                way += std::string(" ") + pressed;
            }
            // The loadout is the goal, but the player has moves left. A restart puts them back
            // into the menu with what they have done so far.
            if (IsInLoadout()) TurnOn(), way += " back";
        }
        // Whatever state the presses have left, the sensible way must still lead to the loadout.
        // The seed and the presses are printed to make a failure repeatable.
        ASSERT_TRUE(ReachLoadout()) << "player " << s_seed << ":" << way;
        EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
    }
}

}  // namespace
