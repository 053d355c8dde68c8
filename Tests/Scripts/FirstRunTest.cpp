// A new player's first hour: from the first start through the story, all lessons and a whole run, and back into the menu.
#include <gtest/gtest.h>

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Data/Words/VocabMastery.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/DailyPlayer.h"
#include "Tests/Support/RestlessPlayer.h"

namespace {

class FirstRunTest : public SaveFolder {};

TEST_F(FirstRunTest, LeadsThroughAllLessonsAndBackWithWhatWasEarned) {
    GameDriver game(
        {.width = 640, .height = 360, .onStart = Game::Options().onStart, .isNewPlayer = true, .pace = FramePace(30)});
    // A fixed seed gives the run the same random numbers each time, so a failure can be repeated.
    Random::Seed(1);
    DailyPlayer player(game);
    ASSERT_TRUE(player.PlayRun()) << player.Trouble();

    const PlayerData& saved = DataServiceLocator::Data()->GetOrCreatePlayerData();
    EXPECT_TRUE(saved.TutorialCompleted && saved.LoadoutCapacityTeachCompleted && saved.InRunTeachCompleted);
    EXPECT_EQ(saved.TotalRuns, 1) << player.LastRun().Line();
    // The gift and the diamonds of the run add up exactly, so neither was lost or paid twice on
    // the way back to the menu.
    EXPECT_EQ(saved.Diamond, TutorialConfig::StarterDiamondGift + GameManager::Instance().RunDiamonds);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

// Each repetition (--gtest_repeat) plays differently.
TEST_F(FirstRunTest, AfterRandomPressesARunCanStillBePlayed) {
    // Being static, the seed survives the repetitions within one process: the first plays with 1,
    // the second with 2.
    static uint32_t s_seed = 0;
    // The seed is set before the game is built, so the start itself also depends on it.
    Random::Seed(++s_seed);
    GameDriver game(
        {.width = 640, .height = 360, .onStart = Game::Options().onStart, .isNewPlayer = true, .pace = FramePace(30)});
    RestlessPlayer restless(game, s_seed);
    for (int i = 0; i < 60; ++i) restless.Move();
    DailyPlayer player(game, {.longestRun = 3.0});
    // The way lists the random presses, without which a failure here could hardly be understood.
    EXPECT_TRUE(player.PlayRun()) << player.Trouble() << " after" << restless.Way();
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

// As after random presses that have begun a run or gone on exploring: its diamonds are in the save already.
TEST_F(FirstRunTest, ThePlayerCanTakeOverARun) {
    GameDriver game({.width = 640, .height = 360, .onStart = Game::Options().onStart, .pace = FramePace(30)});
    ASSERT_TRUE(game.RunUntil([] { return Scenes::ActiveName() == "MainMenu"; }, 30.0));
    // The menu would set the book when the player picks one. The scene is loaded directly here, so
    // it has to be set by hand.
    GameManager::Instance().CurrentVocabId = 1;
    Scenes::Load("Battle");
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60.0));
    game.Tap("DepartBtn");
    game.Press(Key::Return);
    game.Type("diamond 35");
    game.Press(Key::Return);
    // The rest depends on the typed command having worked. Without diamonds in the run there would
    // be nothing to take over.
    ASSERT_EQ(GameManager::Instance().RunDiamonds, 35);
    // Time passes in quarters of a second, as in play, and not in one leap. A limit of 10 seconds,
    // for example, would take 40 steps.
    for (double second = 0.0; second < RunSettlementRules::ZeroSettlementSeconds; second += 0.25) game.Step(0.25);

    DailyPlayer player(game, {.longestRun = 3.0});
    EXPECT_TRUE(player.PlayRun()) << player.Trouble();
}

}  // namespace
