/*
 * Fires shots at units in fixed places and counts who was hit, while scene frames stand in for
 * real time. Shoot fills in the shooter, the art and a callback that deals 10 damage, so each test
 * names just the traits that it is about. The shots live in the scene and have to remove
 * themselves, which is why many tests end by looking for leftovers. The last two tests fire
 * nothing: they place nodes by hand and check the arcs that join them.
 */
#include "Battle/Relics/AttackProjectile.h"

#include <gmock/gmock.h>

#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Engine/Base/Random.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Kind = BattleUnit::Kind;

class AttackProjectileTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        Random::Seed(3);
        shooter = &TestUnit::Create(Kind::Player, {});
    }
    void TearDown() override { World::Reset(); }

    AttackProjectile& Shoot(const char* set, AttackProjectileOrder order = {}) {
        order.Shooter = shooter->Node();
        order.Set = &RelicProjectileArt::SetOf(set);
        // A zero vector means that the test gave no direction, and the shot then flies to the
        // right.
        if (order.Direction == Vector2{}) order.Direction = {1, 0};
        // Replaces any callback in the order. Copies of a shot report here too, so hits counts
        // them all.
        order.OnHit = [this](BattleUnit& enemy, Vector2 direction) {
            enemy.TakeDamage(10, DamageType::Physical, false);
            directions.push_back(direction);
        };
        return AttackProjectile::Create(std::move(order));
    }
    static std::vector<AttackProjectile*> Shots() { return Scene::FindAll<AttackProjectile>(); }
    static void Wait(double seconds) {
        // The limit lies above zero because repeated subtraction leaves a tiny rest, which would
        // cost an extra frame.
        for (; seconds > 0.0001; seconds -= 0.01) SceneFrame(0.01);
    }
    static std::vector<int> HitsOf(const std::vector<TestUnit*>& units) {
        std::vector<int> hits;
        for (const TestUnit* unit : units) hits.push_back(unit->hits);
        return hits;
    }
    static std::vector<TestUnit*> Row(int count, float distance) {
        std::vector<TestUnit*> row;
        for (int i = 1; i <= count; ++i) row.push_back(&TestUnit::Enemy({distance * static_cast<float>(i), 0}));
        return row;
    }

    // Owned by the world, and gone after its reset in TearDown.
    TestUnit* shooter;
    std::vector<Vector2> directions;
};

TEST_F(AttackProjectileTest, PassesThroughAsManyAsItPierces) {
    const auto row = Row(4, 3);
    row[1]->Node().Add<BoxCollider>();  // a second shape isn't a second enemy
    // Two enemies are pierced and the third one stops the shot, so the fourth at x = 12 stays
    // unhurt.
    Shoot("r2", {.Penetration = 2});
    Wait(0.6);
    EXPECT_THAT(HitsOf(row), ElementsAre(1, 1, 1, 0));
    EXPECT_TRUE(Shots().empty());
    EXPECT_EQ(directions.front(), (Vector2{1, 0}));
}

TEST_F(AttackProjectileTest, PassesCharmedEnemiesAndSummons) {
    TestUnit& charmed = TestUnit::Enemy({2, 0});
    charmed.Status()->SetCharmed(9);
    TestUnit& turret = TestUnit::Create(Kind::Turret, {4, 0});
    TestUnit& crystal = TestUnit::Enemy({6, 0}, 100, Kind::Crystal);
    TestUnit& behind = TestUnit::Enemy({8, 0});
    // This shot pierces nobody. It reaches the crystal only because charmed enemies and the
    // player's turret don't stop it, and it ends there, short of the last enemy.
    Shoot("r2");
    Wait(0.6);
    EXPECT_THAT(HitsOf({&charmed, &turret, &crystal, &behind}), ElementsAre(0, 0, 1, 0));
}

TEST_F(AttackProjectileTest, AMissileBurstsAtEnemiesAndWallsButNotInTheAir) {
    TestUnit& touched = TestUnit::Enemy({5, 0});
    TestUnit& near = TestUnit::Enemy({6, 2});
    TestUnit& far = TestUnit::Enemy({8, 0});
    // About 2.2 from the touched enemy and within the blast, while the next one is 3 away and
    // outside it.
    Shoot("r1");
    Wait(0.6);
    EXPECT_THAT(HitsOf({&touched, &near, &far}), ElementsAre(1, 1, 0));
    // Half as much again makes the blast reach the enemy that is 3 away.
    Shoot("r1", {.BlastScale = 1.5f});
    Wait(0.6);
    EXPECT_THAT(HitsOf({&touched, &near, &far}), ElementsAre(2, 2, 1));

    // The range ends in the air at (0, 5), and the enemy 1.8 beside that point isn't hurt. The
    // wall placed there afterwards makes the same shot burst and hit.
    Shoot("r1", {.Direction = {0, 1}, .AttackRange = 5.0f});
    TestUnit& above = TestUnit::Enemy({1.8f, 5});
    Wait(0.6);
    EXPECT_EQ(above.hits, 0);
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{0, 5});
    wall.Add<BoxCollider>();
    Shoot("r1", {.Direction = {0, 1}, .AttackRange = 5.0f});
    Wait(0.6);
    EXPECT_EQ(above.hits, 1);
    EXPECT_TRUE(Shots().empty());
}

