// A run as its director leads it, with the whole game behind it.
#include <gtest/gtest.h>

#include <fmt/format.h>

#include <optional>

#include "Battle/Boss/BossHintArrow.h"
#include "Battle/Boss/BossZoneIntroVfx.h"
#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Flow/BattleController.h"
#include "Battle/Flow/BossKills.h"
#include "Battle/Flow/RunEnding.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Spelling/TaskChallenge.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattleNotices.h"
#include "Boot/GameBootstrap.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Core/RelicUpgradeEconomy.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Log.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/Pointer.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"

namespace {

// SetUp brings each test into a running battle with its first boss in place. The tests then change
// health, experience and tasks directly, to reach in seconds what would take a player minutes, and
// watch the run's events and the saved data.
class WholeRunTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        _game.emplace(GameDriver::Options{.width = 640, .height = 360, .onStart = Game::Options().onStart});
        // The data service has to exist before the next line writes to it, and the menu has to be
        // there before the battle is loaded over it.
        ASSERT_TRUE(
            _game->RunUntil([] { return DataServiceLocator::Data() && Scenes::ActiveName() == "MainMenu"; }, 30));
        // Set before the departure, which has to use it up; a later test expects zero.
        DataServiceLocator::Data()->GetOrCreatePlayerData().Unfinished.Diamonds = 40;  // paid for a skill slot
        Depart();
    }
    void TearDown() override {
        _game.reset();
        SaveFolder::TearDown();
    }

    void Depart() {
        // The menus are skipped, so the vocabulary that they would choose is set by hand.
        GameManager::Instance().CurrentVocabId = 1;
        Scenes::Load("Battle");
        ASSERT_TRUE(_game->RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60));
        _game->Tap("DepartBtn");
        // The boss is awaited before the player's health is looked up, so that the battle is
        // already set up.
        ASSERT_TRUE(_game->RunUntil([] { return Scene::Find<WordBossBehaviour>(); }));
        _health = Scene::Find<PlayerHealth>();
        ASSERT_TRUE(_health);
    }

    // Beats the present task's boss, wherever it stands; answers its word.
    int BeatBoss() {
        // The hero must outlive the wait for whatever follows the boss. After MakeItCount this
        // lowers the maximum from 1e9 to 1e7, which is why the tests that kill the hero strike
        // with 1e12.
        _health->SetMaxHp(1e7f);
        _health->Heal(1e7f, true);
        auto* boss = Scene::Find<WordBossBehaviour>();
        // Read first, because the boss may be gone once it is beaten.
        const int word = boss->Entry().WordId;
        while (!boss->IsDead()) boss->TakeDamage(1e7f, DamageType::Spell, false);
        return word;
    }
    static bool IsMastered(int wordId) {
        const auto mastered = DataServiceLocator::Data()->QueryVocabProgress(1, VocabProgressStatus::Mastered);
        return std::ranges::find(mastered, wordId, &VocabProgressRecord::WordId) != mastered.end();
    }
    // A short run, or one without any find, pays nothing.
    void MakeItCount() {
        _health->SetMaxHp(1e9f);
        _health->Heal(1e9f, true);
        // These are 50 seconds of the game in large steps. The health above keeps the hero alive
        // meanwhile, and the diamond below is the find.
        for (int i = 0; i < 200; ++i) _game->Step(0.25);
        GameManager::Instance().RunDiamonds += 1;
    }
    // As after a kill: nothing more is saved.
    IDataService& StartAgain() {
        // The service is taken away before the game ends, so that nothing in the shutdown can
        // reach it. The result belongs to the new game: a reference from before a restart must not
        // be used after it, and the hero's health is found again only by Depart.
        DataServiceLocator::Set(nullptr, nullptr);
        _game.reset();
        _game.emplace(GameDriver::Options{.width = 640, .height = 360, .onStart = Game::Options().onStart});
        EXPECT_TRUE(_game->RunUntil([] { return Scenes::ActiveName() == "MainMenu"; }, 30));
        return *DataServiceLocator::Data();
    }
    static int Task() { return GameManager::Instance().CurrentTaskIndex; }

    // Lets the run go on, as a player who takes the first skill that a level offers and gives up every challenge.
    bool PlayUntil(const std::function<bool()>& done, double longest = 120) {
        return _game->RunUntil(
            [&] {
                // A challenge is given up first, and the condition then waits for the next pass.
                // Taking a card doesn't delay it.
                if (_game->Tap("放弃挑战")) return false;
                const SceneNode* card = Scene::FindNodeContaining("SkillOfferCard_");
                if (card) _game->Tap(card->Name());
                return done();
            },
            longest);
    }

    std::optional<GameDriver> _game;
    Ref<PlayerHealth> _health;
};

