// Chests and the altar: what opens to whoever can spell.
#include <gtest/gtest.h>

#include "Battle/Features/SpellingAltar.h"
#include "Battle/Features/TreasureChest.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameManager.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Canvas.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"

namespace {

// Far enough from the origin, where the chests and altars stand, that no button is offered.
constexpr Vector2 Away{20.0f, 0.0f};

// Each test gets a live run with three tasks, a camera, a canvas and a hero who waits out of
// reach. Tests then walk the hero up, tap the button by its label and type the answers.
class WordGatesTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(1, {"ox", "up", "go", "apple", "strawberries"});  // all letters of the short ones are missing
        Start();
        _game = std::make_unique<GameDriver>();
        Canvas::Create("BattleCanvas", 100);
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition({0.0f, 0.0f, -10.0f});
        eye.Add<Camera>();
        hero.emplace(Away);
        // Paid per word and rounded each time: 2.5 becomes 2, so three words bring 6 and not 7.
        TotalsOf(*hero->stats).ChallengeGoldBonus = 2.5f;

        GameManager& game = GameManager::Instance();
        game.CurrentVocabId = 1;
        // Positions in the book above, so the tasks are "ox", "up" and "go", in this order.
        game.RunTaskWordIds = {0, 1, 2};
        game.CurrentTaskIndex = 0;
        game.IsRunLive = true;
        game.RunGold = 0;
        SceneNode::Create("Director").Add<TempRelicDrops>();
    }
    // Undoes SetUp backwards: the hero goes while the game still exists, and the game goes before
    // the base class cleans up.
    void TearDown() override {
        hero.reset();
        _game = nullptr;
        SaveFolder::TearDown();
    }

    GameDriver& Game() { return *_game; }
    // Runs a moment after the move, since buttons react to the hero's place only when the game
    // updates.
    void GoTo(Vector2 place) {
        hero->node.SetPosition(place);
        Game().Run(0.1);
    }
    static bool IsOffered() { return GameDriver::FindElement("打开宝箱") || GameDriver::FindElement("打开祭坛"); }
    // Turns each letter into the key of that name, so 'g' presses Key::G; a character without such
    // a key can't be typed. The wait after Return lets the answer take effect before the caller
    // looks or types the next word.
    void Spell(const std::string& word) {
        for (const char letter : word) Game().Press(*EnumNames::ParseIgnoringCase<Key>(std::string(1, letter)));
        Game().Press(Key::Return);
        Game().Run(2.2);
    }
    // Passes long times in coarse steps of 0.1. The last one may overshoot the end a little.
    void Rest(float seconds) {
        for (float passed = 0.0f; passed < seconds; passed += 0.1f) Game().Step(0.1);
    }
    static bool IsAsked() { return SpellingChallengeOverlay::IsBlockingGameHotkeys(); }

    // Optional, because the hero can be made only after the game and must be gone before it.
    std::optional<ArmedHero> hero;

private:
    std::unique_ptr<GameDriver> _game;
};

TEST_F(WordGatesTest, AChestOpensToWhoeverSpellsTheTasksWord) {
    auto& chest = SceneNode::Create("Chest").Add<TreasureChest>();
    chest.Configure(ChestTier::Gold);
    Game().Step();
    EXPECT_FALSE(IsOffered());
    GoTo({0.5f, 0.0f});
    ASSERT_TRUE(Game().Tap("打开宝箱"));
    EXPECT_TRUE(IsAsked());
    EXPECT_FALSE(IsOffered());

    // Giving up costs nothing, and neither does a challenge that something else closes.
    Game().Tap("放弃挑战");
    Game().Step();
    EXPECT_TRUE(IsOffered());
    Game().Tap("打开宝箱");
    SpellingChallengeOverlay::DismissActive();
    Game().Run(0.1);
    ASSERT_TRUE(IsOffered());
    EXPECT_FALSE(chest.IsOpened());

    // One past the end of the three tasks. The chest has to fall back to entry 2, "go", instead of
    // reading beyond the list.
    GameManager::Instance().CurrentTaskIndex = 3;  // all are done: the last word stays
    Game().Tap("打开宝箱");
    Spell("go");
    EXPECT_TRUE(chest.IsOpened());
    EXPECT_FALSE(IsAsked());
    EXPECT_GE(GameManager::Instance().RunGold, 2);
    // The chest's own gold may still lie there or may have been collected during the wait in
    // Spell, so either counts.
    EXPECT_TRUE(Scene::FindNodeContaining("GoldPickup") || GameManager::Instance().RunGold > 2);
    // Walking off and back gives a button every chance to return. The search is for the component
    // itself, so even a hidden one would fail.
    GoTo(Away);
    GoTo({0.5f, 0.0f});
    EXPECT_FALSE(Scene::Find<WorldFollowInteractButton>()) << "there is nothing left to open";
}

