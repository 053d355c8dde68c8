/*
 * Fires black holes in a small battle scene and checks how they fly, stop, pull, hurt, divide and
 * end. A hole comes from an equipped weapon or straight from Spawn; Wait then runs the scene, and
 * the tests read positions, hit counts and the holes still there. The pull reaches a body through
 * OutsidePull, which hands out its offset once for a step.
 */
#include <gmock/gmock.h>

#include "Battle/Features/CrystalNode.h"
#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Units/OutsidePull.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/WeaponTest.h"

namespace {

class BlackHoleTest : public WeaponTest {
protected:
    static std::vector<RelicBlackHoleField*> Holes() { return Scene::FindAll<RelicBlackHoleField>(); }
    // Stands where it begins almost at once.
    RelicBlackHoleField& Open(Vector2 place, int splits = 0) const {
        // From is set back by as much as Ahead adds: for {20, 0} it is {18.8, 0}, and 1.2 further
        // on lies {20, 0}.
        return RelicBlackHoleField::Spawn({.Player = hero->node,
                                           .From = place - Vector2{1.2f, 0},
                                           .Direction = {1, 0},
                                           .Ahead = 1.2f,
                                           .Radius = 2.0f,
                                           .LifeSeconds = 1.5f,
                                           .Damage = 10.0f,
                                           .Splits = splits});
    }
    static PhysicsBody& BodyOf(TestUnit& unit) { return *unit.Get<PhysicsBody>(); }
};

TEST_F(BlackHoleTest, FliesOutStaysAndCollapses) {
    ArmPlainly({"e"});
    TestUnit& enemy = TestUnit::Enemy({7.5f, 0}, 1e6f);
    Wait(0.1);
    ASSERT_EQ(Holes().size(), 1u);
    enemy.Node().Destroy();
    RelicBlackHoleField& hole = *Holes().front();
    Wait(0.9);
    const float end = hole.Node().Position().x;
    EXPECT_NEAR(end, 14.0f * 0.38f, 0.11f);  // to a frame
    Wait(1.2);
    EXPECT_EQ(Holes().size(), 1u);
    EXPECT_EQ(hole.Node().Position().x, end);
    Wait(0.4);
    EXPECT_TRUE(Holes().empty());
}

TEST_F(BlackHoleTest, HurtsAgainAndAgainWhoIsInside) {
    // Begins 2.4 from the centre, beyond the radius of 2, and must still count as inside. The
    // charm outlasts the test and must not spare it.
    TestUnit& inside = TestUnit::Enemy({20, 2.4f}, 1e5f);
    TestUnit& outside = TestUnit::Enemy({20, 5}, 1e5f);
    TestUnit& summon = TestUnit::Create(BattleUnit::Kind::Turret, {20, 0});
    inside.Status()->SetCharmed(100.0f);
    Open({20, 0});
    Wait(0.34);
    EXPECT_EQ(inside.hits, 1);
    Wait(2.0);
    EXPECT_EQ(inside.hits, 4);
    EXPECT_EQ(inside.lastType, DamageType::Spell);
    EXPECT_EQ(outside.hits + summon.hits, 0);
}

TEST_F(BlackHoleTest, PullsEachBodyOnceInAStepByAllHolesTogether) {
    PhysicsBody& body = BodyOf(TestUnit::Enemy({21, 0}));
    PhysicsBody& boss = BodyOf(TestUnit::Enemy({21, 0}, 100.0f, BattleUnit::Kind::Boss));
    const float speed = 3.2f + 5.0f * 0.25f;  // half-way to the centre
    Open({20, 0});
    // Speed is 4.45, which makes 0.089 for a step of 0.02 s and 0.0356 for a boss. Consume uses up
    // what it returns, so a second call must give zero; a Wait in between would bring a new pull.
    EXPECT_NEAR(OutsidePull::Consume(&body).x, -speed * 0.02f, 1e-5f);
    EXPECT_EQ(OutsidePull::Consume(&body), Vector2{});
    EXPECT_NEAR(OutsidePull::Consume(&boss).x, -speed * 0.4f * 0.02f, 1e-5f);
    // The offsets taken by hand were not added to the body, so this step starts from 21 and ends
    // at 20.911.
    Wait(0.02, 0.02);
    EXPECT_NEAR(body.Position().x, 21.0f - speed * 0.02f, 1e-5f);

    // Torn between two of them it stays where it is.
    body.Teleport({21, 0});
    Open({22, 0});
    Wait(0.02, 0.02);
    // One hole alone would shift it by 0.089, so this wider tolerance still tells the difference.
    EXPECT_NEAR(body.Position().x, 21.0f, 0.01f);

    // Two on one side pull twice as fast, a boss like everybody.
    for (PhysicsBody* pulled : {&body, &boss}) pulled->Teleport({21, 50});
    for (int i = 0; i < 2; ++i) Open({20, 50});
    Wait(0.02, 0.02);
    EXPECT_NEAR(21.0f - body.Position().x, 2.0f * speed * 0.02f, 0.001f);
    EXPECT_NEAR(21.0f - boss.Position().x, 2.0f * speed * 0.4f * 0.02f, 0.001f);
}

TEST_F(BlackHoleTest, DragsMonstersAndCrystalsToItsCentre) {
    const TestUnit& monster = TestUnit::Enemy({21, 0}, 1e5f);
    SceneNode& crystal = SceneNode::Create("Crystal");
    crystal.SetPosition(Vector2{20, 1.5f});
    crystal.Add<CrystalNode>();
    const RelicBlackHoleField& hole = Open({20, 0});
    Wait(0.6);
    EXPECT_LT(Distance(monster.Node().Position(), hole.Node().Position()), 0.07f);
    EXPECT_LT(Distance(crystal.Position(), hole.Node().Position()), 0.07f);
}

TEST_F(BlackHoleTest, DividesOnceWhenSomebodyReachesItsCentre) {
    // As fast as a letter that doesn't stop for it.
    struct Walker : Component {
        void OnFixedStep() override {
            auto& body = *Get<PhysicsBody>();
            // Consume takes this step's pull away, so the walker has to add it itself. Its own
            // 0.08 makes 4 units a second.
            body.MoveTo(body.Position() + OutsidePull::Consume(&body) + Vector2{0, 0.08f});
        }
    };
    BodyOf(TestUnit::Enemy({21, 0}, 1e5f)).Node().Add<Walker>();
    // They stand 10, 12 and 19 from the centre. Three splits are allowed, but a part needs an
    // enemy near enough to fly to.
    for (const Vector2 place : {Vector2{30, 0}, Vector2{20, 12}, Vector2{39, 0}}) TestUnit::Enemy(place, 1e5f);
    Open({20, 0}, 3);
    Wait(0.02, 0.02);
    EXPECT_EQ(Holes().size(), 1u);
    Wait(0.6);
    EXPECT_EQ(Holes().size(), 1u + 2u);  // the third is too far away
    Wait(0.8);
    EXPECT_EQ(Holes().size(), 1u + 2u);
}

TEST_F(BlackHoleTest, ItsPartsFlyAsFarAsItDid) {
    const Vector2 center{20, 0};
    TestUnit::Enemy(center, 1e5f);
    // Gives the part its direction. It stands 2 away, and the part must fly on past it to the full
    // 5.
    TestUnit::Enemy(center + Vector2{0, 2}, 1e5f);
    RelicBlackHoleField::Spawn({.Player = hero->node,
                                .From = center - Vector2{5, 0},
                                .Direction = {1, 0},
                                .LifeSeconds = 1.5f,
                                .MaxTravel = 5.0f,
                                .Splits = 1});
    Wait(1.7);
    ASSERT_EQ(Holes().size(), 2u);
    EXPECT_NEAR(Distance(Holes()[0]->Node().Position(), Holes()[1]->Node().Position()), 5.0f, 0.1f);
}

TEST_F(BlackHoleTest, ItsWayCountsFromWhereItWasFiredAlsoAfterLaps) {
    const auto endAfterLap = [this](float radius) {
        RelicBlackHoleField& hole = RelicBlackHoleField::Spawn({.Player = hero->node,
                                                                .Direction = {1, 0},
                                                                .LifeSeconds = 1.5f,
                                                                .MaxTravel = 5.0f,
                                                                .OrbitLaps = 1,
                                                                .OrbitRadius = radius});
        // A lap takes about 1.26 s for a radius of 2 and 3.77 s for 6. The 1.2 s added for the
        // rest of the way stay below LifeSeconds, because the hole must still exist when its
        // position is read.
        const float lapSeconds = 2.0f * 3.1416f * radius / 10.0f;
        Wait(lapSeconds + 1.2f);
        const float end = Vector2{hole.Node().Position()}.Length();
        hole.Node().Destroy();
        return end;
    };
    // After the lap at 2 it flies on until it is 5 from the start; from 6 it neither turns back
    // nor adds another 5.
    EXPECT_NEAR(endAfterLap(2.0f), 5.0f, 0.1f);
    EXPECT_NEAR(endAfterLap(6.0f), 6.0f, 0.1f);  // already too far away
}

TEST_F(BlackHoleTest, AWallStopsItAndEveryoneWhomItPulls) {
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{22, 0});
    wall.Add<BoxCollider>().SetSize({1, 20});
    // The wall reaches from 21.5 to 22.5. Once the hole rests against its left side this enemy is
    // 2 away, within the radius of 3, and is drawn against the right side.
    const PhysicsBody& behind = BodyOf(TestUnit::Enemy({23.5f, 0}, 1e5f));
    const RelicBlackHoleField& hole = RelicBlackHoleField::Spawn({.Player = hero->node,
                                                                  .From = {20, 0},
                                                                  .Direction = {1, 0},
                                                                  .Radius = 3.0f,
                                                                  .LifeSeconds = 1.5f,
                                                                  .MaxTravel = 5.0f});
    Wait(1.5);
    EXPECT_NEAR(hole.Node().Position().x, 21.5f, 0.01f);
    EXPECT_NEAR(behind.Position().x, 22.5f, 0.01f);
}

