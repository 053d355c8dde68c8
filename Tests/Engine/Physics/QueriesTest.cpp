/*
 * Checks overlap, sweep, line and cast queries against small scenes worked out by hand, and
 * against testing every collider in turn. Box and Circle create a node with a collider, queries
 * run at once without any step, and the results are compared together with their order: age for
 * overlaps, distance for lines. Colliders are moved, switched and destroyed between queries, and
 * the next query must know about it. The world is global, so the fixture resets it after each
 * test.
 */
#include <gtest/gtest.h>

#include <set>

#include "Engine/Base/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/World.h"

namespace {

class Queries : public testing::Test {
protected:
    ~Queries() override { World::Reset(); }

    static BoxCollider& Box(Vector2 center, Vector2 size = {1.0f, 1.0f}) {
        SceneNode& node = SceneNode::Create("Box");
        node.SetPosition(center);
        auto& box = node.Add<BoxCollider>();
        box.SetSize(size);
        return box;
    }
    static CircleCollider& Circle(Vector2 center, float radius) {
        SceneNode& node = SceneNode::Create("Circle");
        node.SetPosition(center);
        auto& circle = node.Add<CircleCollider>();
        circle.SetRadius(radius);
        return circle;
    }
    // Offers room for the largest number of hits, then shrinks the list to the number that the
    // query returned.
    static std::vector<Hit> Cast(const Collider& shape, Vector2 movement) {
        std::vector<Hit> hits(Physics::MaxCastHits);
        hits.resize(static_cast<size_t>(Physics::Cast(shape, movement, hits)));
        return hits;
    }
};

using Found = std::vector<Collider*>;

TEST_F(Queries, FindWhatTheyTouchOldestFirst) {
    CircleCollider& old = Circle({3.0f, 0.0f}, 1.0f);
    BoxCollider& young = Box({0.0f, 0.0f});
    Box({-9.0f, 0.0f});

    // The circle reaches from 0 to 2 and just touches the older one, which begins at 2. The older
    // one lies farther off and still comes first, so age decides and not distance.
    EXPECT_EQ(Physics::OverlapCircle({1.0f, 0.0f}, 1.0f), (Found{&old, &young}));
    EXPECT_EQ(Physics::OverlapCircle({1.25f, 0.0f}, 0.75f), (Found{&old, &young})) << "touching counts";
    // From 0.55 to 1.95 it misses both by 0.05.
    EXPECT_EQ(Physics::OverlapCircle({1.25f, 0.0f}, 0.7f), Found{});
    Collider* first[1];
    // With room for a single result the oldest is kept, and the return value counts what was
    // written, not what was there.
    EXPECT_EQ(Physics::OverlapCircle({1.0f, 0.0f}, 1.0f, first), 1);
    EXPECT_EQ(first[0], &old);

    EXPECT_EQ(Physics::OverlapBox({0.0f, 1.0f}, {1.0f, 1.0f}), Found{&young});
    // A beam at 45 degrees passes over the corner of the box, and beside its bounds' corner past the circle.
    EXPECT_EQ(Physics::OverlapBox({1.5f, 1.5f}, {4.0f, 0.2f}, 45.0f), Found{&young});
    // Turned the other way the beam runs along x + y = 3: it ends close to the circle's middle and
    // passes the box at a distance of about 1.4.
    EXPECT_EQ(Physics::OverlapBox({1.5f, 1.5f}, {4.0f, 0.2f}, -45.0f), Found{&old});
    // The sweep's lower edge is at y = 0.4, just below the top of the box at 0.5. The shorter
    // sweep stops with its centre 1.75 away from the box's corner, more than its radius of 1.
    EXPECT_EQ(Physics::SweepCircle({-3.0f, 1.4f}, {1.0f, 1.4f}, 1.0f), Found{&young});
    EXPECT_EQ(Physics::SweepCircle({-3.0f, 1.4f}, {-2.0f, 1.4f}, 1.0f), Found{});

    EXPECT_FLOAT_EQ(old.DistanceTo(young), 1.5f);
    EXPECT_EQ(young.ClosestPoint({5.0f, 0.25f}), (Vector2{0.5f, 0.25f}));
    // A point inside is its own closest point; it is not pushed out to the edge.
    EXPECT_EQ(young.ClosestPoint({0.1f, 0.25f}), (Vector2{0.1f, 0.25f}));
}

TEST_F(Queries, WideOnesKeepTheOrderOfAge) {
    Found boxes;
    // The 40 boxes share 7 places, so many lie exactly on top of each other and position cannot
    // settle the order.
    for (int i = 0; i < 40; ++i) boxes.push_back(&Box({static_cast<float>(i % 7), 0.0f}));
    const auto found = [] { return Physics::OverlapCircle({0.0f, 0.0f}, 500.0f); };
    EXPECT_EQ(found(), boxes);

    // Switching colliders off and on gives their slots in the grid to others.
    SeededRandom random(1);
    for (int round = 0; round < 300; ++round) {
        Collider& box = *boxes[static_cast<size_t>(random.Next(40))];
        box.SetEnabled(!box.IsEnabled());
        // Several switches gather between two checks, so a query meets more than one change at a
        // time.
        if (round % 7 != 0) continue;
        Found expected = boxes;
        // Age means the order of creation: a box that was switched off and on goes back to its old
        // rank, not to the end.
        std::erase_if(expected, [](const Collider* collider) { return !collider->IsEnabled(); });
        ASSERT_EQ(found(), expected) << round;
    }
}

TEST_F(Queries, SeeEveryChangeOfTheSameFrame) {
    SceneNode& chest = SceneNode::Create("Chest");
    SceneNode& lid = SceneNode::Create("Lid", &chest);
    auto& box = lid.Add<BoxCollider>();
    const auto foundAt = [](float x) { return !Physics::OverlapCircle({x, 0.0f}, 0.1f).empty(); };
    EXPECT_TRUE(foundAt(0.0f));

    // The parent moves, not the node with the collider, and the very next query must notice.
    chest.SetPosition({50.0f, 0.0f});
    EXPECT_FALSE(foundAt(0.0f));
    EXPECT_TRUE(foundAt(50.0f));

    EXPECT_FALSE(foundAt(51.0f));
    // The box grows to 3 units and reaches from 48.5 to 51.5, so x = 51 is now inside. The
    // negative scale mirrors it, but its size must stay positive.
    chest.SetLocalScale({-3.0f, 1.0f});
    chest.SetRotation(45.0f);
    EXPECT_TRUE(foundAt(51.0f)) << "it grows with its parents and never turns";
    EXPECT_EQ(box.WorldBounds().Size(), (Vector2{3.0f, 1.0f}));

    chest.SetActive(false);
    EXPECT_FALSE(foundAt(50.0f));
    chest.SetActive(true);
    box.SetEnabled(false);
    EXPECT_FALSE(foundAt(50.0f));
    box.SetEnabled(true);
    EXPECT_TRUE(foundAt(50.0f));
    chest.Destroy();
    EXPECT_FALSE(foundAt(50.0f)) << "gone at once, though its memory lives on to the end of the frame";
}

// The cells must never hide anything, wherever it is, however large, and after any move.
TEST_F(Queries, FindTheSameAsTestingEveryCollider) {
    Random::Seed(7);
    std::vector<Collider*> all;
    const auto somewhere = [] { return Vector2{Random::Range(-70.0f, 70.0f), Random::Range(-55.0f, 55.0f)}; };
    for (int i = 0; i < 600; ++i) {
        // Every fiftieth is a box 20 units wide, far larger than the others.
        const float size = i % 50 == 0 ? 20.0f : Random::Range(0.2f, 6.0f);
        if (i % 2) all.push_back(&Circle(somewhere(), size * 0.5f));
        else all.push_back(&Box(somewhere(), {size, Random::Range(0.2f, 6.0f)}));
    }
    // One collider far away from the rest; round 0 asks at that very place.
    all[3]->Node().SetPosition({1e9f, 3.0f});

    for (int round = 0; round < 200; ++round) {
        // Moves 40 of them before the query, so that it works on places that have just changed.
        for (int i = 0; i < 40; ++i) all[static_cast<size_t>(Random::Range(0, 600))]->Node().SetPosition(somewhere());
        const Vector2 center = round == 0 ? Vector2{1e9f, 3.0f} : somewhere();
        const float radius = round % 10 == 0 ? 58.0f : Random::Range(0.1f, 5.0f);
        Found expected;
        for (Collider* collider : all) {
            // The plain rule that the query must match. Going through the list in order of
            // creation gives the expected order too.
            if (Distance(collider->ClosestPoint(center), center) <= radius) expected.push_back(collider);
        }
        ASSERT_EQ(Physics::OverlapCircle(center, radius), expected) << "round " << round;

        const Vector2 to = center + Vector2{Random::Range(-9.0f, 9.0f), Random::Range(-9.0f, 9.0f)};
        std::set<Collider*> crossed, sampled;
        for (const Hit& hit : Physics::Line(center, to)) crossed.insert(hit.collider);
        const Bounds around = Bounds::Around(center, to);
        for (Collider* collider : all) {
            const Shape shape = collider->WorldShape();
            // Just saves time: a shape whose bounds miss those of the line cannot hold a point of
            // it.
            if (!shape.Box().Overlaps(around)) continue;
            for (int i = 0; i <= 100 && !sampled.contains(collider); ++i) {
                if (shape.Touches(Math::Lerp(center, to, static_cast<float>(i) * 0.01f))) sampled.insert(collider);
            }
        }
        // Compared in one direction alone. The line may clip a corner between two of the 101
        // points, so it can rightly report more than the samples found, but never less.
        for (Collider* collider : sampled) ASSERT_TRUE(crossed.contains(collider)) << "round " << round;
    }
}

TEST_F(Queries, LinesReportWhatTheyCrossNearestFirst) {
    // Created in another order than the line meets them, so that age cannot pass for distance.
    BoxCollider& far = Box({5.0f, 0.0f});
    CircleCollider& near = Circle({2.0f, 0.6f}, 1.0f);
    BoxCollider& around = Box({0.0f, 0.0f}, {2.0f, 2.0f});

    const auto hits = Physics::Line({0.0f, 0.0f}, {4.5f, 0.0f});
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider, &around);
    EXPECT_EQ(hits[0].distance, 0.0f) << "it contains the start";
    EXPECT_EQ(hits[1].collider, &near);
    // At y = 0 the circle reaches 0.8 to either side of x = 2, as 0.6 and 0.8 make the radius of
    // 1, so the line enters at 1.2. The normal points from the centre to that spot.
    EXPECT_NEAR(hits[1].distance, 1.2f, 1e-5f);
    EXPECT_NEAR(hits[1].normal.x, -0.8f, 1e-5f);
    EXPECT_NEAR(hits[1].normal.y, -0.6f, 1e-5f);
    EXPECT_EQ(hits[2].collider, &far);
    // The line ends exactly on the box's side at 4.5, and touching it with its end counts.
    EXPECT_NEAR(hits[2].point.x, 4.5f, 1e-5f);
    EXPECT_EQ(hits[2].normal, (Vector2{-1.0f, 0.0f}));
}

