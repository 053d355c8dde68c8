/*
 * Checks loot from the drop to the purse: how long it lies, in what order it flies, when it
 * counts, and how much monsters, chests and crystals give. Pickups lie in the scene until the
 * vacuum scheduler sends them off. CollectAll takes in at once whatever is still lying or flying.
 * A listener of the flight notice may take over a flight and then report the arrival itself. Run
 * totals are read from the game manager and diamonds from the saved player data as well, both of
 * which start afresh with each test.
 */
#include <gmock/gmock.h>

#include "Battle/Features/CrystalNode.h"
#include "Battle/Loot/ChestLootScatterMotion.h"
#include "Battle/Loot/ChestLootTable.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/ItemPickup.h"
#include "Battle/Loot/LootVacuumScheduler.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TotalsOf.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class LootTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        Start();
        Random::Seed(7);
    }

    static int SavedDiamonds() { return DataServiceLocator::Data()->GetOrCreatePlayerData().Diamond; }
    static void Run(double seconds) {
        // The millisecond keeps rounding in the summed frame times from adding one frame too many.
        for (const double end = Clock::Now() + seconds - 0.001; Clock::Now() < end;) SceneFrame();
    }
    // Game time from now until so much gold has arrived.
    static double SecondsUntilGold(int gold) {
        // Gives up after 30 s, so that missing gold fails the comparison instead of hanging the
        // test.
        const double start = Clock::Now();
        while (Game().RunGold < gold && Clock::Now() < start + 30.0) SceneFrame();
        return Clock::Now() - start;
    }
    static GameManager& Game() { return GameManager::Instance(); }
};

// --- Lying and flying ---

TEST_F(LootTest, LiesForAWhileThenFliesPieceByPiece) {
    for (int i = 0; i < 3; ++i) CurrencyPickup::SpawnGold(10, {});
    // An amount of zero must not leave a pickup behind, or the search at the end would find it.
    CurrencyPickup::SpawnGold(0, {});
    EXPECT_NEAR(SecondsUntilGold(10), 1.0, 0.05);
    // Counted from the arrival of the first piece: the other two follow 0.1 s apart.
    EXPECT_NEAR(SecondsUntilGold(30), 0.2, 0.05);
    EXPECT_FALSE(Scene::Find<CurrencyPickup>());
}

TEST_F(LootTest, LiesLongerWithOtherKindsAndFliesInTheOrderOfDropping) {
    std::vector<std::string> arrived;
    // Only looks on: as it doesn't take the flight, the pickup goes its usual way. Gold has no
    // label, so it appears as a bare number.
    const auto watch = [&arrived](const LootFlight& flight) {
        arrived.push_back(flight.itemLabel + std::to_string(flight.amount));
    };
    const Subscription watching = BattleNotices::LootFlies.Add(watch);
    ItemPickup::Spawn(ItemType::SmallHpPotion, {});
    Run(0.15);
    CurrencyPickup::SpawnGold(1, {});  // joins the potion
    Run(0.3);
    CurrencyPickup::SpawnGold(2, {}, Vector2{3.0f, 0.0f});  // too late to join them
    // Now 1.4 s have passed since the potion fell but only 1.25 s since the gold joined it. The
    // wait therefore starts again with the last piece that joins.
    Run(0.95);
    EXPECT_THAT(arrived, IsEmpty()) << "two kinds lie 1.3 s";
    Run(0.2);
    EXPECT_THAT(arrived, ElementsAre("小血瓶0", "1"));
    Run(0.6);
    EXPECT_THAT(arrived, ElementsAre("小血瓶0", "1", "2")) << "a second after it landed";
    BattleNotices::LootFlies.Remove(watching);
}

TEST_F(LootTest, CountsWhenItArrivesAndOnlyOnce) {
    std::function<void()> arrive;
    const auto show = [&arrive](const LootFlight& flight) {
        // Taking the flight makes the listener responsible for the arrival. It keeps the callback
        // and doesn't call it yet.
        flight.taken = true;
        arrive = flight.onArrived;
    };
    const Subscription showing = BattleNotices::LootFlies.Add(show);
    CurrencyPickup::SpawnDiamond(7, {1.0f, 2.0f});
    Run(2.0);
    EXPECT_EQ(Game().RunDiamonds, 0) << "in the air";
    CurrencyPickup::SpawnDiamond(5, {});
    CurrencyPickup::SpawnGold(3, {});

    // Has to pay the 7 diamonds in the air as well as the 5 on the ground, which makes 12.
    LootVacuumScheduler::CollectAll();
    EXPECT_EQ(Game().RunDiamonds, 12);
    EXPECT_EQ(Game().RunGold, 3);
    EXPECT_EQ(SavedDiamonds(), 12);
    // The animation reports its arrival too late, as the diamonds are paid already. It must not
    // pay them again.
    arrive();
    Run(3.0);
    EXPECT_EQ(SavedDiamonds(), 12);
    BattleNotices::LootFlies.Remove(showing);
}

