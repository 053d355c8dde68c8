// Where springs, chests, crystals, the teacher and the altar stand.
#include <gtest/gtest.h>

#include "Battle/Features/CaveFeatures.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Battle/Units/EnemyLocomotion.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

namespace {

constexpr uint32_t Caves = 12;  // all of this holds in a thousand, too

class CaveFeaturesTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // Makes the cave of a seed up to the state in which it is played: generated frame by frame,
    // then given its shop, then repaired. The repair comes last because it has to see what is
    // already there. A map returned earlier is gone with the old world.
    static BattleMap& Generate(uint32_t seed) {
        World::Reset();
        Random::Seed(seed);
        BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        map.SetFeatureMakers(CaveFeatures::Makers());
        const RoutineHandle making = map.Start(map.GenerateWithProgress(nullptr));
        while (making.IsRunning()) SceneFrame();
        map.SpawnNpcShops(1);
        map.ValidateAndRepairStructure();
        return map;
    }
};

// What each kind needs: how many there are, how much open floor around its middle, how much room from others.
struct Kind {
    const char* prefix;
    // Both ends are allowed: a cave with 3 springs passes, one with 4 does not.
    int fewest, most;
    // A clearance of 0 skips the look at the floor. Bodies are added up for a pair: a spring (6)
    // and a chest (1.3) must be at least 7.3 apart, two springs 12.
    float clearance, body;
};
constexpr Kind Kinds[] = {{"RuneSpring", 1, 3, 6.0f, 6.0f},
                          {"TreasureChest", 3, 12, 1.5f, 1.3f},
                          {"CrystalNode", 1, 12, 0.0f, 1.0f},
                          {"NpcShop", 1, 1, 1.5f, 2.0f},
                          {"SpellingAltar", 1, 1, 1.9f, 2.0f}};

TEST_F(CaveFeaturesTest, NothingStandsInAWallOrInSomethingElse) {
    for (uint32_t seed = 1; seed <= Caves; ++seed) {
        SCOPED_TRACE(seed);
        BattleMap& map = Generate(seed);
        struct Place {
            Vector2 at;
            float body;
            std::string name;
        };
        // Filled across all kinds, so that a chest is held against the springs before it as well
        // as against other chests.
        std::vector<Place> places;
        for (const Kind& kind : Kinds) {
            const auto nodes = map.Node().ChildrenByPrefix(kind.prefix);
            EXPECT_GE(static_cast<int>(nodes.size()), kind.fewest) << kind.prefix;
            EXPECT_LE(static_cast<int>(nodes.size()), kind.most) << kind.prefix;
            for (const SceneNode* node : nodes) {
                const Vector2 at = node->Position();
                EXPECT_NE(map.EstimateWalkPathDistance(map.GetStartPosition(), at), CaveGrid::Unreachable);
                // Looks at rings from the outside inwards, 36 points on each, 10 degrees apart. A
                // clearance of 1.5 gives rings of 1.5, 1.0 and 0.5.
                for (float radius = kind.clearance; radius > 0.0f; radius -= 0.5f) {
                    for (int i = 0; i < 36; ++i) {
                        const Vector2 edge = at + Math::DirectionOf(static_cast<float>(i) * 10.0f) * radius;
                        // An obstacle passes because a thing may block the very ground it stands
                        // on. What fails is ground that is neither walkable nor under an obstacle.
                        EXPECT_TRUE(map.IsWalkableForMovement(edge) || map.IsBlockedByObstacle(edge)) << node->Name();
                    }
                }
                // The thing itself is added after this loop, so it is never measured against
                // itself and each pair is looked at once.
                for (const Place& other : places) {
                    EXPECT_GE(Distance(at, other.at), kind.body + other.body) << node->Name() << " in " << other.name;
                }
                places.push_back({at, kind.body, node->Name()});
            }
        }
    }
}

