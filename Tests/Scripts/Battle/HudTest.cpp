// The shell of the battle's interface: keys, windows, pauses, and the panels that are always there.
#include <gtest/gtest.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Core/BattleGameplayPause.h"
#include "Data/WordEntry.h"
#include "Engine/Scene/Scenes.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"

namespace {

class HudTest : public testing::Test {
protected:
    void SetUp() override {
        _word.English = "ox";
        _word.Definition = "公牛《<b>》";
        hero.emplace();
        hud = &SceneNode::Create("Director").Add<BattleHud>();
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); },
                          .TryAbandonRunToSettlement = [this] { return ++abandoned, isRunLive; },
                          .CommitRunLeaveRewards = [this] { ++committed; }});
        hud->RegisterPlayer(hero->node);
    }
    void BindTask(int index = 0, int total = 1) {
        hud->BindTask({.word = &_word, .vocabId = 1, .index = index, .total = total, .timeRemaining = 179.9f});
        game.Step();
    }
    static bool Shows(const char* name) { return GameDriver::FindElement(name) != nullptr; }

    GameDriver game;
    std::optional<ArmedHero> hero;
    BattleHud* hud = nullptr;
    bool isRunLive = true;
    int abandoned = 0, committed = 0;

private:
    WordEntry _word;
};

TEST_F(HudTest, EscapeAsksWhetherToQuitAndTakesItBack) {
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("QuitConfirmPanel")) << "nothing can be asked behind the load screen";

    BindTask();
    game.Press(Key::Escape);
    EXPECT_TRUE(Shows("QuitConfirmPanel"));
    EXPECT_TRUE(BattleGameplayPause::HasReason(BattleGameplayPause::QuitConfirm));
    game.Press(Key::Escape);
    EXPECT_FALSE(Shows("QuitConfirmPanel"));
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());

    EXPECT_TRUE(game.Tap("退出本局"));
    EXPECT_TRUE(game.Tap("继续战斗"));
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_EQ(abandoned, 0);
}

TEST_F(HudTest, QuittingEndsTheRunOrLeavesWhenItHasEnded) {
    Scenes::Define("MainMenu", [] {});
    BindTask();
    game.Press(Key::Escape);
    EXPECT_TRUE(game.Tap("结束本局"));
    EXPECT_EQ(abandoned, 1);
    EXPECT_EQ(committed, 0);
    EXPECT_NE(Scenes::ActiveName(), "MainMenu") << "the settlement comes first";

    isRunLive = false;
    game.Press(Key::Escape);
    EXPECT_TRUE(game.Tap("结束本局"));
    game.Step();
    EXPECT_EQ(committed, 1);
    EXPECT_EQ(Scenes::ActiveName(), "MainMenu");
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
}

TEST_F(HudTest, TheTaskCardTellsWhatToHuntAndHowLong) {
    BindTask();
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Title"), "任务卡片");
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "02:59");
    // No bracket of the book's text, in whatever form, may become a tag.
    EXPECT_NE(GameDriver::TextOf("TaskPanel", "Definition").find("公牛＜＜b＞＞"), std::string::npos);

    BindTask(1, 3);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Title"), "任务卡片 (2/3)");
    hud->SetTimeRemaining(6000.0f);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "100:00");
    hud->SetTimeRemaining(0.4f);
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "00:00");
    hud->OnAllTasksProcessed();
    EXPECT_EQ(GameDriver::TextOf("TaskPanel", "Time"), "--:--");
    EXPECT_TRUE(hud->Task().word) << "chests still ask for the last word";
}

}  // namespace