TEST_F(WordGatesTest, NoButtonShowsToADeadPlayerOrInACeremony) {
    SceneNode::Create("Chest").Add<TreasureChest>().Configure(ChestTier::Simple);
    GoTo({0.5f, 0.0f});
    EXPECT_TRUE(IsOffered());
    BattleGameplayPause::Push(BattleGameplayPause::BossKillCinematic);
    Game().Step();
    EXPECT_FALSE(IsOffered());
    // Each Push needs its Pop: the pause isn't part of the fixture and would otherwise stay on.
    BattleGameplayPause::Pop(BattleGameplayPause::BossKillCinematic);
    Game().Step();
    EXPECT_TRUE(IsOffered());
    hero->health->TakeDamage(1e6f, DamageType::Physical, false);
    Game().Step();
    EXPECT_FALSE(IsOffered());
    hero->health->Heal(10.0f, false);  // as a revival does
    Game().Step();
    EXPECT_TRUE(IsOffered());
}

TEST_F(WordGatesTest, AChestOutsideOfARunOpensFreely) {
    // The run is still marked live, so it is the empty task list alone that lets the chest open
    // without a question.
    GameManager::Instance().RunTaskWordIds.clear();
    auto& chest = SceneNode::Create("Chest").Add<TreasureChest>();
    chest.Configure(ChestTier::Simple);
    GoTo({0.5f, 0.0f});
    Game().Tap("打开宝箱");
    EXPECT_TRUE(chest.IsOpened());
}

TEST_F(WordGatesTest, TheAltarAsksForEveryWordAndGivesThreeRelics) {
    const auto& altar = SceneNode::Create("Altar").Add<SpellingAltar>();
    GoTo({3.0f, 0.0f});
    ASSERT_TRUE(Game().Tap("打开祭坛"));
    for (const char* word : {"ox", "up", "go"}) {
        ASSERT_TRUE(IsAsked()) << word;
        EXPECT_TRUE(altar.IsLit());
        Spell(word);
    }
    EXPECT_FALSE(IsAsked());
    EXPECT_EQ(GameManager::Instance().RunGold, 6) << "2.5 for each, rounded each time";
    const auto relics = Scene::FindAll<RelicPickup>();
    ASSERT_EQ(relics.size(), 3u);
    // The altar stands at the origin, so a relic's distance from there is its distance from the
    // altar.
    for (const RelicPickup* relic : relics) EXPECT_NEAR(Vector2(relic->Node().Position()).Length(), 2.4f, 0.01f);

    // It rests for a minute, whoever waits there.
    EXPECT_FALSE(altar.IsLit());
    EXPECT_FALSE(IsOffered());
    // Spell has already used up to 2.2 seconds or so of the rest, hence the margin of 3: the altar
    // is still dark here, and the next 3 seconds take it past the end.
    Rest(SpellingAltar::CooldownSeconds - 3.0f);
    EXPECT_FALSE(altar.IsLit());
    Rest(3.0f);
    EXPECT_TRUE(altar.IsLit());
    EXPECT_TRUE(IsOffered());
}

TEST_F(WordGatesTest, TheAltarGivesNothingForHalfTheWords) {
    const auto& altar = SceneNode::Create("Altar").Add<SpellingAltar>();
    // Every ending starts alike, with one of three words spelled, and must leave neither gold nor
    // relics. A failed ASSERT leaves only this lambda, so the other endings still run.
    const auto endsWith = [&](const auto& end) {
        GoTo({3.0f, 0.0f});
        ASSERT_TRUE(Game().Tap("打开祭坛"));
        Spell("ox");
        ASSERT_TRUE(IsAsked());
        end();
        Game().Run(0.1);
        EXPECT_FALSE(altar.IsLit());
        EXPECT_FALSE(Scene::Find<RelicPickup>());
        EXPECT_EQ(GameManager::Instance().RunGold, 0);
        // Waits past the whole rest, which also makes the altar ready for the next ending.
        Rest(SpellingAltar::CooldownSeconds + 1.0f);
        EXPECT_TRUE(altar.IsLit()) << "and isn't dead for good";
    };
    endsWith([this] { Game().Tap("放弃挑战"); });
    endsWith([] { SpellingChallengeOverlay::DismissActive(); });
    // Here another challenge takes the altar's place on the screen. It comes last because nothing
    // in this test closes it again.
    endsWith([] {
        SpellingChallengeOverlay::Show(Scene::FindNode("BattleCanvas"), DataServiceLocator::Dict()->GetWord(1, 2), 1,
                                       {});
    });
}

}  // namespace