TEST_F(WholeRunTest, BeatenWordsAreMasteredAndTheLastOneWins) {
    std::vector<int> words;
    // Empty means that no end was reported, which differs from a lost run.
    std::optional<bool> victory;
    const auto subscription = GameEvents::OnRunEnded.Add([&](bool won) { victory = won; });
    const auto relicsOf = [](int word) {
        return std::ranges::count(Scene::Find<RelicBag>()->Relics(), word, &RunRelicItem::WordId);
    };
    MakeItCount();
    for (int task = 0; task < 3; ++task) {
        ASSERT_EQ(Task(), task);
        _game->Run(0.5);  // packs come one after the other
        EXPECT_GT(BattleEnemyRegistry::ActiveCount(), 100);
        words.push_back(BeatBoss());
        // The relics of the first two bosses are not in the bag right after the kill; the third's
        // is, since the run may end before it could be picked up.
        EXPECT_EQ(relicsOf(words.back()), task == 2) << "the last one is the player's, whenever the run ends";
        // After the third boss the index is 3, one past the last task.
        ASSERT_TRUE(PlayUntil([task] { return Task() == task + 1; }));
    }
    EXPECT_EQ(victory, true);

    IDataService& data = *DataServiceLocator::Data();
    EXPECT_EQ(words.size(), 3u);
    EXPECT_TRUE(std::ranges::all_of(words, IsMastered));
    EXPECT_EQ(relicsOf(words.back()), 1);
    EXPECT_GT(GameManager::Instance().PlayerLevel, 3);
    // One diamond comes from MakeItCount, the others from loot.
    EXPECT_GT(GameManager::Instance().RunDiamonds, 3);  // the last boss's loot as well

    // The winner looks around a little more, and goes home with everything.
    _game->Run(0.2);
    EXPECT_EQ(
        GameDriver::FindElement("SettlementScroll")->FindDescendant("Content")->ChildrenByPrefix("WordRow").size(), 3u);
    EXPECT_TRUE(_game->Tap("下次再说"));  // twelve words are a reason to ask for a review
    EXPECT_TRUE(_game->Tap("继续探索"));
    _game->Run(1.0);
    EXPECT_FALSE(BattleGameplayPause::IsFrozen());
    // Cleared, so that the next value can come only from the second end.
    victory.reset();
    EXPECT_TRUE(_game->Tap("退出本局"));
    EXPECT_TRUE(_game->Tap("结束本局"));
    EXPECT_EQ(victory, false);
    // The handler writes to a local variable and has to go before that does. The other tests
    // remove theirs for the same reason.
    GameEvents::OnRunEnded.Remove(subscription);
    EXPECT_TRUE(_game->Tap("返回主菜单"));
    EXPECT_TRUE(_game->RunUntil([] { return Scenes::ActiveName() == "MainMenu"; }));
    // The run was won and then left, which are two endings but one run in the records.
    EXPECT_EQ(data.GetOrCreatePlayerData().TotalRuns, 1);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

TEST_F(WholeRunTest, AKilledGamePaysForTheRunOnceAtTheNextStart) {
    EXPECT_EQ(DataServiceLocator::Data()->GetOrCreatePlayerData().Unfinished.Diamonds, 0) << "the slot is in use";
    const int stock = DataServiceLocator::Data()->GetMetaInventoryCount("SmallHpPotion");
    // The three potions are carried without being taken from the stock. One is drunk, so the next
    // start has to return two on top of the stock.
    GameManager::Instance().MetaCarriedFromWarehouse = std::map<ItemType, int>{{ItemType::SmallHpPotion, 3}};
    auto* inventory = Scene::Find<PlayerInventory>();
    inventory->AddCount(ItemType::SmallHpPotion, 3);
    EXPECT_TRUE(inventory->Use(ItemType::SmallHpPotion));

    // In the middle of the settlement.
    MakeItCount();
    ASSERT_TRUE(Scene::Find<RelicEquipment>()->TryEquipDirect(RunRelicItem::Create(-1, "cat", 1, false, 1)));
    const int beaten = BeatBoss();  // whose ceremony will never end
    // The run is abandoned while the boss's ceremony is still going on, and the game is then
    // killed with the settlement open.
    ASSERT_TRUE(Scene::Find<RunEnding>()->TryAbandonRunToSettlement());
    // The first start pays for the run. The second must find nothing left to pay, so all numbers
    // stay the same.
    for (int start = 0; start < 2; ++start) {
        IDataService& data = StartAgain();
        EXPECT_EQ(data.GetMetaInventoryCount("SmallHpPotion"), stock + 2);
        EXPECT_EQ(data.GetRelicFragmentCount("cat"), 1);
        EXPECT_EQ(data.GetOrCreatePlayerData().TotalRuns, 1);
        EXPECT_TRUE(IsMastered(beaten));
    }
}

// By its window, by a swipe, or by a kill.
TEST_F(WholeRunTest, ClosingTheGameCountsAsLeavingTheRun) {
    MakeItCount();
    ASSERT_TRUE(Scene::Find<RelicEquipment>()->TryEquipDirect(RunRelicItem::Create(-1, "cat", 1, false, 1)));
    ASSERT_TRUE(_game->RunUntil(
        [this] {
            // A single blow may not land, so the strike is repeated until the hero is dead.
            _health->TakeDamage(1e12f, DamageType::Physical, false);
            return _health->IsDead();
        },
        30));
    // A game that is killed at this moment is paid for like a run that was left.
    IDataService* data = &StartAgain();  // before the hero lay on the ground
    EXPECT_EQ(data->GetRelicFragmentCount("cat"), 1);
    EXPECT_EQ(data->GetOrCreatePlayerData().TotalRuns, 1);

    // Too short a run counts for nothing, and takes its diamonds back.
    const int diamonds = data->GetOrCreatePlayerData().Diamond;
    // A killed game gets no notice of its end, while a closed one is told first and can still
    // save. The outcome has to be the same.
    for (const bool isKilled : {true, false}) {
        Depart();
        CurrencyPickup::PayDiamonds(7);
        // Picked up diamonds reach the account at once, which is why a run that doesn't count has
        // to take them back.
        EXPECT_EQ(DataServiceLocator::Data()->GetOrCreatePlayerData().Diamond, diamonds + 7);
        if (!isKilled) World::RaiseQuit();
        data = &StartAgain();
        EXPECT_EQ(data->GetOrCreatePlayerData().Diamond, diamonds) << isKilled;
        EXPECT_EQ(data->GetOrCreatePlayerData().TotalRuns, 1);
    }
}

// A beaten boss's relic belongs to the player, who may leave before it drops.
TEST_F(WholeRunTest, TheRelicOfABossIsPaidToAPlayerWhoLeavesBeforeItDrops) {
    const std::function<void()> ways[] = {
        [] {},  // the game is killed
        [this] { EXPECT_TRUE(_game->Tap("退出本局") && _game->Tap("结束本局")); },
        [this] {
            while (!_health->IsDead()) _health->TakeDamage(1e12f, DamageType::Physical, false);
            EXPECT_TRUE(_game->RunUntil([] { return GameDriver::FindElement("SettlementPanel"); }, 30));
        }};
    for (const auto& leave : ways) {
        // The index of the way names it in a failure: 0 is the kill, 1 the exit, 2 the death.
        SCOPED_TRACE(&leave - ways);
        // Needed in each round, because Depart begins a new run that is too short to pay.
        MakeItCount();
        const std::string word = Scene::Find<WordBossBehaviour>()->Entry().English;
        const int before = DataServiceLocator::Data()->GetRelicFragmentCount(word);
        // The boss is beaten inside this line, and its word leads to the quality that was set for
        // its relic.
        const int tier = GameManager::Instance().RelicQualityByWordId.at(BeatBoss());
        // Short enough that the relic has not dropped when the player leaves.
        _game->Run(0.3);
        leave();
        // The number is compared with the one before the round, since the same word may have been
        // paid already.
        EXPECT_EQ(StartAgain().GetRelicFragmentCount(word), before + RelicUpgradeEconomy::FragmentsFromRunRelic(tier));
        Depart();
    }
}

TEST_F(WholeRunTest, LeavingDuringTheLastBossCeremonyIsAVictory) {
    // A list keeps each report in order, so a defeat that followed the victory or a victory told
    // twice would show.
    std::vector<bool> ends;
    const auto subscription = GameEvents::OnRunEnded.Add([&](bool victory) { ends.push_back(victory); });
    // With one task left the first boss is also the last. This has to happen before it is beaten.
    GameManager::Instance().RunTaskWordIds.resize(1);
    MakeItCount();
    BeatBoss();
    _game->Run(0.3);
    EXPECT_TRUE(_game->Tap("退出本局"));
    EXPECT_TRUE(_game->Tap("结束本局"));
    _game->Run(0.3);
    EXPECT_TRUE(_game->Tap("继续探索"));
    const auto* kills = Scene::Find<BossKills>();
    // Leaving and coming back must not have ended the ceremony, or the wait below would prove
    // nothing.
    ASSERT_TRUE(kills->IsCeremonyRunning());
    ASSERT_TRUE(PlayUntil([kills] { return !kills->IsCeremonyRunning(); }));
    GameEvents::OnRunEnded.Remove(subscription);
    EXPECT_EQ(ends, std::vector<bool>{true});
    EXPECT_FALSE(Scene::Find<WordBossBehaviour>());
}

TEST_F(WholeRunTest, ALevelLeftDuringItsCelebrationIsChosenWhenTheRunGoesOn) {
    GameManager& run = GameManager::Instance();
    run.RunTaskWordIds.resize(1);
    MakeItCount();
    BeatBoss();
    // Exactly what the first level needs, so the hero rises to level 2 and no further.
    run.RunExp = LevelProgression::GetExpNeededForLevel(1);
    ASSERT_TRUE(_game->RunUntil([&] { return run.PlayerLevel == 2; }));
    EXPECT_TRUE(_game->Tap("退出本局"));
    EXPECT_TRUE(_game->Tap("结束本局"));
    // Long enough for the celebration to end. Its choice of skills must not open over the
    // settlement, and must not be lost either: it comes once the player goes on.
    _game->Run(3.0);
    EXPECT_FALSE(BattleHud::Instance()->IsUpgradePanelVisible());
    EXPECT_TRUE(_game->Tap("继续探索"));
    _game->Run(0.5);
    EXPECT_TRUE(BattleHud::Instance()->IsUpgradePanelVisible());
}

TEST_F(WholeRunTest, AForcedExitPaysTheRunAndAsksForNoReview) {
    MakeItCount();
    IDataService& data = *DataServiceLocator::Data();
    // Twelve mastered words would give a reason to ask for a review, so the flag below stays unset
    // because of the way the run ended.
    for (int i = 0; i < 12; ++i) {
        const int word = DataServiceLocator::Dict()->GetVocabEntries(1)[static_cast<size_t>(i)].WordId;
        data.UpsertVocabProgress(word, 1, VocabProgressStatus::Mastered);
    }
    ASSERT_TRUE(Scene::Find<RelicEquipment>()->TryEquipDirect(RunRelicItem::Create(-1, "cat", 1, false, 1)));
    // The flow is left at once, without a settlement that the player could confirm; the relic
    // still has to be paid.
    Scene::Find<GameBootstrap>()->LeaveMainFlow();
    _game->Run(0.2);
    EXPECT_EQ(data.GetRelicFragmentCount("cat"), 1);
    EXPECT_EQ(data.GetOrCreatePlayerData().TotalRuns, 1);
    EXPECT_FALSE(data.GetOrCreatePlayerData().ReviewPrompt12Shown);
}

TEST_F(WholeRunTest, RelicsFoundAfterTheVictorySurviveAKill) {
    MakeItCount();
    // The run is settled here, before the relic is found, so that payment can't include it. What
    // is picked up later has to be kept on its own.
    Scene::Find<RunEnding>()->EndRun(true);
    _game->Run(0.2);
    EXPECT_TRUE(_game->Tap("继续探索"));
    Scene::Find<RelicBag>()->PickUp(RunRelicItem::Create(-1, "cat", 1, false, 1));
    EXPECT_EQ(StartAgain().GetRelicFragmentCount("cat"), 1);
}

TEST_F(WholeRunTest, ALevelWaitsUntilThePlayerCanSeeIt) {
    bool isLesson = true;
    // While the handler answers that a lesson is busy, a level has to wait.
    const auto lesson = BattleNotices::GuideBusyAsked.Add([&isLesson](bool& isBusy) { isBusy = isLesson; });
    GameManager::Instance().RunExp = 50;
    _game->Run(2.0);
    EXPECT_EQ(GameManager::Instance().PlayerLevel, 1);
    // Each obstacle appears before the one before it goes: the backpack opens during the lesson,
    // and the challenge covers the backpack before that closes. A gap between them would let the
    // level through.
    _game->Press(Key::I);  // the backpack
    isLesson = false;
    _game->Run(1.0);
    EXPECT_EQ(GameManager::Instance().PlayerLevel, 1);
    SpellingChallengeOverlay::Show(TaskChallenge::Canvas(), TaskChallenge::CurrentWord(), 1, {});
    BattleHud::Instance()->Close(BattleGameplayPause::Backpack);
    _game->Run(1.0);
    EXPECT_EQ(GameManager::Instance().PlayerLevel, 1);
    _game->Tap("放弃挑战");
    _game->Run(0.1);
    // The experience was kept all the while, and the level comes as soon as nothing is in its way.
    EXPECT_EQ(GameManager::Instance().PlayerLevel, 2);
    BattleNotices::GuideBusyAsked.Remove(lesson);
}

TEST_F(WholeRunTest, ADeadHeroLosesTheRunOnce) {
    int ends = 0;
    // A loss adds 1 and a victory 100, so a total of 1 means exactly one loss and nothing else.
    const auto subscription = GameEvents::OnRunEnded.Add([&](bool victory) { ends += victory ? 100 : 1; });
    _game->Run(1.0);
    BeatBoss();
    while (!_health->IsDead()) _health->TakeDamage(1e12f, DamageType::Physical, false);
    ASSERT_TRUE(_game->RunUntil([&] { return ends > 0; }, 20));
    // Gives a second report the time to come.
    _game->Run(2.0);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Task(), 1);  // the boss who fell with the hero counts
    GameEvents::OnRunEnded.Remove(subscription);
}

