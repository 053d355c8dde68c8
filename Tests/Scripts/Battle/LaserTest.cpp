/*
 * Checks how many laser beams stand in the scene, whom they burn and what they cost. A test places
 * enemies with so much hp that they outlive it, arms the hero with letters, overrides the gun
 * modifiers where it needs them and lets game time pass. It then reads the hits counted by the
 * test units and counts the live beam effects. The modifiers are set after arming and before time
 * passes again, so that the volleys it measures have them.
 */
#include <gmock/gmock.h>

#include "Battle/Feedback/CombatHitStop.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Engine/Graphics/LineView.h"
#include "Tests/Support/WeaponTest.h"

namespace {

class LaserTest : public WeaponTest {
protected:
    static size_t Beams() { return Scene::FindAll<RelicLaserBeamEffect>().size(); }
};

TEST_F(LaserTest, BurnsInASteadyBeatAndRefractsOnce) {
    TestUnit& near = TestUnit::Enemy({5, 0}, 1e6f);
    TestUnit& next = TestUnit::Enemy({9, 0}, 1e6f);
    TestUnit& third = TestUnit::Enemy({9, 8}, 1e6f);
    ArmPlainly({"i"});
    Wait(10.02);
    EXPECT_NEAR(near.hits, 50, 4);  // every 0.2 s, and not anew with each volley
    EXPECT_EQ(next.hits, near.hits);
    EXPECT_EQ(third.hits, 0);
    // With 1e6 hp a float still holds steps of 16 exactly, so 50 hits must cost exactly 800.
    EXPECT_FLOAT_EQ(near.maxHp - near.hp, 16.0f * static_cast<float>(near.hits));
    EXPECT_EQ(near.lastType, DamageType::Spell);
    EXPECT_EQ(Beams(), 1u);
}

TEST_F(LaserTest, BeamsTakeDifferentEnemiesAndTwoLaserWordsHaveTheirOwn) {
    for (int i = 0; i < 12; ++i) TestUnit::Enemy(Math::DirectionOf(30.0f * static_cast<float>(i)) * 6.0f, 1e6f);
    ArmPlainly({"i", "i"});
    // One word gets its own beam, the extra one and the backshot, which makes 3. The other keeps
    // its single beam. Twelve enemies leave targets to spare.
    TotalsOf(*hero->stats).EquippedGunMods = {.ExtraProjectiles = 1, .BackshotCount = 1};
    Wait(2.0);
    EXPECT_EQ(Beams(), 3u + 1u);
}

TEST_F(LaserTest, PaysForItsBeamsWhetherOrNotTheyFindAnEnemy) {
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{0, 3});
    wall.Add<BoxCollider>().SetSize({30, 1});
    const Vector2 right{5, 0}, besideIt{6, 0}, left{-5.5f, 0}, behindWall{0, 4.5f};
    const struct {
        std::vector<Vector2> places;
        float mana;
        size_t beams;
        float paid;
    } cases[] = {{{right}, 50, 1, 3},
                 {{right, besideIt}, 50, 1, 3},  // the first beam burns both
                 {{right, besideIt, left}, 50, 2, 3},
                 {{right, besideIt, behindWall}, 50, 1, 3},  // no beam gets there
                 {{right, besideIt, left}, 2, 0, 0}};
    for (const auto& c : cases) {
        std::vector<TestUnit*> enemies;
        for (const Vector2 place : c.places) enemies.push_back(&TestUnit::Enemy(place, 1e6f));
        ArmPlainly({"i"});
        TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 3;
        hero->mana->TryConsume(hero->mana->Mana() - c.mana);
        // A negative time marks that no volley has come yet. The loop also has to end in the case
        // with 2 mana, so a volley that can't be paid must still set the time.
        hero->record->LastFireGameTime = -1.0;
        while (hero->record->LastFireGameTime < 0.0) Wait(0.02, 0.02);
        EXPECT_EQ(Beams(), c.beams);
        EXPECT_FLOAT_EQ(c.mana - hero->mana->Mana(), c.paid);
        for (TestUnit* enemy : enemies) enemy->Node().Destroy();
        // The next case lowers the mana to its own value by consuming the difference, so there has
        // to be enough of it first.
        hero->mana->Restore(100.0f);
        Wait(0.02, 0.02);
    }
}

TEST_F(LaserTest, ForksOnceAndForksOutliveVolleys) {
    for (int i = 0; i < 6; ++i) TestUnit::Enemy(Math::DirectionOf(60.0f * static_cast<float>(i)) * 6.0f, 1e6f);
    ArmPlainly({"i"});
    TotalsOf(*hero->stats).EquippedGunMods = {.SplitCount = 2};
    Wait(0.02, 0.02);
    // The beam and its two forks. If forks forked again, the six enemies would leave room for
    // more.
    EXPECT_EQ(Beams(), 3u);
    Wait(3.0);
    EXPECT_EQ(Beams(), 3u);
}

TEST_F(LaserTest, EndsWithItsFirstEnemyWithPausesBehindWallsAndWithTheRun) {
    TestUnit& enemy = TestUnit::Enemy({5, 0}, 1e6f);
    ArmPlainly({"i"});
    Wait(0.1);
    EXPECT_EQ(Beams(), 1u);
    BattleGameplayPause::Push(BattleGameplayPause::Backpack);
    Wait(0.02, 0.02);
    EXPECT_EQ(Beams(), 0u);
    BattleGameplayPause::Pop(BattleGameplayPause::Backpack);
    Wait(1.0);
    EXPECT_EQ(Beams(), 1u);
    RelicLaserBeamEffect::ShutdownAll();
    // No frame runs in between, so the shutdown has to remove the beams at once.
    EXPECT_EQ(Beams(), 0u);
    Wait(1.0);
    EXPECT_EQ(Beams(), 1u);
    enemy.hp = 0.0f;
    Wait(0.02, 0.02);
    EXPECT_EQ(Beams(), 0u);

    // Whom a charm wins over isn't burnt on.
    TestUnit& friendly = TestUnit::Enemy({5, 0}, 1e6f);
    Wait(1.0);
    EXPECT_EQ(Beams(), 1u);
    // The charm outlasts the test, so this unit can't draw a beam in the check behind the wall.
    friendly.Status()->SetCharmed(100.0f);
    Wait(0.02, 0.02);
    EXPECT_EQ(Beams(), 0u);

    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{0, 3});
    wall.Add<BoxCollider>().SetSize({9, 1});
    const TestUnit& hidden = TestUnit::Enemy({0, 6}, 1e6f);
    Wait(2.0);
    EXPECT_EQ(hidden.hits, 0);
    EXPECT_EQ(Beams(), 0u);
}

TEST_F(LaserTest, BurnsBesideABladeWhoseBlowsStopTheFight) {
    TestUnit& near = TestUnit::Enemy({2.5f, 0}, 1e6f);
    near.onHit = [] { CombatHitStop::TryBegin(0.038f); };
    const TestUnit& far = TestUnit::Enemy({12, 0}, 1e6f);
    ArmPlainly({"t", "i"});
    Wait(10.0);
    // A beat of 0.2 s would give about 50 hits without the stops. The low bound asks only that the
    // stops don't starve the beam.
    EXPECT_GE(far.hits, 10);
}

}  // namespace
