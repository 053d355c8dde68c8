// The whole way that a new player takes, with the real game behind it.
#include <gtest/gtest.h>

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/PackForRun.h"

namespace {

// The scene's name alone isn't enough: the menu may still be without its buttons, or hidden behind
// the loading screen, where a tap wouldn't reach it.
bool MenuIsOpen() {
    return Scenes::ActiveName() == "MainMenu" && GameDriver::FindElement("Menu_词库选择") &&
           !GameBootLoadingScreen::IsActive();
}

class FirstWalkTest : public SaveFolder {};

TEST_F(FirstWalkTest, FromTheStartIntoTheCave) {
    GameDriver game({.onStart = Game::Options().onStart});
    ASSERT_TRUE(game.RunUntil(MenuIsOpen, 30.0));

    // A run that can't begin ends in the menu, which tells why; what was packed for it is back.
    GameManager& run = GameManager::Instance();
    run.CurrentVocabId = 9;
    // Two potions are entered as packed for a run without taking them from the stock. The stock is
    // read before the scene loads, so their return shows as exactly two more.
    DataServiceLocator::Data()->GetOrCreatePlayerData().Unfinished.Items = {{"SmallHpPotion", 2}};
    const int stock = DataServiceLocator::Data()->GetMetaInventoryCount("SmallHpPotion");
    Scenes::Load("Battle");
    // Gives the change of scene time to begin. Otherwise the menu that is being left could be
    // taken for the one the player comes back to.
    game.Run(0.1);
    ASSERT_TRUE(game.RunUntil(MenuIsOpen, 5.0));
    EXPECT_NE(GameDriver::TextOf("PlatformStatusToast", "Text").find("无法开始"), std::string::npos);
    EXPECT_EQ(DataServiceLocator::Data()->GetMetaInventoryCount("SmallHpPotion"), stock + 2);

    // Impatient fingers press everything twice.
    PackForRun();
    for (const char* button : {"Menu_词库选择", "Tut_VocabEnter_1", "Tut_ReadyConfirm"}) {
        // Only the first tap has to hit something. It may already have removed the button, so the
        // result of the second one is ignored.
        ASSERT_TRUE(game.Tap(button)) << button;
        game.Tap(button);
        game.Step();
    }
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("Word_3"); }, 5.0));
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60.0));
    game.Tap("DepartBtn");
    game.Tap("DepartBtn");
    // The second press on departing must neither fail nor bring the loading screen back.
    EXPECT_FALSE(GameDriver::FindElement("BattleLoadScreen"));

    const SceneNode* player = Scene::FindByTag("Player");
    ASSERT_TRUE(player);
    const Vector2 start = player->Position();
    // The four directions roughly cancel each other out, and a wall may block some of them. So the
    // greatest distance after any of them counts, not the place where the walk ends.
    float farthest = 0.0f;
    for (const Key key : {Key::D, Key::W, Key::A, Key::S}) {
        game.Hold(key);
        game.Run(0.3);
        game.Release(key);
        farthest = std::max(farthest, Distance(player->Position(), start));
    }
    EXPECT_GT(farthest, 0.5f);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

}  // namespace
