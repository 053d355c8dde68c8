/*
 * Tests how monsters and companions decide where to go and how walls limit sight and shots. Each
 * test starts from an empty world with a fixed random seed and calls the movement classes
 * directly, without running a game loop. The brains and the companion's locomotion remember
 * earlier calls, so the order of calls within a test is part of what is tested.
 */
#include <gtest/gtest.h>

#include "Battle/Units/CompanionLocomotion.h"
#include "Battle/Units/EnemyCombatBrain.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Engine/Base/Random.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

namespace {

using Mode = EnemyLocomotion::Mode;

class UnitMovementTest : public testing::Test {
protected:
    void SetUp() override { World::Reset(), Random::Seed(7); }
    void TearDown() override { World::Reset(); }
};

TEST_F(UnitMovementTest, StepsAreAsLongAsAskedAndRecoilRunsOut) {
    EnemyLocomotion locomotion;
    // The target is 5 units away, but the step is cut to 0.5. A target at almost no distance gives
    // no step at all, and a kiting step follows the given direction, whose length of 2 does not
    // matter.
    EXPECT_NEAR(locomotion.Execute(Mode::Chase, {}, {3, 4}, {}, 0.5f, nullptr).MoveDelta.Length(), 0.5f, 1e-5f);
    EXPECT_FALSE(locomotion.Execute(Mode::Chase, {}, {0.00005f, 0}, {}, 0.5f, nullptr).Moved);
    EXPECT_EQ(locomotion.Execute(Mode::Kite, {}, {}, {0, 2}, 0.5f, nullptr).Position, Vector2(0, 0.5f));
    EXPECT_FALSE(locomotion.Execute(Mode::None, {}, {3, 4}, {1, 0}, 0.5f, nullptr).Moved);

    const auto& body = SceneNode::Create("Unit").Add<PhysicsBody>();
    Vector2 recoil{10, 0};
    // The recoil is used up call by call: each share is 0.8 of the one before, so 0.2 is followed
    // by 0.16 and 0.128. A rest as small as 0.09 is dropped, which ends the motion.
    const float shares[] = {0.2f, 0.16f, 0.128f};
    for (const float share : shares) {
        EXPECT_NEAR(EnemyLocomotion::ConsumeRecoilDelta(recoil, &body, nullptr).x, share, 1e-5f);
    }
    recoil = {0.09f, 0};
    EXPECT_EQ(EnemyLocomotion::ConsumeRecoilDelta(recoil, &body, nullptr), Vector2());
}

TEST_F(UnitMovementTest, AMeleeMonsterNoticesChasesAndLosesInterest) {
    TestUnit& player = TestUnit::Create(BattleUnit::Kind::Player, {});
    TestUnit& friendNearby = TestUnit::Enemy({11, 1});
    EnemyCombatBrain brain;
    // The player stands at the origin, so x serves as both the monster's position and its
    // distance.
    const auto decide = [&](float x, bool reach = false) {
        return brain.TickMelee({x, 0}, &player, 10, x, reach, 2.25f).State;
    };
    EXPECT_EQ(decide(30), EnemyAiState::Idle);
    EXPECT_EQ(decide(9.9f), EnemyAiState::Chase);
    EXPECT_EQ(decide(9.8f), EnemyAiState::Chase);
    // The friend is alerted when the chase begins and not again on the second chasing tick.
    EXPECT_EQ(friendNearby.alerts, 1);
    EXPECT_EQ(decide(0.9f, true), EnemyAiState::Attack);

    EXPECT_EQ(decide(11), EnemyAiState::Idle);
    EXPECT_FALSE(brain.WasAggro());
    float chaseRange = 10;
    TestUnit& self = TestUnit::Enemy({11, 0});
    brain.AlertFromDamage(self, chaseRange, &player);
    // The range grows to the distance of 11 plus the old 10, so that a hit from outside the range
    // can start a chase.
    EXPECT_EQ(chaseRange, 21);
    EXPECT_TRUE(brain.ForceAggro);
    // The player is too far away even for the forced chase, which is therefore given up and its
    // flag cleared.
    EXPECT_EQ(decide(30), EnemyAiState::Idle);
    EXPECT_FALSE(brain.ForceAggro);
}

TEST_F(UnitMovementTest, ARangedMonsterKeepsItsDistanceWithoutTrembling) {
    TestUnit& player = TestUnit::Create(BattleUnit::Kind::Player, {});
    EnemyCombatBrain brain;
    const auto decide = [&](float x) { return brain.TickRangedKite({x, 0}, &player, 20, 12, 8, x); };
    EXPECT_EQ(decide(14).MoveMode, Mode::Chase);
    // Both limits have some slack, so the answer depends on the previous state. An approach begun
    // at 14 goes on below 12, while a strafing monster does not approach again at 11.9. A retreat
    // begun at 7.9 likewise goes on at 8.9.
    EXPECT_EQ(decide(11.5f).MoveMode, Mode::Chase);
    EXPECT_EQ(decide(10.9f).Direction.x, 0);  // strafes
    EXPECT_EQ(decide(11.9f).MoveMode, Mode::Kite);
    EXPECT_EQ(decide(7.9f).Direction, Vector2(1, 0));
    EXPECT_EQ(decide(8.9f).Direction, Vector2(1, 0));

    // At a wall a retreating monster stands still, and a strafing one turns round.
    const EnemyLocomotion::MoveResult pushedAside{{8.9f, 0.1f}, {0, 0.1f}, true};
    EXPECT_FALSE(brain.Judge(decide(8.9f), pushedAside, 0.1f).Moved);
    EXPECT_FALSE(decide(8.9f).WantsMove);
    const Vector2 side = decide(10).Direction;
    // A strafing step that led nowhere makes the next decision take the opposite side.
    brain.Judge(decide(10), EnemyLocomotion::IdleAt({10, 0}), 0.1f);
    EXPECT_EQ(decide(10).Direction, -side);
}

TEST_F(UnitMovementTest, WallsHideAndStopButUnitsDoNot) {
    TestUnit::Enemy({2, 0});
    EXPECT_TRUE(ProjectileLinecastHelper::HasClearLineOfSight({}, {8, 0}));
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{5, 0});
    wall.Add<BoxCollider>();
    // The wall's centre is at 5 and its near face at 4.5, which is where the line is stopped.
    // Passing the wall as the third argument leaves it out of the check.
    EXPECT_EQ(ProjectileLinecastHelper::TryGetWallBlockPoint({}, {8, 0}), Vector2(4.5f, 0));
    EXPECT_TRUE(ProjectileLinecastHelper::HasClearLineOfSight({}, {8, 0}, &wall));
    // The nearer limit wins: a range of 3 ends before the wall, a range of 7 ends at it.
    EXPECT_EQ(ProjectileLinecastHelper::ClipEndToWallOrRange({}, {8, 0}, 3), Vector2(3, 0));
    EXPECT_EQ(ProjectileLinecastHelper::ClipEndToWallOrRange({}, {8, 0}, 7), Vector2(4.5f, 0));
}

