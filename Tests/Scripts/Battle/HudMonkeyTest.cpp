// Somebody who opens, closes, drags and types everything at once, with several fingers and all keys, while levels, relics,
// the teacher and the run's end come as they please. However it ends, the fight goes on and nothing lies over it.
//
// Every repetition plays differently: --gtest_filter='HudMonkey*' --gtest_repeat=50 is a long series.
#include <gtest/gtest.h>

#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"

namespace {

// 300 moves with a rest after every 30 make ten rests.
constexpr int Book = 1, Moves = 300, MovesBetweenRests = 30;

class HudMonkeyTest : public SaveFolder {
protected:
    // The book is written before Start(), and the driver is made last. TearDown goes the other way
    // round: the driver ends before the save folder does.
    void SetUp() override {
        SaveFolder::SetUp();
        PutBook(Book, {"cat", "ox", "window", "strawberry"});
        Start();
        game.emplace();
        Scenes::Define("MainMenu", [this] { BeginBattle(); });  // whoever leaves is back at once
        BeginBattle();
    }
    // The game manager outlives the test, so what a battle left in it would reach the next one.
    void TearDown() override {
        GameManager::Instance().ResetRunState();
        GameManager::Instance().PendingOpenRunLoadout = false;
        game.reset();
        SaveFolder::TearDown();
    }

    // Runs once from SetUp and again whenever the main menu is entered, so a series may span
    // several battles. The hero's node stays in the scene after the local ArmedHero has gone; hud
    // and shop are replaced by those of the new battle.
    void BeginBattle() {
        ++battles;
        // The reset has to come before the book and the gold are set, or it would undo them.
        GameManager::Instance().ResetRunState();
        GameManager::Instance().CurrentVocabId = Book;
        GameManager::Instance().RunGold = 3000;
        ArmedHero hero;
        auto& inventory = hero.node.Add<PlayerInventory>();
        for (const ItemType type : {ItemType::SmallHpPotion, ItemType::HintScroll, ItemType::RevivalPotion}) {
            inventory.AddCount(type, 5);
        }
        hero.node.Add<SkillController>();
        hero.skills->FromEntries({{SkillId::Fireball, 1}, {SkillId::SummonTurret, 1}, {}, {}});
        hero.stats->AddBonus(&PlayerTotals::TotalSpellingChallengeChanceBonus, 0.2f);
        hero.Arm({"cat", "ox"});
        for (const char* word : {"window", "strawberry"}) hero.node.Get<RelicBag>()->PickUp(Relic(word));
        shop = SceneNode::Create("Teacher").Add<NpcShopBehaviour>();
        hud = SceneNode::Create("Director").Add<BattleHud>();
        // Giving up shows the settlement first and then answers true, which tells the HUD that the
        // run was still live and that it needn't leave by itself.
        hud->SetCommands({.SyncGameplayPause = [this] { hud->ApplyCombatPauseFromUi(false, false); },
                          .TryAbandonRunToSettlement = [this] { return EndRun(false), true; }});
        hud->RegisterPlayer(hero.node);
        hud->BindTask({.word = DataServiceLocator::Dict()->FindByEnglish(Book, "ox"),
                       .vocabId = Book,
                       .total = 1,
                       .timeRemaining = 100.0f});
    }
    static RunRelicItem Relic(const char* word) { return RunRelicItem::Create(-1, word, 3, false, Book); }
    void EndRun(bool victory) const {
        hud->ShowSettlement({.vocabId = Book, .victory = victory, .onContinueExplore = [] {}, .onCommitLeave = [] {}});
    }

    // What the run brings, whatever the player is doing; most of it only while the fight goes on.
    void LetSomethingHappen() {
        // Zero is the only result that may act during a pause, so a level-up can come on top of an
        // open window, though not over another upgrade panel or the settlement.
        const int what = random.Next(6);
        if (what == 0 && !hud->IsUpgradePanelVisible() && !hud->IsOpen(BattleGameplayPause::Settlement)) {
            hud->ShowUpgradePanel(2);
        }
        if (BattleGameplayPause::IsFrozen()) return;
        if (what == 1) BattleNotices::ShopOpened(*shop);
        // Dropped at the player's own place, the relic is within reach at once.
        if (what == 2) RelicPickup::Spawn(Relic("cat"), BattleUnits::Player()->Node().Position());
        if (what == 3) EndRun(random.Next(2) == 0);
        if (what == 4) BattleNotices::ShopLeft();
        if (what == 5) BattleNotices::HintScrollUsed();
    }