TEST_F(BlackHoleTest, HomesToTheNearestEnemy) {
    TestUnit::Enemy({4, 3}, 1e5f);
    const RelicBlackHoleField& hole = RelicBlackHoleField::Spawn(
        {.Player = hero->node, .Direction = {1, 0}, .LifeSeconds = 1.5f, .MaxTravel = 5.0f, .HomingDegPerSec = 180.0f});
    Wait(1.0);
    // Straight on it would end at {5, 0}, about 3.2 from the enemy, so less than 1 takes a real
    // turn.
    EXPECT_LT(Distance(hole.Node().Position(), {4, 3}), 1.0f);
}

TEST_F(BlackHoleTest, DoesNotCircleAnEnemyForEver) {
    TestUnit::Enemy({3.0f, 0.3f}, 1e7f, BattleUnit::Kind::Boss);  // hardly gives way to the pull
    RelicBlackHoleField::Spawn(
        {.Player = hero->node, .Direction = {1, 0}, .LifeSeconds = 1.5f, .MaxTravel = 5.3f, .HomingDegPerSec = 270.0f});
    // The way counts as distance from the start, so a hole circling an enemy 3 units away might
    // not get 5.3 out. It has to end all the same.
    Wait(4.0);
    EXPECT_TRUE(Holes().empty());
}

}  // namespace