TEST_F(AttackProjectileTest, SendsCopiesFromEnemyToEnemyAndDividesOnce) {
    TestUnit& first = TestUnit::Enemy({5, 0});
    TestUnit& aside = TestUnit::Enemy({5, 6});
    TestUnit& beyond = TestUnit::Enemy({9, 0});
    Shoot("r2", {.Ricochets = 1});
    Wait(0.8);
    // After the first hit the next enemy is 4 away and the one aside 6.
    EXPECT_THAT(HitsOf({&first, &aside, &beyond}), ElementsAre(1, 0, 1));  // the nearest one next
    Shoot("r2", {.Splits = 1});
    Wait(0.8);
    EXPECT_THAT(HitsOf({&first, &aside, &beyond}), ElementsAre(2, 0, 2));

    // In the air it divides to both sides.
    Shoot("r2", {.Direction = {-1, 0}, .AttackRange = 6.0f, .Splits = 1});
    // The shot ends near x = -6 and flies along y = 0, so only copies that leave it sideways can
    // meet these two.
    TestUnit& left = TestUnit::Enemy({-6.3f, -4}, 100);
    TestUnit& right = TestUnit::Enemy({-6.3f, 4}, 100);
    Wait(0.6);
    EXPECT_THAT(HitsOf({&left, &right}), ElementsAre(1, 1));
    EXPECT_TRUE(Shots().empty());
}

TEST_F(AttackProjectileTest, TheNumberOfCopiesIsLimited) {
    // A dense field of enemies that can't die from these hits, so that piercing and ricochets
    // breed as many copies as they can.
    for (int i = 0; i < 100; ++i) TestUnit::Enemy({static_cast<float>(i % 10), static_cast<float>(i / 10)}, 1e9f);
    size_t most = 0;
    for (int i = 0; i < 40; ++i) {
        Shoot("r2", {.Direction = {1, 1}, .Penetration = 9, .Ricochets = 12});
        Wait(0.01);
        most = std::max(most, Shots().size());
    }
    // Shows that the field really produced a crowd, without which the upper limit would prove
    // nothing. The 50 on top leave room for the 40 shots that are fired here.
    EXPECT_GT(most, 100u);
    EXPECT_LT(most, LiveShot::MostWithCopies + 50u);
}

TEST_F(AttackProjectileTest, HomesAheadAndNeverBack) {
    TestUnit& ahead = TestUnit::Enemy({8, 4});
    Shoot("r2", {.HomingDegPerSec = 360});
    Wait(0.6);
    EXPECT_EQ(ahead.hits, 1);
    TestUnit& behind = TestUnit::Enemy({-2, 1});
    // Starts at x = 1, so the new enemy is the nearer one but lies behind. The shot hits neither,
    // and the first enemy stays at one hit.
    Shoot("r2", {.From = {1, 0}, .HomingDegPerSec = 360});
    Wait(0.6);
    EXPECT_THAT(HitsOf({&ahead, &behind}), ElementsAre(1, 0));
}

