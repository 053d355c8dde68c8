// All lessons of the first start, one after the other, with a player who does what each asks for.
#include <gtest/gtest.h>

#include <map>

#include "Core/BattleGameplayPause.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/Learner.h"

namespace {

class AllLessonsTest : public SaveFolder {};

TEST_F(AllLessonsTest, LeadFromTheStoryIntoTheFight) {
    GameDriver game({.width = 640, .height = 360, .onStart = Game::Options().onStart, .isNewPlayer = true});
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("跳过剧情"); }, 30.0));
    game.Tap("跳过剧情");
    Learner learner(game);
    std::map<std::string, int> taps;
    // Follows one tip after another until none comes within 3 seconds or one can't be followed. A
    // tip is counted before it is followed, under the screen on which it appeared.
    const auto listen = [&] {
        while (game.RunUntil(Learner::IsTaught, 3.0)) {
            game.Run(0.1);
            // The loadout overlay is counted apart from the scene it lies over.
            ++taps[GameDriver::FindElement("RunLoadoutOverlay") ? "Loadout" : Scenes::ActiveName()];
            if (!learner.FollowTip()) break;
        }
    };
    listen();
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60.0));
    listen();
    game.Tap("DepartBtn");
    listen();
    // The counts are exact, 27 tips together, so a lesson that is lost, repeated or stuck shows up
    // here.
    EXPECT_EQ(taps, (std::map<std::string, int>{{"MainMenu", 2}, {"Loadout", 19}, {"Battle", 6}}));
    // The last lesson must leave no pause behind, or the fight would stand still.
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

}  // namespace