TEST_F(UnitMovementTest, CompanionsFanOutBehindTheLeaderAndCatchUp) {
    CompanionLocomotion ally;
    ally.TrackLeader({}, {1, 0});
    // A single companion goes 2.25 units straight behind the leader. With three, the first stands
    // about 0.19 radians to one side; which side is left open by the absolute value.
    EXPECT_EQ(ally.ResolveFormationGoal({}, 0, 1, nullptr, {}), Vector2(-2.25f, 0));
    const Vector2 first = ally.ResolveFormationGoal({}, 0, 3, nullptr, {});
    EXPECT_NEAR(std::atan2(std::fabs(first.y), -first.x), 0.19f, 1e-4f);

    // Dividing the step by the fixed time step gives a speed that can be compared with the base
    // speed of 5.
    const auto speed = [&](float distToGoal, float distToLeader, CompanionLocomotion::Intent intent) {
        return ally.Move({}, {distToGoal, 0}, 5, distToLeader, intent, nullptr).MoveDelta.x / Clock::FixedDelta;
    };
    using Intent = CompanionLocomotion::Intent;
    // Near its goal a follower slows down in proportion: 1.55 × 5 × 2 / 2.8 is about 5.5. Far from
    // the leader it runs at 2.45 × 5 = 12.25, and within 0.38 of the goal a pursuer stands still.
    EXPECT_NEAR(speed(2, 3, Intent::FollowFormation), 1.55f * 5 * 2 / 2.8f, 1e-3f);
    EXPECT_NEAR(speed(5, 10, Intent::FollowFormation), 2.45f * 5, 1e-3f);
    EXPECT_NEAR(speed(12, 0, Intent::PursueTarget), 2.35f * 5, 1e-3f);
    EXPECT_EQ(speed(0.38f, 0, Intent::PursueTarget), 0);

    // After the leader has turned round, companions are soon behind it again.
    for (int i = 0; i < 50; ++i) ally.TrackLeader({}, {-1, 0});
    // The goal has moved to the other side of the leader; the small tolerance allows for a heading
    // that has not quite arrived.
    EXPECT_LT(Distance(ally.ResolveFormationGoal({}, 0, 1, nullptr, {}), {2.25f, 0}), 0.01f);
}

}  // namespace