TEST_F(Queries, LinesThroughFixedCollidersIgnoreBodies) {
    BoxCollider& wall = Box({5.0f, 0.0f});
    // It stands in the way all the time but has a body, so it must not turn up in any of the
    // answers.
    Circle({2.0f, 0.0f}, 0.5f).Node().Add<PhysicsBody>();
    CircleCollider& statue = Circle({3.0f, 0.0f}, 0.5f);
    const auto met = [] {
        Found found;
        for (const Hit& hit : Physics::LineThroughFixed({0.0f, 0.0f}, {9.0f, 0.0f})) found.push_back(hit.collider);
        return found;
    };
    EXPECT_EQ(met(), (Found{&statue, &wall}));
    // A collider becomes movable by getting a body later on, and the query must drop it at once.
    statue.Node().Add<PhysicsBody>();
    EXPECT_EQ(met(), Found{&wall}) << "it came to life";
    // Moving a fixed collider and switching it off must show as well; neither may be hidden by
    // what earlier queries found.
    wall.Node().SetPosition({5.0f, 4.0f});
    EXPECT_EQ(met(), Found{});
    wall.Node().SetPosition({5.0f, 0.0f});
    wall.SetEnabled(false);
    EXPECT_EQ(met(), Found{});
}

// A thing that flew into a wall stands on its surface, give or take a rounding error, and must be able to leave.
TEST_F(Queries, LinesLeaveTheSurfaceTheyStartOn) {
    Box({40.0f, 0.0f}, {0.1f, 30.0f});
    Circle({-40.0f, 0.0f}, 3.3f);
    for (int i = 0; i < 200; ++i) {
        const Vector2 start{0.013f * static_cast<float>(i), 0.7f};
        // The target behind the surface: beyond the thin wall on the right, or inside the circle
        // on the left. The changing starts and slopes round the hit point differently, now just
        // outside, now just inside.
        const Vector2 wall = i % 2 ? Vector2{41.0f, static_cast<float>(i) * 0.05f} : Vector2{-38.0f, 1.0f};
        const auto hits = Physics::Line(start, wall);
        ASSERT_EQ(hits.size(), 1u);
        // Going back, the surface it stands on is no obstacle.
        EXPECT_TRUE(Physics::Line(hits[0].point, start).empty()) << i;
        const auto onward = Physics::Line(hits[0].point, wall);
        ASSERT_EQ(onward.size(), 1u) << i;
        // Going on into it, the same surface stops the line at once, so the way out is not a way
        // through.
        EXPECT_EQ(onward[0].distance, 0.0f);
    }
}