// Monsters walk straight while nothing is in between, else along the path. The altar often stands in the middle of a
// hall.
TEST_F(CaveFeaturesTest, ChasesLeadAroundTheAltar) {
    for (uint32_t seed = 1; seed <= Caves; ++seed) {
        BattleMap& map = Generate(seed);
        const Vector2 altar = map.Node().ChildrenByPrefix("SpellingAltar").at(0)->Position();
        // Draws points within 9 units of the altar until one is walkable. It relies on there being
        // such ground, as it has no limit on tries.
        const auto sample = [&] {
            for (;;) {
                const Vector2 pos = altar + Random::InsideUnitCircle() * 9.0f;
                if (map.IsWalkableForMovement(pos)) return pos;
            }
        };
        for (int i = 0; i < 40; ++i) {
            const Vector2 from = sample(), goal = sample();
            // A monster gets 40 units of walking in steps of 0.08, about 500 steps. Start and goal
            // are at most 18 apart, which leaves plenty for a detour but ends a walk that is stuck
            // or goes in circles.
            constexpr float Step = 0.08f;
            // New for each pair, so that nothing remembered from the last chase helps or hinders
            // this one.
            EnemyLocomotion legs;
            Vector2 mover = from;
            for (float left = 40.0f; left > 0.0f && Distance(mover, goal) > 0.2f; left -= Step) {
                mover = legs.Execute(EnemyLocomotion::Mode::Chase, mover, goal, {}, Step, &map).Position;
                // Leaving the walkable ground ends the whole test at once, while a goal that is
                // missed is noted below and the next pair goes on.
                ASSERT_TRUE(map.IsWalkableForMovement(mover));
            }
            EXPECT_LE(Distance(mover, goal), 0.2f)
                << "from " << from.x - altar.x << "," << from.y - altar.y << " to " << goal.x - altar.x << ","
                << goal.y - altar.y << " of the altar in cave " << seed;
        }
    }
}

// Even when the chests on the way have been opened, there is help near every boss, and no boss blocks it.
TEST_F(CaveFeaturesTest, BossesKeepAwayFromSpringsTheAltarAndTheTeacher) {
    using namespace BossSpawnDistanceRules;
    using enum TileTag;
    constexpr float Nearby = 50.0f;
    for (uint32_t seed = 1; seed <= Caves; ++seed) {
        SCOPED_TRACE(seed);
        BattleMap& map = Generate(seed);
        const Vector2 start = map.GetStartPosition();
        Vector2 player = start;
        for (int task = 0; task < 5; ++task) {
            // The ring lies around the player, who stands where the last boss was, while the
            // length of the path is counted from the start of the cave.
            const Vector2 boss = map.PickWalkablePositionInRingWithMinPathDistance(
                player, EuclideanMin(task), EuclideanMax(task), start, MinPathFromStart(task));
            // Chests may be closer to a boss than the rest: 4 units are enough for them, against 8
            // for the altar, springs and the shop.
            for (const TileTag tag : {SpellingAltar, RuneSpring, ShopZone})
                EXPECT_FALSE(map.IsNearTagged(boss, 8.0f, tag));
            EXPECT_FALSE(map.IsNearTagged(boss, 4.0f, ChestZone));
            // The first call may have to add something. The second must be content with that,
            // which the number of chest tags before and after it shows.
            EXPECT_TRUE(map.EnsureSupplyNear(boss, Nearby));
            const int chests = map.CountTag(ChestZone);
            EXPECT_TRUE(map.EnsureSupplyNear(boss, Nearby));
            EXPECT_EQ(map.CountTag(ChestZone), chests) << "one is enough";

            // Emptied before the next boss is placed, so that later tasks can't count on the
            // chests of earlier ones and help has to be found or added again.
            for (const SceneNode* chest : map.Node().ChildrenByPrefix("")) {
                if (Distance(chest->Position(), boss) < Nearby) map.MarkChestEmptied(chest->Position());
            }
            // The margin of 2 units keeps clear of the rim, where a chest just outside the emptied
            // circle could still count as near.
            EXPECT_FALSE(map.IsNearTagged(boss, Nearby - 2.0f, ChestZone));
            player = boss;
        }
    }
}

}  // namespace