TEST_F(LootTest, IsntLostWhenTheSceneEnds) {
    Scenes::Define("Elsewhere", [] {});
    CurrencyPickup::SpawnDiamond(4, {});
    ItemPickup::Spawn(ItemType::GoldBag, {});
    // The change of scene must pay what is still on the ground: the diamonds into the save and the
    // bag as 50 gold.
    Scenes::Load("Elsewhere");
    SceneFrame();
    EXPECT_EQ(SavedDiamonds(), 4);
    EXPECT_EQ(Game().RunGold, 50);
    EXPECT_FALSE(Scene::Find<LootVacuumScheduler>());
}

TEST_F(LootTest, JumpsOutOfAChestInAnArc) {
    SceneNode& loot = SceneNode::Create("Loot");
    // The time asked for is too short and is raised to 0.12 s. Halfway through, the loot has
    // covered three quarters of the way, so it starts fast and slows down.
    ChestLootScatterMotion::Launch(loot, {}, {4.0f, 0.0f}, 0.05f);
    SceneFrame(0.06);
    EXPECT_NEAR(loot.Position().x, 3.0f, 0.01f) << "half of the shortest time";
    EXPECT_GE(loot.Position().y, 0.42f);
    SceneFrame(0.06);
    EXPECT_EQ(Vector2(loot.Position()), Vector2(4.0f, 0.0f));
    EXPECT_TRUE(loot.Get<ChestLootScatterMotion>()->IsLanded());
}

// --- What monsters leave ---

TEST_F(LootTest, GoldDependsOnTheBookAndOnThePlayersBonuses) {
    MonsterLoot::SetRunCurrencyContext(1, 0.0f);
    const float scale = MonsterLoot::CurrencyScale();
    EXPECT_LT(scale, 1.0f);
    // A negative bonus means the player's own. There is no player yet, so nothing is added.
    EXPECT_EQ(MonsterLoot::ScaleGold(1000, -1.0f), Math::RoundToInt(1000.0f * scale));
    EXPECT_EQ(MonsterLoot::ScaleGold(1000, 1.0f), Math::RoundToInt(2000.0f * scale));
    EXPECT_EQ(MonsterLoot::ScaleDiamondAmount(10, 0.5f), 15);
    EXPECT_EQ(MonsterLoot::ScaleDiamondAmount(-3, 0.5f), 0);

    // From here on a player exists, and the same negative argument picks up these bonuses.
    PlayerTotals& stats = TotalsOf(SceneNode::Create("Player").Add<PlayerStats>());
    stats.GoldBonusPercent = 0.1f;
    stats.DropRateBonusPercent = 0.5f;
    stats.DiamondDropRateBonusPercent = 1.0f;
    // The two bonuses multiply: 10 × 1.5 × 2 is 30. Adding them up would give 25.
    EXPECT_EQ(MonsterLoot::ScaleDiamondAmount(10, -1.0f), 30);
    int paid = 0, withoutBonus = 0;
    for (int i = 0; i < 100; ++i) {
        paid += MonsterLoot::ScaleGold(4, -1.0f);
        withoutBonus += MonsterLoot::ScaleGold(4, 0.5f);
    }
    // Before scaling, a kill pays 4 × 1.5 = 6 without the gold bonus and 6.6 with it. The 0.6
    // would vanish if each kill were rounded by itself, so fractions have to carry over to the
    // next one.
    EXPECT_NEAR(paid - withoutBonus, 0.1f * 600.0f * scale, 1.0f) << "less than a coin a kill adds up";
}

TEST_F(LootTest, BetterMonstersLeaveMore) {
    constexpr int Kills = 3000;
    const struct {
        int tier;
        float items, diamonds;  // shares of all kills
    } cases[] = {{0, 0.0117f, 0.0117f}, {1, 0.0408f, 0.028f}, {3, 0.1167f, 0.1167f}, {9, 0.0117f, 0.0117f}};
    for (const auto& c : cases) {
        // No frame runs during these kills, so nothing is collected and the pickups can be counted
        // at the end.
        for (int i = 0; i < Kills; ++i) {
            MonsterLoot::TryDropForQualityTier(c.tier, {}, -1.0f);
            MonsterLoot::TryDropDiamond(c.tier, {}, -1.0f);
        }
        const auto share = [](size_t drops) { return static_cast<float>(drops) / Kills; };
        EXPECT_NEAR(share(Scene::FindAll<ItemPickup>().size()), c.items, 0.015f) << c.tier;
        EXPECT_NEAR(share(Scene::FindAll<CurrencyPickup>().size()), c.diamonds, 0.015f) << c.tier;
        // The pickups of this tier would otherwise count for the next.
        World::Reset();
    }
}