TEST_F(WholeRunTest, AVictorWhoIsBeingRevivedMayGoOn) {
    MakeItCount();
    // Tells whether the run really continues: the pause of the settlement is gone shortly after
    // the player chose to go on.
    const auto goesOnAfterFalling = [this] {
        // The hero may evade a blow, or still be under a potion's protection.
        EXPECT_TRUE(_game->RunUntil(
            [this] {
                _health->TakeDamage(1e12f, DamageType::Physical, false);
                return _health->IsDead();
            },
            30));
        // The victory comes while the hero lies on the ground.
        Scene::Find<RunEnding>()->EndRun(true);
        _game->Run(0.2);
        EXPECT_TRUE(_game->Tap("继续探索"));
        _game->Run(0.2);
        return !BattleGameplayPause::HasReason(BattleGameplayPause::Settlement);
    };
    Scene::Find<PlayerInventory>()->Add(ItemType::RevivalPotion);
    ASSERT_TRUE(goesOnAfterFalling());
    // The hero has to stand again before falling a second time. The potion is used up by then, so
    // going on leads back to the settlement.
    ASSERT_TRUE(_game->RunUntil([this] { return !_health->IsDead(); }));
    EXPECT_FALSE(goesOnAfterFalling());
}

TEST_F(WholeRunTest, ABossIsNotAnnouncedToADeadPlayer) {
    const auto isAnnounced = [] { return Scene::Find<BossZoneIntroVfx>() != nullptr; };
    // The potion makes this death a passing one, which gives the test a moment with a dead hero
    // and one with a living hero.
    Scene::Find<PlayerInventory>()->Add(ItemType::RevivalPotion);
    _game->Run(1.5);
    while (!_health->IsDead()) _health->TakeDamage(1e12f, DamageType::Physical, false);
    // Two units from the body, near enough for the announcement to come as soon as it is allowed.
    Scene::Find<WordBossBehaviour>()->Get<PhysicsBody>()->Teleport(Vector2(_health->Node().Position()) +
                                                                   Vector2{2.0f, 0.0f});
    // Either event ends the wait, and the next line tells which came first: it has to be the
    // revival.
    ASSERT_TRUE(_game->RunUntil([&] { return isAnnounced() || !_health->IsDead(); }));
    EXPECT_FALSE(_health->IsDead());
    EXPECT_TRUE(_game->RunUntil(isAnnounced, 1.0));
}

