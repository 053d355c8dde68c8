// The lessons of the first battles: a patient learner follows them all, and an impatient one presses everything meanwhile.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/Learner.h"
#include "Tests/Support/Pilot.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "Word/RelicCapacityReorder.h"

namespace {

// Plays the real game as a new player, with a Learner who reads and follows the tips. Both members
// are optional so that Depart can start them within the test and TearDown can end them in the
// right order.
class BattleLessonsTest : public SaveFolder {
protected:
    // Goes from the start of the game to the battle's loading screen with the given words picked,
    // and returns once its depart button is there. A failed ASSERT only leaves this method, so
    // callers wrap it in ASSERT_NO_FATAL_FAILURE.
    void Depart(const std::vector<std::string>& words) {
        game.emplace(
            GameDriver::Options{.width = 640, .height = 360, .onStart = Game::Options().onStart, .isNewPlayer = true});
        ASSERT_TRUE(
            game->RunUntil([] { return DataServiceLocator::Data() && Scenes::ActiveName() == "MainMenu"; }, 30));
        TutorialConfig::MarkTutorialCompleted();
        GameManager& run = GameManager::Instance();
        // The reset comes before the vocabulary and the picks are set, so that it can't wipe them.
        run.ResetRunState();
        run.CurrentVocabId = 1;
        for (const std::string& word : words) run.PrepRelicPicks.push_back({.English = word, .WordId = -1});
        Scenes::Load("Battle");
        ASSERT_TRUE(game->RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60));
        learner.emplace(*game);
    }
    void TearDown() override {
        // The learner was built on the game, so it goes first, and the game ends before the base
        // class tears down.
        learner.reset();
        game.reset();
        SaveFolder::TearDown();
    }

    // Follows tips until nothing is explained for a second.
    void Listen() {
        // The first tip may take up to 3 s to appear, later ones only 1 s. No tip at all is not a
        // failure here, and the limit of 50 ends the loop if a tip never goes away.
        game->RunUntil(Learner::IsTaught, 3.0);
        for (int i = 0; i < 50 && game->RunUntil(Learner::IsTaught, 1.0); ++i) {
            EXPECT_TRUE(BattleGameplayPause::IsFrozen());
            game->Run(0.2);
            learner->FollowTip();
        }
    }
    static BattleHud& Hud() { return *BattleHud::Instance(); }
    static Vector2 HeroPlace() { return BattleUnits::Player()->Node().Position(); }
    // Strikes until the boss is dead, as one blow need not be enough. There must be a boss in the
    // scene.
    static void BeatBoss() {  // which is worth a level
        auto& boss = *Scene::Find<WordBossBehaviour>();
        while (!boss.IsDead()) boss.TakeDamage(1e7f, DamageType::Spell, false);
    }
    // The relic lands where the hero stands, so nobody has to walk to it.
    static void DropRelic(const char* english) {
        RelicPickup::Spawn(RunRelicItem::Create(-1, english, 1, false, 1), HeroPlace());
    }

    std::optional<GameDriver> game;
    std::optional<Learner> learner;
};

