/*
 * Checks the shields that circle the hero: how many there are, how they move, which shots they
 * stop and whom they hurt. A test arms the hero, changes the stat totals and waits a moment, since
 * the shields follow the weapons only as time passes. It then reads their places from the hero's
 * child nodes or looks at the hits on test units. Counting and blocking are also asked directly,
 * without a fight.
 */
#include <gmock/gmock.h>

#include "Battle/Features/CrystalNode.h"
#include "Battle/Units/ShotShields.h"
#include "Tests/Support/WeaponTest.h"

namespace {

class OrbitShieldTest : public WeaponTest {
protected:
    // Returns the places as values, so a list taken earlier can be compared with a later one after
    // the shields have moved.
    std::vector<Vector2> Shields() const {
        std::vector<Vector2> places;
        for (const SceneNode* shield : hero->node.ChildrenByPrefix("M3OrbitingShield")) {
            places.emplace_back(shield->Position());
        }
        return places;
    }
};

TEST_F(OrbitShieldTest, WordsAndPartsDecideHowManyThereAre) {
    // Extra projectiles add nothing to naked shields: two stay two despite three extras. A shield
    // fed by a gun gains from the mods, so one with two backshots makes three.
    const struct {
        int gunFed, naked;
        RelicGunMods mods;
        int count;
    } cases[] = {{0, 0, {.ExtraProjectiles = 3}, 0}, {1, 0, {}, 1},
                 {0, 2, {.ExtraProjectiles = 3}, 2}, {1, 1, {.ExtraProjectiles = 1, .ConjunctionMul = 2}, 5},
                 {1, 0, {.BackshotCount = 2}, 3},    {2, 0, {.ExtraProjectiles = 1, .ConjunctionMul = 4}, 6}};
    for (const auto& c : cases) {
        EXPECT_EQ(RelicM3OrbitingShieldController::ResolveFaceCount({.gunFed = c.gunFed, .naked = c.naked}, c.mods),
                  c.count);
    }
    ArmPlainly({"m", "r", "r"});  // the third weapon is out of use
    Wait(0.02, 0.02);
    EXPECT_EQ(Shields().size(), 1u);
    ArmPlainly({"man"});
    Wait(0.02, 0.02);
    EXPECT_TRUE(Shields().empty());
}

TEST_F(OrbitShieldTest, CircleThePlayer) {
    ArmPlainly({"r"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 1;
    TotalsOf(*hero->stats).TotalAttackSpeed = 2.0f;
    Wait(0.02, 0.02);
    const std::vector<Vector2> before = Shields();
    ASSERT_EQ(before.size(), 2u);
    EXPECT_NEAR(before[0].Length(), 3.45125f, 0.001f);
    EXPECT_LT(Distance(before[0], -before[1]), 0.001f);
    Wait(0.25, 0.05);
    // At attack speed 1 a shield turns 144 degrees a second, so a quarter of a second at speed 2
    // makes 72. That is well below 180, where a signed angle would change its sign.
    EXPECT_NEAR(Math::SignedAngle(before[0], Shields()[0]), 0.25f * 2.0f * 144.0f, 0.1f);
}

TEST_F(OrbitShieldTest, StopShotsThatCrossThem) {
    ArmPlainly({"r"});
    Wait(0.02, 0.02);
    const Vector2 shield = Shields().at(0);
    EXPECT_TRUE(ShotShields::TryBlock(shield * 3.0f, {}));
    EXPECT_TRUE(ShotShields::IsBetween(shield, shield));
    EXPECT_FALSE(ShotShields::TryBlock(shield * -3.0f, {}));
    // Shifts both ends of the path sideways, so it runs parallel to the one that was stopped and
    // misses the shield by 1.7.
    const Vector2 aside = shield.Normalized().Perpendicular() * 1.7f;
    EXPECT_FALSE(ShotShields::IsBetween(shield * 3.0f + aside, aside));
    EXPECT_NE(Scene::FindNode("M3ShieldBlockFx"), nullptr);
}

TEST_F(OrbitShieldTest, HurtAndPushWhoTouchesThem) {
    TestUnit& enemy = TestUnit::Enemy({3.4f, 0.5f}, 1e6f);
    SceneNode& crystal = SceneNode::Create("Crystal");
    crystal.SetPosition(Vector2{-3.4f, 0});
    crystal.Add<CrystalNode>();
    TestUnit& charmed = TestUnit::Enemy({3.4f, 0.5f}, 1e6f);
    charmed.Status()->SetCharmed(100.0f);
    ArmPlainly({"r"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 5;
    TotalsOf(*hero->stats).TotalAttackSpeed = 2.0f;  // they turn faster, but hit no more often
    TotalsOf(*hero->stats).WeaponAtkBonus = 8.0f;    // of a potion
    Wait(0.02, 0.02);
    EXPECT_EQ(enemy.hits, 1);  // by two shields at once
    // The potion's bonus is added before the multiplier: (32 + 8) * 2.2 = 88.
    EXPECT_NEAR(enemy.maxHp - enemy.hp, (32.0f + 8.0f) * 2.2f, 0.1f);
    EXPECT_NEAR(Vector2{enemy.Node().Position()}.Length(), Vector2(3.4f, 0.5f).Length() + 1.2f, 0.001f);
    // The hit pushed the enemy 1.2 outwards; it is put back so that the next hit depends on time
    // and not on reach. The two waits then place that hit between 0.46 and 0.52 seconds.
    enemy.Node().SetPosition(Vector2{3.4f, 0.5f});
    Wait(0.46, 0.02);
    EXPECT_EQ(enemy.hits, 1);
    Wait(0.06, 0.02);
    EXPECT_EQ(enemy.hits, 2);
    EXPECT_EQ(charmed.hits, 0);
    // The crystal is not put back, so both pushes add up: -3.4 - 2.4 = -5.8.
    EXPECT_NEAR(crystal.Position().x, -3.4f - 2.0f * 1.2f, 0.001f);  // pushed by both hits
}

TEST_F(OrbitShieldTest, AreJoinedByArcs) {
    TestUnit& enemy = TestUnit::Enemy({0.9f, 0}, 1e6f);  // too near for the shields
    ArmPlainly({"r"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 1;
    Wait(2.0);
    EXPECT_EQ(enemy.hits, 0);
    // Two shields face each other, so an arc between them runs across the middle and sweeps over
    // the enemy that the shields themselves cannot touch.
    TotalsOf(*hero->stats).EquippedGunMods.ProjectileArcDpsPercent = 0.5f;
    Wait(2.0);
    EXPECT_GT(enemy.hits, 0);
}

}  // namespace