TEST_F(WholeRunTest, ABossEscapesWhenTheTimeIsUp) {
    int failed = 0;
    const auto subscription = GameEvents::OnTaskFailed.Add([&](int) { ++failed; });
    _health->SetMaxHp(1e9f);
    _health->Heal(1e9f, true);
    // The reference becomes empty when the boss is destroyed, which is how its escape is seen
    // below.
    const Ref<WordBossBehaviour> first = Scene::Find<WordBossBehaviour>();
    // A trail to this boss is laid by hand, so that its removal can be checked after the escape.
    BossHintArrow::Init(1000.0f, {}, {}, first->Place());
    // At most 230 seconds in steps of 0.05, and no longer than until the first failure.
    for (int i = 0; i < 230 * 20 && failed == 0; ++i) _game->Step(0.05);
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(Task(), 1);
    _game->Run(0.1);
    EXPECT_FALSE(first);
    EXPECT_TRUE(Scene::Find<WordBossBehaviour>());
    EXPECT_FALSE(Scene::Find<BossPathGuideLifetime>()) << "a trail to nobody";

    // The countdown stands still while the hero is dead.
    while (!_health->IsDead()) _health->TakeDamage(1e12f, DamageType::Physical, false);
    // One step lets the clock show its last value. The wait after it is longer than a second, so a
    // running countdown would change the text.
    _game->Step();
    const std::string left = GameDriver::TextOf("Time");
    _game->Run(1.1);
    EXPECT_EQ(GameDriver::TextOf("Time"), left);
    GameEvents::OnTaskFailed.Remove(subscription);
}

