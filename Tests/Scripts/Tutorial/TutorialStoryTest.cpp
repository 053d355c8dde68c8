/*
 * Plays the opening story and the two ways out of it, then the button that ends the lessons later
 * on. The story is written page by page as time passes, so each test starts it, lets it run for a
 * while and taps. A counter tells how often the story reported its end, and the stored progress
 * tells what counts as learnt afterwards. Both real scenes are replaced by empty ones, so only the
 * overlays act.
 */
#include "Tutorial/TutorialStoryOverlay.h"

#include <gtest/gtest.h>

#include "Core/BattleGameplayPause.h"
#include "Data/InMemoryDataService.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Ui.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tutorial/TutorialCoachMark.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "Tutorial/TutorialStoryTexts.h"

namespace {

using TutorialStoryTexts::OpeningStoryPages;

bool IsTelling() { return Scene::FindNode(TutorialStoryOverlay::ObjectName); }

class TutorialStoryTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        // The services are set before the game is made. Progress is kept in memory, so no save
        // file plays a part.
        DataServiceLocator::Set(std::make_unique<DictService>(), std::make_unique<InMemoryDataService>());
        _game = std::make_unique<GameDriver>();
        // The tests go to these scenes by name, so both must be defined although they hold
        // nothing.
        Scenes::Define("MainMenu", [] {});
        Scenes::Define("Battle", [] {});
    }
    void TearDown() override {
        _game = nullptr;
        SaveFolder::TearDown();
    }
    void Tell() {
        TutorialStoryOverlay::Show([this] { ++_done; });
        _game->Run(1.2);  // the first page is being written
    }
    void TapAnywhere() { _game->Tap(Vector2{300.0f, 300.0f}); }

    std::unique_ptr<GameDriver> _game;
    int _done = 0;
};

TEST_F(TutorialStoryTest, ATapShowsTheWholePageAndTheNextOneTurnsIt) {
    Tell();
    for (size_t page = 0; page < OpeningStoryPages.size(); ++page) {
        // The page must still be unfinished when the tap comes, or the tap would turn it instead
        // of completing it.
        EXPECT_NE(GameDriver::TextOf("Body"), OpeningStoryPages[page]) << "all at once";
        TapAnywhere();
        EXPECT_EQ(GameDriver::TextOf("Body"), OpeningStoryPages[page]);
        EXPECT_EQ(_done, 0);
        TapAnywhere();
        // If this tap counted, the next page would be complete too early and fail the first check
        // of the next round.
        TapAnywhere();  // during the fade: nothing
        // Long enough for the fade and the start of the next page, but not for its end. After the
        // last page the overlay disappears in this time.
        _game->Run(1.7);
    }
    EXPECT_FALSE(IsTelling());
    EXPECT_EQ(_done, 1);
}

TEST_F(TutorialStoryTest, APageIsWrittenToItsEndAndStays) {
    Tell();
    EXPECT_TRUE(_game->RunUntil([] { return GameDriver::TextOf("Body") == OpeningStoryPages[0]; }, 15.0));
    // Without a tap the page must not turn by itself.
    _game->Run(20.0);
    EXPECT_EQ(GameDriver::TextOf("Body"), OpeningStoryPages[0]) << "it waits for a tap";
}

TEST_F(TutorialStoryTest, CanBeSkippedAloneOrWithAllLessons) {
    Tell();
    EXPECT_TRUE(_game->Tap("跳过剧情"));
    _game->Run(0.5);
    EXPECT_FALSE(IsTelling());
    EXPECT_EQ(_done, 1);
    // Leaving out the story doesn't leave out the lessons in the battle.
    EXPECT_FALSE(TutorialConfig::IsInRunTeachCompleted());

    Tell();
    EXPECT_TRUE(_game->Tap("跳过教程"));
    _game->Step();
    // While the question is open the story's own button is out of reach. 取消 brings the story back.
    EXPECT_FALSE(GameDriver::FindElement("跳过剧情"));
    EXPECT_TRUE(_game->Tap("取消"));
    _game->Step();
    EXPECT_TRUE(IsTelling());
    EXPECT_TRUE(_game->Tap("跳过教程"));
    _game->Step();
    EXPECT_TRUE(_game->Tap("确认跳过(不推荐)"));
    _game->Step();
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
    // Still the one from the first story: skipping everything goes to the menu without reporting
    // the story's end, which would lead on into the lessons.
    EXPECT_EQ(_done, 1);
    EXPECT_TRUE(TutorialConfig::IsTutorialCompleted() && TutorialConfig::IsInRunTeachCompleted());
}

// The question pauses the fight. Answered with 取消, the open lesson goes on.
TEST_F(TutorialStoryTest, LessonsEndOnlyWhenTheQuestionIsConfirmed) {
    TutorialSkipChrome::Sync();
    EXPECT_FALSE(TutorialSkipChrome::IsVisible()) << "not before the story";
    TutorialConfig::MarkTutorialCompleted();
    Scenes::Load("Battle");
    _game->Step();
    TutorialSkipChrome::Sync();
    ASSERT_TRUE(TutorialSkipChrome::IsVisible());
    EXPECT_NEAR(TutorialSkipChrome::Button()->ScreenRect().x, 0.544f * 1280.0f, 0.1f);

    int nextSteps = 0;
    bool hasLessons = true;
    // Adds 1 while there are lessons and 0 after they were ended, as a bool counts as 1 or 0.
    const auto goOn = [&] { nextSteps += hasLessons; };
    // This must run before the mark is closed. Otherwise closing it would still count a next step,
    // and the check for 0 at the end would fail.
    TutorialSkipChrome::Skipped.Add(Scene::Find<Canvas>(), [&] { hasLessons = false; });
    const auto mark = TutorialCoachMark::Show({}, "", {.onClosed = goOn});
    _game->Step();
    EXPECT_TRUE(_game->Tap("关闭新手引导")) << "it can be pressed through the dark";
    _game->Step();
    EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::TutorialCoach));
    EXPECT_TRUE(_game->Tap("取消"));
    _game->Step();
    EXPECT_TRUE(mark);
    // The mark itself doesn't pause the battle, so once the question is gone nothing may hold it.
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());

    EXPECT_TRUE(_game->Tap("关闭新手引导"));
    _game->Step();
    EXPECT_TRUE(_game->Tap("确认关闭"));
    _game->Step();
    EXPECT_FALSE(mark);
    EXPECT_EQ(nextSteps, 0);
    EXPECT_FALSE(TutorialSkipChrome::IsVisible());
    // Ending the lessons also covers the one about the loadout's capacity, which hasn't been shown
    // here.
    EXPECT_TRUE(TutorialConfig::IsLoadoutCapacityTeachCompleted());
}

}  // namespace