// --- Chests and crystals ---

TEST_F(LootTest, ChestsHoldWhatTheirTierPromises) {
    using enum ChestTier;
    const struct {
        ChestTier tier;
        float gold, diamonds, items;  // on average, as the table promises
    } cases[] = {{Simple, 15.0f, 0.0f, 1.1f},
                 {Advance, 39.0f, 0.0f, 4.0f},
                 {Gold, 113.0f, 0.0f, 7.3f},
                 {Diamond, 88.0f, 6.7f, 10.7f}};
    constexpr int Chests = 400;
    for (const auto& c : cases) {
        int items = 0, diamonds = 0;
        for (int i = 0; i < Chests; ++i) {
            const auto loot = ChestLootTable::Open(c.tier, {}, 0.0f);
            items += loot.ConsumableCount;
            diamonds += loot.DiamondCount;
            const bool hasItem = loot.ConsumableCount > 0, hasGold = loot.GoldCount > 0;
            // A simple chest may lack either gold or items but is never empty. The better ones
            // hold at least one item, gold chests also gold, and diamond chests 3 diamonds or
            // more.
            EXPECT_TRUE(c.tier == Simple ? hasItem || hasGold : hasItem);
            EXPECT_TRUE(c.tier != Gold || hasGold);
            EXPECT_TRUE(c.tier != Diamond || loot.DiamondCount >= 3);
        }
        // The chests only drop their gold, so it is collected and read from the run's total, which
        // still holds that of the tier before.
        Game().RunGold = 0;
        LootVacuumScheduler::CollectAll();
        const auto each = [](int sum) { return static_cast<float>(sum) / Chests; };
        EXPECT_NEAR(each(Game().RunGold), c.gold, 0.12f * c.gold) << static_cast<int>(c.tier);
        EXPECT_NEAR(each(items), c.items, 0.1f * c.items) << static_cast<int>(c.tier);
        // An absolute tolerance, because a share of the expected value would be zero where no
        // diamonds are promised.
        EXPECT_NEAR(each(diamonds), c.diamonds, 0.5f) << static_cast<int>(c.tier);
    }
}

TEST_F(LootTest, RicherChestsStandDeeper) {
    // The risk moves chances from the simple tier to the diamond one: from 62.5 to 36.7 percent
    // and from 2.3 to 10.7.
    for (const auto& [risk, simple, diamond] : {std::tuple{-1.0f, 0.625f, 0.023f}, {2.0f, 0.367f, 0.107f}}) {
        int counts[4] = {};
        for (int i = 0; i < 4000; ++i) ++counts[static_cast<int>(ChestLootTable::RollRandomTier(risk))];
        EXPECT_NEAR(static_cast<float>(counts[0]) / 4000.0f, simple, 0.03f);
        EXPECT_NEAR(static_cast<float>(counts[3]) / 4000.0f, diamond, 0.02f);
    }
}

TEST_F(LootTest, CrystalsBreakAfterAFixedNumberOfHits) {
    auto& crystal = SceneNode::Create("Crystal").Add<CrystalNode>();
    crystal.Configure(CrystalNode::CrystalTier::Rare, 9);
    EXPECT_EQ(BattleEnemyQueries::FindNearestEnemy({}, 5.0f), &crystal);
    // A hit without damage must not wear the crystal down.
    crystal.TakeDamage(0.0f, DamageType::Spell, false);
    // Only the number of hits matters: 44 huge ones don't break it, and tiny ones then finish it.
    for (int i = 0; i < 44; ++i) crystal.TakeDamage(1e6f, DamageType::Physical, true);
    EXPECT_FALSE(crystal.IsDead());
    for (int i = 0; i < 3; ++i) crystal.TakeDamage(0.1f, DamageType::Spell, false);
    EXPECT_TRUE(crystal.IsDead());
    // Lets the broken crystal leave the registry, so that it is no longer aimed at.
    Run(0.1);
    EXPECT_EQ(BattleEnemyRegistry::ActiveCount(), 0);
    LootVacuumScheduler::CollectAll();
    EXPECT_EQ(Game().RunDiamonds, 9);

    const auto range = CrystalNode::GetMiningZoneDiamondRange(3);
    EXPECT_EQ(range.min, 68);
    EXPECT_EQ(range.max, 203);
}

}  // namespace