TEST_F(WholeRunTest, TheSettlementTellsTheLastWordWhenItEscaped) {
    GameManager& run = GameManager::Instance();
    run.RunTaskWordIds.resize(1);
    // The only word counts as mastered before the departure, so the settlement has a row to show
    // although the boss escapes.
    run.RunVerifiedWordIds = run.RunTaskWordIds;
    run.RunDiamonds = 1;  // a run that brought nothing has no lists
    // Read while the boss is still there.
    const std::string english = Scene::Find<WordBossBehaviour>()->Entry().English;
    LetterMonsterSpawner::Instance()->ClearAllSpawnedMonsters();
    _health->SetMaxHp(1e9f);
    _health->Heal(1e9f, true);
    // Long enough for the whole time limit of the task to run out.
    ASSERT_TRUE(_game->RunUntil([] { return GameDriver::FindElement("SettlementPanel"); }, 260));
    _game->Run(0.2);
    EXPECT_NE(GameDriver::TextOf("LastWord", "Text").find("「" + english + "」"), std::string::npos);
    EXPECT_TRUE(GameDriver::FindElement("WordRow")) << "what was mastered before the departure";
}

TEST_F(WholeRunTest, TheSkillChoiceAfterABossWaitsForThePlayer) {
    MakeItCount();
    BeatBoss();
    const auto isOffered = [] { return Scene::FindNodeContaining("SkillOfferCard_") != nullptr; };
    ASSERT_TRUE(_game->RunUntil(isOffered, 20));
    const int level = GameManager::Instance().PlayerLevel;
    // The player does nothing for 150 seconds. The offer must not vanish, nor be taken and
    // followed by one for the next level.
    for (int i = 0; i < 600; ++i) _game->Step(0.25);
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(GameManager::Instance().PlayerLevel, level) << "this is the choice of another level";
}