    // Three of the ten results are plain taps. A touch isn't lifted here, so fingers may stay down
    // across many moves until a lift with the same number or the next rest.
    void Move() {
        const int finger = random.Next(3);
        switch (random.Next(10)) {
            case 0: return game->Press(static_cast<Key>(random.Next(static_cast<int>(Key::Count))));
            // The keys that open windows get a tenth of all moves to themselves, as a key drawn
            // from the whole keyboard would rarely be one of them.
            case 1: return game->Press(Windows[random.Next(4)]);
            case 2: return game->Touch(Somewhere(), finger);
            case 3: return game->Lift(finger);
            case 4: return game->Drag(Somewhere(), Somewhere(), 0.1, finger);
            case 5: return LetSomethingHappen();
            case 6: return game->Run(0.2);
            default: return game->Tap(Somewhere(), finger);
        }
    }
    // Mostly what can be pressed: it is what players aim at.
    Vector2 Somewhere() {
        // One time in five, or when there is no button, any point of the 1280 by 720 screen will
        // do. Buttons aren't filtered, so the finger may aim at one that lies beneath a window.
        const std::vector<Button*> buttons = Scene::FindAll<Button>();
        if (buttons.empty() || random.Next(5) == 0) {
            return {static_cast<float>(random.Next(1280)), static_cast<float>(random.Next(720))};
        }
        return buttons[static_cast<size_t>(random.Next(static_cast<int>(buttons.size())))]
            ->Node()
            .Rect()
            ->ScreenRect()
            .Center();
    }

    // Lets go of everything and closes what is open, as a player can. What lies on the ground would open the next card.
    void Rest() {
        for (const RelicPickup* relic : Scene::FindAll<RelicPickup>()) relic->Node().Destroy();
        // The step lets the game deal with the released fingers and keys before the first tap to
        // close something.
        Input::ReleaseAll();
        game->Step();
        // Each round presses one thing: the first of the three buttons that can be tapped,
        // otherwise Escape. The time after it lets the panel close. Twenty rounds are the limit,
        // so a window that won't close fails the check below instead of hanging the test.
        for (int i = 0; i < 20 && BattleGameplayPause::IsFrozen(); ++i) {
            if (!game->Tap("放弃挑战") && !game->Tap("继续探索") && !game->Tap("重新开始")) game->Press(Key::Escape);
            game->Run(0.3);
        }
        // A failed ASSERT leaves only Rest, which is why the test asks for fatal failures after
        // calling it.
        ASSERT_EQ(BattleGameplayPause::CurrentMask(), 0u);
        ASSERT_EQ(Clock::Scale(), 1.0f);
        ASSERT_FALSE(Scene::FindNode("DragGhost"));
        for (const bool isOpen : {true, false}) {  // nothing unseen lies over the buttons
            if (isOpen) ASSERT_TRUE(game->Tap("BackpackBtn"));
            else ASSERT_TRUE(game->Tap("BackpackCloseBtn"));
            // The first pass opens the backpack and the second closes it. The mask proves that the
            // taps arrived, and the rest ends with nothing open.
            ASSERT_EQ(BattleGameplayPause::CurrentMask(), isOpen ? BattleGameplayPause::Backpack : 0u);
        }
    }

    static constexpr Key Windows[] = {Key::Escape, Key::I, Key::C, Key::K};
    // Counts the fixtures made in this process, so repetitions play the series 1, 2, 3 and so on.
    // A failure in series 7 comes again by repeating the test seven times.
    static inline uint32_t s_seed = 0;
    SeededRandom random{++s_seed};
    std::optional<GameDriver> game;
    Ref<BattleHud> hud;
    Ref<NpcShopBehaviour> shop;
    int battles = 0;
};

TEST_F(HudMonkeyTest, WhateverIsOpenedTheFightGoesOn) {
    SCOPED_TRACE(testing::Message() << "series " << s_seed);
    for (int i = 1; i <= Moves; ++i) {
        Move();
        if (i % MovesBetweenRests != 0) continue;
        Rest();
        ASSERT_FALSE(HasFatalFailure()) << "after move " << i << " in battle " << battles;
    }
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

}  // namespace