TEST_F(BattleLessonsTest, EachComesWhenItsMomentHasCome) {
    // Two words are needed here, as the first lesson is about swapping them.
    ASSERT_NO_FATAL_FAILURE(Depart({"be", "to do"}));
    game->Run(0.2);
    EXPECT_TRUE(learner->FollowTip()) << "words can be swapped";
    game->Tap("DepartBtn");
    Listen();
    // The words were picked the other way round, so this order shows that following the tip has
    // really swapped them.
    EXPECT_EQ(Hud().OfPlayer<RelicEquipment>()->Englishes(), (std::vector<std::string>{"to do", "be"}));
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());

    BeatBoss();
    ASSERT_TRUE(game->RunUntil(Learner::IsTaught));
    // No experience is left over that could count towards another level during the lessons.
    GameManager::Instance().RunExp = 0;
    game->Run(0.2);
    auto& title = *GameDriver::FindElement("UpgradePanel")->FindDescendant("Header")->FindChild("Title")->Get<UiText>();
    // The text may be narrower than its element, so its right end is found by scaling. With an
    // element 400 units wide that takes 200 pixels on the screen, a text of 100 units ends 50
    // pixels from the left.
    const Rect line = title.Rect().ScreenRect();
    EXPECT_GT(GameDriver::FindElement("Bubble")->Rect()->ScreenRect().x,
              line.x + line.width * title.RenderedSize().x / title.Rect().Width())
        << "the tip lies beside the title";
    // A bonus of 1 makes the spelling challenge certain. It has to be there before the tip is
    // followed, because that leads on to the challenge.
    Hud().OfPlayer<PlayerStats>()->AddBonus(&PlayerTotals::TotalSpellingChallengeChanceBonus, 1.0f);
    learner->FollowTip();
    ASSERT_TRUE(game->RunUntil(SpellingChallengeOverlay::IsBlockingGameHotkeys));
    Listen();
    game->Tap("放弃挑战");
    ASSERT_TRUE(game->RunUntil([] { return !BattleGameplayPause::IsFrozen(); }));

    game->Press(Key::C);
    Listen();
    game->Press(Key::Escape);

    DropRelic("apple");
    ASSERT_TRUE(game->RunUntil(Learner::IsTaught));
    game->Tap("拾取");
    game->RunUntil([] { return !Hud().IsOpen(BattleGameplayPause::RelicDetail); });
    Listen();
    EXPECT_TRUE(Hud().IsOpen(BattleGameplayPause::Backpack));
    // Extra capacity shows that the learner, unlike the one in the next test, has bought the
    // expansion.
    EXPECT_GT(Hud().OfPlayer<RelicEquipment>()->ExtraCapacity(), 0);
    game->Press(Key::Escape);
    // A second with everything closed would bring up any lesson that is left over.
    game->Run(1.0);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    EXPECT_FALSE(Learner::IsTaught());

    // Only the beginnings are compared, so a tip can be reworded further on, but their order is
    // fixed.
    constexpr const char* Beginnings[] = {
        "已会的词",     "底部交互区",   "这里是任务卡", "右侧是技能按钮",   "左侧法宝条",   "再点「设为主武器」",
        "升级了",       "这是拼写挑战", "这是角色属性", "你可以在这里分配", "点「拾取」后", "这里的长条是容量条",
        "点容量条上的", "右侧按钮可以", "点「确认扩展", "看，可扩展容量条",
    };
    const std::vector<std::string>& read = learner->Read();
    // Stops at the shorter list so that neither is overrun. The comparison of the sizes below then
    // reports missing or additional tips.
    for (size_t i = 0; i < std::min(std::size(Beginnings), read.size()); ++i) {
        EXPECT_TRUE(read[i].starts_with(Beginnings[i])) << read[i];
    }
    EXPECT_EQ(read.size(), std::size(Beginnings));
}

// The question whether to buy has no button that says no as long as the lesson asks for it.
TEST_F(BattleLessonsTest, WhoEndsThemNeedNotBuyAnything) {
    ASSERT_NO_FATAL_FAILURE(Depart({"be"}));
    game->Run(0.2);
    learner->FollowTip();
    game->Tap("DepartBtn");
    Listen();
    game->Press(Key::I);
    const auto isAsked = [] { return GameDriver::FindElement(RelicCapacityReorder::ExpandConfirmRootName); };
    // Follows the tips in the backpack only as far as the question whether to expand, and gives up
    // after ten tries.
    for (int i = 0; i < 10 && !isAsked(); ++i) {
        game->Run(0.3);
        learner->FollowTip();
    }
    ASSERT_TRUE(isAsked());
    // Skipping asks for confirmation first. Escape must close that question alone and leave the
    // backpack beneath it open.
    game->Tap("SkipBtn");
    game->Run(0.1);
    game->Press(Key::Escape);
    EXPECT_FALSE(TutorialSkipChrome::IsAsking()) << "Escape means 取消";
    EXPECT_TRUE(Hud().IsOpen(BattleGameplayPause::Backpack)) << "closed behind the question";
    game->Tap("SkipBtn");
    game->Run(0.4);
    game->Tap("确认关闭");
    game->Run(0.1);
    // Ending the lessons also takes away the question whether to buy, which would otherwise hold
    // the player.
    EXPECT_FALSE(isAsked());
    EXPECT_TRUE(Hud().IsOpen(BattleGameplayPause::Backpack));
}