TEST_F(WholeRunTest, AllLevelsOfABossComeBeforeTheNextTask) {
    GameManager& run = GameManager::Instance();
    BeatBoss();
    // Enough for two levels at once, which have to be celebrated and chosen one after the other.
    run.RunExp = LevelProgression::GetExpNeededForLevel(1) + LevelProgression::GetExpNeededForLevel(2);
    ASSERT_TRUE(_game->RunUntil([&] { return run.PlayerLevel == 2; }));
    _game->Press(Key::C);  // the character panel, which the choice of a skill will cover
    ASSERT_TRUE(_game->RunUntil([] { return BattleHud::Instance()->IsUpgradePanelVisible(); }));
    // Cards are taken until none covers the character panel any more, so the panel comes back to
    // the front when the choices are done.
    ASSERT_TRUE(PlayUntil([] { return BattleHud::Instance()->FrontWindow() == BattleGameplayPause::CharacterPanel; }));
    _game->Run(1.0);
    // The open panel holds the next task back; closing it lets the run go on.
    EXPECT_EQ(Task(), 0);
    _game->Press(Key::C);
    ASSERT_TRUE(PlayUntil([] { return Task() == 1; }));
    EXPECT_EQ(run.PlayerLevel, 3);
}

TEST_F(WholeRunTest, DevelopersTypeCommandsIntoALine) {
    const auto* inventory = Scene::Find<PlayerInventory>();
    auto* hero = Scene::Find<PlayerController>();
    const BattleMap& map = *BattleMapCache::Current();
    const GameManager& game = GameManager::Instance();
    const auto orderAndRead = [&](const std::string& line, const std::string& answer) {
        // The main Return opens the line and the one on the keypad sends it, so both keys are
        // covered.
        _game->Press(Key::Return);
        _game->Type(line);
        _game->Press(Key::KeypadEnter);
        EXPECT_TRUE(GameDriver::FindElement(answer)) << line;
    };

    // The keys go on steering the hero, and Escape drops what was typed.
    const float left = hero->Node().Position().x;
    _game->Press(Key::Return);
    _game->Type("diamond 3");
    _game->Hold(Key::D);
    _game->Run(0.3);
    _game->Release(Key::D);
    EXPECT_GT(hero->Node().Position().x, left);
    _game->Press(Key::Escape);
    _game->Press(Key::Escape);  // it asks whether to leave the run, too
    // If the text had been kept, opening the line again and sending it would pay three diamonds.
    for (int i = 0; i < 2; ++i) _game->Press(Key::Return);
    EXPECT_EQ(game.RunDiamonds, 0);

    // Neither the Return that ends a spelled word opens it, nor one that a selected element gets.
    const auto typeInVain = [&] {
        // If the first Return opened the line, the command would be sent by the next one, and the
        // diamonds would show it.
        _game->Press(Key::Return);
        _game->Type("diamond 3");
        for (int i = 0; i < 2; ++i) _game->Press(Key::Return);
        EXPECT_EQ(game.RunDiamonds, 0);
    };
    SpellingChallengeOverlay::Show(TaskChallenge::Canvas(), TaskChallenge::CurrentWord(), 1, {});
    _game->Run(0.1);
    // The challenge closes just before the Return, as when a player confirms the last letter with
    // it.
    SpellingChallengeOverlay::DismissActive();
    typeInVain();
    Pointers::Select(GameDriver::FindElement("TaskPanel"));
    typeInVain();
    // Without this the following orders could not open the line.
    Pointers::Select(nullptr);

    // Blanks around a command and capital letters don't matter.
    orderAndRead("  ITEM ", "已添加全部物品各20个");
    EXPECT_EQ(inventory->GetCount(ItemType::ExpScroll), 20);
    orderAndRead("item9", "无效的秘籍");
    orderAndRead("diamond 50", "+50钻石");
    orderAndRead("diamond + 7", "+7钻石");
    orderAndRead("diamond -1", "用法: diamond 数量");
    // 50 and 7 were added; the negative amount was refused with a hint and changed nothing.
    EXPECT_EQ(game.RunDiamonds, 57);
    const auto mastered = [] {
        return DataServiceLocator::Data()->QueryVocabProgress(1, VocabProgressStatus::Mastered).size();
    };
    // Counted before the order, because the answer also tells how many words are new.
    const size_t words = DataServiceLocator::Dict()->GetVocabEntries(1).size(), before = mastered();
    orderAndRead("unlock 1 100",
                 fmt::format("{}掌握→{}/{}（100%）+{}", VocabRegistry::GetMeta(1)->Name, words, words, words - before));
    EXPECT_EQ(mastered(), words);

    // Flying that ends over rock puts the player on the nearest floor.
    orderAndRead("fly", "飞行已开启：无视地形，移速+200%");
    // One unit inside the upper left corner of the map, which the next line confirms to be rock.
    hero->Node().SetPosition({-map.MapWidth() / 2 + 1, map.MapHeight() / 2 - 1, 0});
    ASSERT_FALSE(map.IsWalkableForMovement(hero->Node().Position()));
    orderAndRead("fly", "飞行已关闭");
    EXPECT_TRUE(map.IsWalkableForMovement(hero->Node().Position()));

    orderAndRead("stop", "已停止刷怪并清除怪物（再输入 stop 可恢复刷新）");
    EXPECT_EQ(Scene::Find<LetterMonsterSpawner>()->ActiveCount(), 0);
    // The order removes the boss along with the monsters.
    EXPECT_FALSE(Scene::Find<WordBossBehaviour>());
}

}  // namespace