TEST_F(Queries, CastsStopAtWhatIsInTheWay) {
    BoxCollider& hero = Box({0.0f, 0.0f}, {0.8f, 0.8f});
    BoxCollider& monster = Box({3.0f, 0.5f});
    CircleCollider& ally = Circle({0.0f, 4.0f}, 0.5f);
    CircleCollider& spring = Circle({2.0f, 0.0f}, 0.5f);
    // The spring lies right in the hero's way, but triggers do not stop a cast.
    spring.SetTrigger(true);

    auto hits = Cast(hero, {5.0f, 0.0f});
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_EQ(hits[0].collider, &monster);
    // The monster's side is at 2.5 and the hero's at 0.4, which leaves 2.1. The shorter cast below
    // goes 2.0 and ends before it.
    EXPECT_NEAR(hits[0].distance, 2.1f, 1e-5f);
    EXPECT_EQ(hits[0].normal, (Vector2{-1.0f, 0.0f}));
    EXPECT_TRUE(Cast(hero, {2.0f, 0.0f}).empty()) << "not that far";

    // The corner of the hero's box meets the round side of the ally.
    hero.Node().SetPosition({0.7f, 0.0f});
    hits = Cast(hero, {0.0f, 9.0f});
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_EQ(hits[0].collider, &ally);
    EXPECT_NEAR(hits[0].distance, 3.2f, 1e-5f) << "4 − 0.4 − 0.4, for a corner 0.3 beside the centre";
    // The corner touches 0.3 right of the ally's centre and 0.4 below it; divided by the radius of
    // 0.5 this gives the normal.
    EXPECT_NEAR(hits[0].normal.x, 0.6f, 1e-4f);
    EXPECT_NEAR(hits[0].normal.y, -0.8f, 1e-4f);
}