TEST_F(AttackProjectileTest, CirclesItsShooterUnlessRockIsInTheWay) {
    // A negative bonus counts as none and leaves 4.95. A bonus of 0.2 gives 4.95 * 1.2 = 5.94.
    EXPECT_FLOAT_EQ(RelicOrbitFlight::ResolveRadius(-0.5f), 4.95f);
    EXPECT_FLOAT_EQ(RelicOrbitFlight::ResolveRadius(0.2f), 5.94f);

    TestUnit& far = TestUnit::Enemy({12, 0});
    // Stands on the circle, opposite the start. The shot passes it within the first second and
    // flies out to the far enemy only after the lap.
    TestUnit& onTheWay = TestUnit::Enemy({-4.95f, 0});
    Shoot("r2", {.Penetration = 9, .OrbitLaps = 1});
    Wait(1.0);
    EXPECT_THAT(HitsOf({&far, &onTheWay}), ElementsAre(0, 1));
    Wait(0.6);
    EXPECT_THAT(HitsOf({&far, &onTheWay}), ElementsAre(1, 1));

    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{0, 3});
    wall.Add<BoxCollider>();
    Shoot("r2", {.Direction = {0, 1}, .OrbitLaps = 1});
    Wait(0.2);
    EXPECT_TRUE(Shots().empty());  // flew straight against it

    // This point is 4.95 from the shooter, so it lies on the circle. The lap is given up before it
    // starts, and the far enemy gets its second hit within 0.5 s.
    wall.SetPosition(Vector2{-3.5f, 3.5f});  // in the middle of the lap
    Shoot("r2", {.OrbitLaps = 1});
    Wait(0.5);
    EXPECT_THAT(HitsOf({&far, &onTheWay}), ElementsAre(2, 1)) << "flies out at once";
    EXPECT_TRUE(Shots().empty());

    // Far from the circle when the shot is fired, so the lap is begun. The wall then moves to 135
    // degrees, and as the lap runs counterclockwise, the shot ends there before it reaches the
    // enemy at 180 degrees.
    wall.SetPosition(Vector2{-3.5f, 13.5f});
    Shoot("r2", {.OrbitLaps = 1});
    wall.SetPosition(Vector2{-3.5f, 3.5f});  // as when the shooter walks on
    Wait(1.2);
    EXPECT_THAT(HitsOf({&far, &onTheWay}), ElementsAre(2, 1));
    EXPECT_TRUE(Shots().empty());

    wall.Destroy();
    // About 6.4 from the shooter and so outside the circle of 4.95. At the enemy on the left the
    // lap heads downward, and a copy that goes on from there comes by.
    TestUnit& below = TestUnit::Enemy({-5.4f, -3.5f});
    Shoot("r2", {.Splits = 1, .OrbitLaps = 1});
    Wait(1.0);
    EXPECT_EQ(below.hits, 1) << "a copy flies on from where the shot hit";
}

// --- Arcs ---

TEST_F(AttackProjectileTest, ArcsJoinTheShotsOfAVolleyAndHurtWhoeverStandsInThem) {
    std::vector<SceneNode*> shots;
    {
        // Shots that are attached while this object lives belong to one volley and are joined in
        // that order. Its end closes the volley.
        const RelicProjectileArcHub::Volley volley(100.0f, 3, 0.3f);
        for (const Vector2 place : {Vector2{0, 10}, Vector2{10, 10}, Vector2{10, 0}}) {
            shots.push_back(&SceneNode::Create("Shot"));
            shots.back()->SetPosition(place);
            RelicProjectileArcHub::TryAttach(*shots.back());
        }
    }
    SceneNode& stray = SceneNode::Create("Stray");
    RelicProjectileArcHub::TryAttach(stray);  // outside of any volley

    TestUnit& corner = TestUnit::Enemy({10, 10}, 1000);  // on both arcs
    TestUnit& turret = TestUnit::Create(Kind::Turret, {5, 10}, 1000);
    TestUnit& between = TestUnit::Enemy({5, 5}, 1000);  // the ends aren't joined
    shooter->Node().SetPosition(Vector2{2, 10});
    Wait(0.9);  // five times, the first one at once
    // The arcs strike at 0, 0.2, 0.4, 0.6 and 0.8 s and take 100 * 0.3 * 0.2 = 6 each time. The
    // corner stands on two arcs but is hurt once per strike, so it loses 30 and not 60. The turret
    // is hurt too, though shots pass it.
    EXPECT_FLOAT_EQ(corner.hp, 1000 - 30);
    EXPECT_FLOAT_EQ(turret.hp, 1000 - 30);
    EXPECT_THAT(HitsOf({&between, shooter}), ElementsAre(0, 0));

    // The two shots that are left are joined from (0, 10) to (10, 0). That line runs through (5,
    // 5) and no longer touches the corner.
    shots[1]->Destroy();  // its neighbours find each other
    Wait(1.0);
    EXPECT_FLOAT_EQ(corner.hp, 1000 - 30);
    EXPECT_GT(between.hits, 0);

    const int hits = between.hits;  // as often at every frame rate
    // 200 frames of 0.045 s are 9 s, or 45 strikes. If the time left over at a strike were lost,
    // one would come every 5 frames, which makes only 40.
    for (int frame = 0; frame < 200; ++frame) SceneFrame(0.045);
    EXPECT_NEAR(between.hits - hits, 45, 1);
}

TEST_F(AttackProjectileTest, ThreeShieldsCloseARing) {
    const int ring = RelicProjectileArcHub::AllocPersistentVolley();
    const Vector2 places[] = {{0, 0}, {10, 0}, {5, 8}};
    for (int i = 0; i < 3; ++i) {
        SceneNode& shield = SceneNode::Create("Shield");
        shield.SetPosition(places[i]);
        RelicProjectileArcLink::Register({shield, ring, i, 100.0f, 0.3f, true});
    }
    // Halfway between the first shield and the third, so only the arc that closes the ring can
    // hurt it. In the volley above the ends stayed apart.
    TestUnit& closing = TestUnit::Enemy({2.5f, 4});
    Wait(0.5);
    EXPECT_GT(closing.hits, 0);
}

}  // namespace
