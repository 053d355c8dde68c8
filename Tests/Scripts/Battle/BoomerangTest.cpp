/*
 * Throws boomerang blades and checks their way out and back, their hits, their copies and their
 * end. Most tests fill in an order and pass it to Throw, which adds the common values; one lets an
 * equipped weapon throw. Wait runs the scene, in frames of a given length where that matters, and
 * Blades finds what still flies.
 */
#include <gmock/gmock.h>

#include "Battle/Relics/Forms/RelicBoomerangProjectile.h"
#include "Tests/Support/WeaponTest.h"

namespace {

class BoomerangTest : public WeaponTest {
protected:
    static std::vector<RelicBoomerangProjectile*> Blades() { return Scene::FindAll<RelicBoomerangProjectile>(); }
    void Throw(BoomerangOrder order) const {
        // Player, range, life and damage are overwritten whatever the test sets; a direction is
        // kept unless it is zero.
        order.Player = hero->node;
        order.AttackRange = 14.0f;
        order.LifeSeconds = 3.5f;
        order.Damage = 1.0f;
        if (order.Direction == Vector2{}) order.Direction = {1, 0};
        RelicBoomerangProjectile::Spawn(order);
    }
};

TEST_F(BoomerangTest, HitsItsTargetAndComesBack) {
    for (const float distance : {3.0f, 6.0f, 9.0f, 11.0f}) {
        TestUnit& enemy = TestUnit::Enemy({distance, 0}, 1e6f);
        ArmPlainly({"f"});
        Wait(0.03);
        hero->relics->TryUnequipToBag(0);
        ASSERT_EQ(Blades().size(), 1u);
        const Ref<RelicBoomerangProjectile> blade = Blades().front();
        Vector2 last;
        // The Ref turns false when the blade is destroyed, which ends the loop. What remains in
        // last is the position at most one short wait before that.
        while (blade) {
            last = blade->Node().Position();
            Wait(0.01, 0.01);
        }
        EXPECT_GE(enemy.hits, 1) << distance;
        EXPECT_LT(last.Length(), 0.5f) << "caught by the player";
        enemy.Node().Destroy();
        Wait(1.0);
    }
}

TEST_F(BoomerangTest, CutsAtTheSamePaceAtAnyFrameRate) {
    const auto countHits = [this](double frame) {
        std::vector<TestUnit*> crowd;
        for (int i = 0; i < 40; ++i) {
            crowd.push_back(
                &TestUnit::Enemy(Vector2{static_cast<float>(i % 8), static_cast<float>(i / 8)} * 3.0f, 1e6f));
        }
        Throw({});
        Wait(4.0, frame);
        int hits = 0;
        for (TestUnit* unit : crowd) {
            hits += unit->hits;
            unit->Node().Destroy();
        }
        return hits;
    };
    const int often = countHits(1.0 / 120.0);
    EXPECT_GT(often, 10);
    EXPECT_NEAR(countHits(1.0 / 30.0), often, 0.25 * often);
}

TEST_F(BoomerangTest, SendsCopiesHomeOnceAndOnToOthers) {
    TestUnit::Enemy({20, 0}, 1e6f);
    TestUnit::Enemy({20, 8}, 1e6f);
    // Starts half a unit below the first enemy, so the hit and both copies fall into the first
    // step. The later count shows that copies make no more copies.
    Throw({.From = {20, -0.5f}, .Splits = 2});
    Wait(0.02, 0.02);
    EXPECT_EQ(Blades().size(), 1u + 2u);
    Wait(0.3);
    EXPECT_EQ(Blades().size(), 1u + 2u);
    Wait(4.0);
    EXPECT_TRUE(Blades().empty());

    Throw({.From = {20, -0.5f}, .Ricochets = 1});
    Wait(0.02, 0.02);
    EXPECT_EQ(Blades().size(), 2u);
}

TEST_F(BoomerangTest, TheNumberOfCopiesIsLimited) {
    for (int i = 0; i < 100; ++i) {
        TestUnit::Enemy(Vector2{static_cast<float>(i % 10), static_cast<float>(i / 10)} * 0.8f, 1e6f);
    }
    for (int i = 0; i < 8; ++i) Throw({.Direction = Math::DirectionOf(static_cast<float>(i) * 18.0f), .Ricochets = 12});
    Wait(1.0);
    // The cap alone would also hold if nothing were copied; more than 100 blades from eight throws
    // prove that the copying ran.
    EXPECT_LE(Blades().size(), static_cast<size_t>(LiveShot::MostWithCopies));
    EXPECT_GT(Blades().size(), 100u);
}

TEST_F(BoomerangTest, TurnsHomeAtAWall) {
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{4, 0});
    wall.Add<BoxCollider>().SetSize({1, 20});
    Throw({});
    float farthest = 0.0f;
    // Sixty steps are 1.2 s, well below the life of 3.5 s, so the blade must be home early. The
    // wall's near side is at 3.5.
    for (int i = 0; i < 60 && !Blades().empty(); ++i) {
        farthest = std::max(farthest, Blades().front()->Node().Position().x);
        Wait(0.02, 0.02);
    }
    EXPECT_TRUE(Blades().empty());
    EXPECT_NEAR(farthest, 3.5f, 0.01f);
}

TEST_F(BoomerangTest, ItsLifeRunsDownOnLapsToo) {
    Throw({.OrbitLaps = 2, .OrbitRadius = 4.95f});
    // Throw gives 3.5 s of life. At 3.4 s the blade is still on its circle, and at 3.6 s it must
    // be gone, laps finished or not.
    Wait(3.4);
    EXPECT_NEAR(Vector2{Blades().at(0)->Node().Position()}.Length(), 4.95f, 0.01f);
    Wait(0.2);
    EXPECT_TRUE(Blades().empty());
}

}  // namespace