// Other keys are pressed in each repetition (--gtest_repeat), and with another --gtest_random_seed.
TEST_F(BattleLessonsTest, NobodyIsStuckWhateverTheyPress) {
    constexpr int Moves = 150;
    constexpr Key Keys[] = {Key::Escape, Key::I,         Key::C, Key::K, Key::Digit1, Key::V,
                            Key::Return, Key::Backspace, Key::M, Key::A, Key::Escape};
    constexpr const char* Buttons[] = {
        "BackpackBtn",       "BtnCharacter",      "QuitBattleBtn", "Tab_物品", "ExpandBtn", "RelicPickupEquipBtn",
        "RelicPickupBagBtn", "HudRelicChip_0_be", "关闭",          "SkipBtn",  "取消",      "继续战斗"};
    // Set from the flag once per process and raised before each use. With the flag at 7 the first
    // repetition plays with 8 and the next with 9, so a failure reported for 8 is replayed with
    // the flag at 7.
    static auto s_seed = static_cast<uint32_t>(GTEST_FLAG_GET(random_seed));
    SeededRandom random(++s_seed);
    SCOPED_TRACE(s_seed);
    ASSERT_NO_FATAL_FAILURE(Depart({"be", "to"}));
    game->Run(0.2);
    learner->FollowTip();
    game->Tap("DepartBtn");
    game->Run(0.5);

    Pilot pilot(*game);
    std::string done;
    for (int i = 0; i < Moves && !pilot.GetDiary().victory; ++i) {
        // Healing before each move keeps the hero alive, so that the test can't end in a defeat.
        // There may be no player health at the moment.
        if (auto* health = Hud().OfPlayer<PlayerHealth>()) health->HealLiving(10000.0f, true);
        // Of twenty numbers six follow the tip, five press a key, five tap a button and one taps
        // anywhere. Experience and relics come once in 60 moves each. Confirming the end of the
        // lessons comes once in 600, so most runs keep them.
        const int move = random.Next(20);
        if (move < 6) learner->FollowTip();
        else if (move < 11) game->Press(Keys[random.Next(std::size(Keys))]);
        else if (move < 16) game->Tap(Buttons[random.Next(std::size(Buttons))]);
        else if (move == 16)
            game->Tap(Vector2{static_cast<float>(random.Next(640)), static_cast<float>(random.Next(360))});
        else if (move == 17 && random.Next(3) == 0) GameManager::Instance().RunExp += 200;
        else if (move == 18 && random.Next(3) == 0) DropRelic(random.Next(2) == 0 ? "apple" : "bag");
        else if (move == 19 && random.Next(30) == 0) game->Tap("确认关闭");
        done += fmt::format(" {}", move);
        // Waits between 0 and 0.57 s, so that some presses come while the last one is still taking
        // effect.
        game->Run(0.03 * random.Next(20));
    }
    GameManager::Instance().RunExp = 0;
    // After all the presses a pilot has to get the battle going again: of 3 s more than 2 must be
    // really played, unless the battle is won.
    pilot.Play(3.0);
    EXPECT_TRUE(pilot.GetDiary().victory || pilot.GetDiary().played > 2.0) << pilot.Details() << done;
    EXPECT_LT(pilot.GetDiary().longestPause, 20.0) << pilot.Details() << done;
    // An error in the log fails the test even if the game went on.
    for (const Log::Entry& entry : Log::Entries()) EXPECT_NE(entry.level, Log::Level::Error) << entry.message;
}

}  // namespace