TEST_F(Queries, EndEvenFarOutsideOfTheWorld) {
    // Floats are 2,048 apart at this distance, so the centre plus or minus half a unit rounds back
    // to the centre. The query must still come to an end and find the box there.
    const BoxCollider& lost = Box({3e10f, -3e10f});
    EXPECT_EQ(Physics::OverlapCircle({3e10f, -3e10f}, 1.0f), std::vector<Collider*>{const_cast<BoxCollider*>(&lost)});
}

// Two boxes of the same size in different positions: a move is blocked if it leads deeper into the
// other one, and free if it leads out or along. This way a body that already overlaps another can
// still get away.
TEST_F(Queries, NobodyIsLockedIn) {
    BoxCollider& hero = Box({0.0f, 0.0f});
    BoxCollider& monster = Box({0.0f, 0.0f});
    struct Case {
        Vector2 monsterAt, movement;
        bool blocked;
        const char* why;
    };
    const Case cases[] = {
        {{1.0f, 0.0f}, {0.1f, 0.0f}, true, "touching, straight into it"},
        {{1.0f, 0.0f}, {-0.1f, 0.0f}, false, "touching, away"},
        {{1.0f, 0.0f}, {0.0f, 0.1f}, false, "touching, along its side"},
        {{0.7f, 0.1f}, {0.1f, 0.0f}, true, "overlapping, deeper"},
        {{0.7f, 0.1f}, {0.1f, 0.1f}, true, "overlapping, deeper at a slant"},
        {{0.7f, 0.1f}, {-0.01f, 0.0f}, false, "overlapping, out"},
        {{0.7f, 0.1f}, {0.0f, -0.1f}, false, "overlapping, no deeper"},
        {{0.0f, 0.0f}, {0.1f, 0.0f}, false, "one on top of the other: every way leads out"},
        {{2.0f, 1.0f}, {3.0f, 0.0f}, false, "past it, side along side"},
    };
    for (const Case& c : cases) {
        monster.Node().SetPosition(c.monsterAt);
        const auto hits = Cast(hero, c.movement);
        EXPECT_EQ(!hits.empty(), c.blocked) << c.why;
        // The query for one given pair must come to the same verdict as the one that searches the
        // world.
        EXPECT_EQ(Physics::CastAgainst(hero, c.movement, monster).has_value(), c.blocked) << c.why;
        if (!hits.empty()) {
            // The blocked cases begin in contact, so no way is left to go, and the monster is on
            // the right, so the normal points left.
            EXPECT_EQ(hits[0].distance, 0.0f) << c.why;
            EXPECT_EQ(hits[0].normal, (Vector2{-1.0f, 0.0f})) << c.why;
        }
    }
}

}  // namespace
