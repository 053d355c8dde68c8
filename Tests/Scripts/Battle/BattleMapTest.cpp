/*
 * Checks the cave from the bare grid up to walking, boss places and knockbacks on a generated map.
 * Draw builds tiny grids by hand, Layout makes only the grid of a seed, and Generate runs the
 * whole generation frame by frame in the world. The random generator is seeded before a cave is
 * made, so a failing seed can be repeated. Tests that make many maps reset the world between them.
 */
#include <gtest/gtest.h>

#include "Battle/Map/BattleMap.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Battle/Map/CaveTileArt.h"
#include "Battle/Units/BattleGridPathNavigator.h"
#include "Battle/Units/CombatKnockback.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

// A small cave drawn by hand: '#' is rock. Cells are 4 units wide, the first row is the top one.
static CaveGrid Draw(std::vector<std::string> rows) {
    // The cave is centred on the origin and y points up, so a row's lower edge is counted from the
    // top with row + 1. In a drawing of 4 by 3 cells, column 2 of row 1 begins at x = -8 + 8 = 0
    // and y = 6 - 8 = -2. All rows must be as long as the first.
    const Vector2 size{4.0f * static_cast<float>(rows[0].size()), 4.0f * static_cast<float>(rows.size())};
    std::vector<Rect> floors;
    for (size_t row = 0; row < rows.size(); ++row) {
        for (size_t column = 0; column < rows[row].size(); ++column) {
            if (rows[row][column] == '#') continue;
            floors.push_back({-size.x / 2.0f + 4.0f * static_cast<float>(column),
                              size.y / 2.0f - 4.0f * static_cast<float>(row + 1), 4.0f, 4.0f});
        }
    }
    return CaveGrid(size, 4.0f, floors);
}

TEST(CaveGridTest, UnitsMayStepALittleIntoWalls) {
    const CaveGrid grid = Draw({"####", "##.#", "####"});  // the open cell covers 0..4 and -2..2
    EXPECT_TRUE(grid.IsWalkableForMovement({2.0f, 0.0f}, 0.19f));
    // The limit lies between 0.75 and 0.77, which fits 0.19 of a cell 4 units wide, 0.76. The same
    // depth holds on the other sides, and with 0 there is none.
    EXPECT_TRUE(grid.IsWalkableForMovement({-0.75f, 0.0f}, 0.19f));
    EXPECT_FALSE(grid.IsWalkableForMovement({-0.77f, 0.0f}, 0.19f));
    EXPECT_TRUE(grid.IsWalkableForMovement({4.75f, 1.0f}, 0.19f));
    EXPECT_TRUE(grid.IsWalkableForMovement({1.0f, -2.75f}, 0.19f));
    EXPECT_FALSE(grid.IsWalkableForMovement({-0.5f, 2.5f}, 0.19f));  // only across the corner
    EXPECT_FALSE(grid.IsWalkableForMovement({-0.5f, 0.0f}, 0.0f));
    // Halfway between two cells the even one takes the point.
    EXPECT_EQ(grid.CellAt({-4.0f, 0.0f}), (CaveCell{0, 1}));
    // Cell centres are at -6, -2, 2 and 6. So -4 is halfway between cells 0 and 1 and goes to 0,
    // while 0 is halfway between 1 and 2 and goes to 2.
    EXPECT_EQ(grid.CellAt({0.0f, 0.0f}), (CaveCell{2, 1}));
}

TEST(CaveGridTest, FindsWaysAndKnowsWhereThereIsNone) {
    // The rock in the middle leaves a ring of eight cells, and the fourth column cuts off the
    // three cells on the right.
    const CaveGrid grid = Draw({"...#.", ".#.#.", "...#."});
    std::vector<Vector2> path;
    const Vector2 from = grid.CellCentre({0, 0}), to = grid.CellCentre({2, 2}), cutOff = grid.CellCentre({4, 1});
    ASSERT_TRUE(grid.FindPath(from, to, path));
    // The path holds both ends: five cells, which are four steps of 4 units and match the distance
    // of 16 below.
    EXPECT_EQ(path.size(), 5u);
    // Both ways round the rock are equally long. This pins which one is taken.
    EXPECT_EQ(path[1], grid.CellCentre({1, 0}));
    EXPECT_FALSE(grid.FindPath(from, cutOff, path));
    // A failed search also clears what the last one has left in the path.
    EXPECT_TRUE(path.empty());
    ASSERT_TRUE(grid.FindPath(from, from, path));
    EXPECT_EQ(path.size(), 1u);

    const auto distances = grid.DistancesFrom(from);
    EXPECT_EQ(grid.DistanceAt(distances, to), 16.0f);
    EXPECT_EQ(grid.DistanceAt(distances, cutOff), CaveGrid::Unreachable);
    EXPECT_EQ(grid.LargestArea(), grid.AreaAt({0, 0}));
    EXPECT_EQ(grid.AreaSize(grid.AreaAt({4, 0})), 3);
}

TEST(CaveTileArtTest, WallPiecesDependOnTheCellAlone) {
    EXPECT_EQ(CaveTileArt::PickWallSpriteIndexForMask(3, 20, 7, 9), 14);
    EXPECT_EQ(CaveTileArt::PickWallSpriteIndexForMask(12, 20, 7, 9), 5);
    // 100 × 73856093 wraps to a negative number, whose magnitude decides.
    EXPECT_EQ(CaveTileArt::PickWallSpriteIndexForMask(1, 20, 100, 50), [] {
        // Unsigned numbers wrap without undefined behaviour, and the cast then gives the sign. The
        // magnitude is taken in 64 bits because that of the smallest 32-bit number doesn't fit
        // into 32. The remainder picks one of the four sprites from 15 to 18.
        const auto h = static_cast<int32_t>(100u * 73856093u ^ 83492791u ^ 50u * 19349663u);
        return 15 + static_cast<int>(std::abs(static_cast<int64_t>(h)) % 4);
    }());
}

class BattleMapTest : public testing::Test {
protected:
    // Resources are started anew for each test, because one of them points them at a folder
    // without pictures.
    void SetUp() override {
        World::Reset();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // Makes the whole map of a seed, pictures included, and checks on the way that the progress
    // never falls, never rises by more than 0.06 at once and ends at exactly 1.
    BattleMap& Generate(uint32_t seed) {
        Random::Seed(seed);
        BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        float last = 0.0f;
        // The callback refers to a local variable, which is fine only because the loop below waits
        // until the routine has ended.
        const RoutineHandle making = map.Start(map.GenerateWithProgress([&last](float progress) {
            EXPECT_GE(progress, last);
            EXPECT_LE(progress, last + 0.06f) << "the bar jumps";
            last = progress;
        }));
        while (making.IsRunning()) SceneFrame();
        EXPECT_EQ(last, 1.0f);
        map.ValidateAndRepairStructure();
        return map;
    }
    // Only the layout, without pictures.
    static CaveGrid Layout(uint32_t seed) {
        Random::Seed(seed);
        const CaveSettings settings;
        return CaveGrid({settings.mapWidth, settings.mapHeight}, settings.tileWorldSize, DrawCavePlan(settings).floors);
    }
};

TEST_F(BattleMapTest, EveryCaveIsConnected) {
    for (uint32_t seed = 1; seed <= 400; ++seed) {
        const CaveGrid grid = Layout(seed);
        ASSERT_EQ(grid.Columns(), 142);
        ASSERT_EQ(grid.Rows(), 109);
        // The cave is in one piece exactly when its largest area holds all walkable cells.
        EXPECT_EQ(grid.AreaSize(grid.LargestArea()), grid.CountWalkable()) << "seed " << seed;
    }
}

// Thin walls, their ends and joints as well: one floor below and rock over the whole cell, without gaps or overlaps.
TEST_F(BattleMapTest, WallsHaveNoHoles) {
    const CaveTileArt art = CaveTileArt::Load();
    ASSERT_TRUE(art.IsComplete());
    int puzzled = 0;
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        const CaveGrid grid = Layout(seed);
        // The art has one more cell than the grid on each side, so that the outermost floors get
        // their walls as well. Art cell 1 belongs to grid cell 0, hence the column - 1 and row - 1
        // below.
        for (int row = 0; row < grid.Rows() + 2; ++row) {
            for (int column = 0; column < grid.Columns() + 2; ++column) {
                int nearby = 0;
                // Counts the open cells among the nine around and including this one. For column 5
                // these are the grid's columns 3 to 5, with 4 in the middle.
                for (int i = 0; i < 9; ++i) nearby += grid.IsWalkable(column - 2 + i % 3, row - 2 + i / 3);
                float floor = 0.0f, rock = 0.0f;
                int pieces = 0;
                // Adds up the areas of the parts as shares of the cell, floor and rock apart. A
                // gap makes the sum less than 1 and an overlap more.
                art.PlaceCell(grid, column, row, [&](const SpritePtr& sprite, const Rect& part, float depth) {
                    ASSERT_TRUE(sprite);
                    (depth == CaveTileArt::FloorDepth ? floor : rock) += part.width * part.height;
                    if (depth == CaveTileArt::WallDepth) ++pieces;
                });
                const bool open = grid.IsWalkable(column - 1, row - 1);
                // Open cells have no rock, and neither has rock without any open cell around it.
                // All other cells are covered exactly once.
                EXPECT_FLOAT_EQ(rock, open || nearby == 0 ? 0.0f : 1.0f);
                // The floor may be missing only under a closed cell that is covered by a single
                // wall piece or none.
                EXPECT_TRUE(floor == 1.0f || (!open && pieces <= 1));
                puzzled += pieces > 1;
            }
        }
    }
    // Makes sure that the caves really had walls put together from several pieces, without which
    // the checks above would say little.
    EXPECT_GT(puzzled, 100);
}

TEST_F(BattleMapTest, AGeneratedMapCanBePlayed) {
    BattleMap& map = Generate(5);
    ASSERT_TRUE(map.HasCaveMovementGrid());
    EXPECT_EQ(BattleMapCache::Current(), &map);
    const Vector2 start = map.GetStartPosition();
    EXPECT_TRUE(map.IsWalkableForMovement(start));
    EXPECT_EQ(map.CountTag(TileTag::Wall), 4);
    EXPECT_GE(map.CountTag(TileTag::Junction), 11);
    EXPECT_EQ(map.RiskFactor01(start), 0.0f);
    // No cell is that far from the start, so the search has to report a failure rather than some
    // other place.
    EXPECT_FALSE(map.TryPickWalkableInRingFromStart(5000.0f, 6000.0f, false));

    // A walker finds its way from one end to the other, never through rock.
    Vector2 walker = start;
    const CavePlan& plan = map.Plan();
    // Heads for the last dead end, or for the middle of the last floor if the cave has none.
    const Vector2 goal = plan.deadEnds.empty() ? plan.floors.back().Center() : plan.deadEnds.back();
    BattleGridPathNavigator navigator;
    // At 0.2 units a step the walker may go 1200 units. Without a next step it stays where it is,
    // so being stuck uses up the steps and fails below.
    for (int step = 0; step < 6000 && Distance(walker, goal) > 1.0f; ++step) {
        walker = navigator.MoveStep(&map, walker, goal, 0.2f, 0.02f).value_or(walker);
        ASSERT_TRUE(map.IsWalkableForMovement(walker));
    }
    EXPECT_LE(Distance(walker, goal), 1.0f);
}

// Without tile pictures there are no paths through the cave, but the run goes on.
TEST_F(BattleMapTest, ACaveWithoutPicturesCanBePlayed) {
    Resources::Start(Folders::TemporaryCache() + "/NoPictures");
    Random::Seed(5);
    BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
    const RoutineHandle making = map.Start(map.GenerateWithProgress({}));
    while (making.IsRunning()) SceneFrame();
    map.ValidateAndRepairStructure();

    ASSERT_FALSE(map.HasCaveMovementGrid());
    const Vector2 start = map.GetStartPosition();
    // Without a grid the start is taken from the plan as it is.
    EXPECT_EQ(start, map.Plan().start);
    EXPECT_TRUE(map.IsWalkableForMovement(start));
    // A point near the upper edge of the map is still refused, so the lack of a grid doesn't open
    // everything.
    EXPECT_FALSE(map.IsWalkableForMovement({0.0f, 216.0f}));
    EXPECT_EQ(map.CountTag(TileTag::SpellingAltar), 1);
    BattleGridPathNavigator navigator;
    EXPECT_TRUE(navigator.MoveStep(&map, start, start + Vector2(3.0f, 0.0f), 0.2f, 0.02f));
    EXPECT_GE(Distance(start, map.PickWalkablePositionInRingWithMinPathDistance(start, 120.0f, 160.0f, start, 175.0f)),
              120.0f);
}

// Around corners, out of a wall's edge and into one, at any speed, in little more than the time that the path takes.
TEST_F(BattleMapTest, EveryChaseArrives) {
    constexpr float StepTime = 0.02f;
    BattleMap& map = Generate(5);
    // Draws points until one is walkable and lies in a wall's edge or on open floor, as asked. The
    // scatter of up to 3 units is what brings points into the walls.
    const auto sample = [&map](bool inWall) {
        for (;;) {
            const Vector2 pos = map.SamplePointFromWalkable() + Random::InsideUnitCircle() * (inWall ? 3.0f : 0.0f);
            const auto cell = map.TryWorldToCaveCell(pos);
            const bool isWall = cell && !map.GetCaveCellWalkable(cell->x, cell->y);
            if (isWall == inWall && map.IsWalkableForMovement(pos)) return pos;
        }
    };
    for (const float speed : {1.5f, 2.9f, 4.4f, 12.0f, 40.0f, 80.0f}) {
        const float step = speed * StepTime;
        for (int chase = 0; chase < 60; ++chase) {
            // In turn the mover starts inside a wall's edge, the goal lies in one, or both are on
            // open floor.
            const Vector2 from = sample(chase % 3 == 0), goal = sample(chase % 3 == 1);
            const float way = map.EstimateWalkPathDistance(from, goal);
            if (way > 200.0f) continue;
            BattleGridPathNavigator navigator;
            Vector2 mover = from;
            // The budget is the path's length and 16 units more, and each step costs its full
            // length even if the mover stands still. At 80 units/s a step is 1.6, so a way of 40
            // leaves 35 steps. The mover has arrived within one step or 0.2 units, whichever is
            // more, since a fast one can't stop more exactly.
            for (float left = way + 16.0f; left > 0.0f && Distance(mover, goal) > std::max(step, 0.2f); left -= step) {
                mover = navigator.MoveStep(&map, mover, goal, step, StepTime).value_or(mover);
                ASSERT_TRUE(map.IsWalkableForMovement(mover));
            }
            EXPECT_LE(Distance(mover, goal), std::max(step, 0.2f))
                << speed << " units/s from " << from.x << "," << from.y << " to " << goal.x << "," << goal.y;
        }
    }
}

TEST_F(BattleMapTest, BossesAppearFarAwayAndWithinReach) {
    using namespace BossSpawnDistanceRules;
    for (uint32_t seed = 1; seed <= 200; ++seed) {
        BattleMap& map = Generate(seed);
        const Vector2 start = map.GetStartPosition();
        EXPECT_TRUE(map.IsWalkableForMovement(start));
        Vector2 player = start;
        for (int task = 0; task < 5; ++task) {
            // The ring lies around the player, while the path's least length counts from the
            // start. Each boss's place is where the player stands for the next task.
            const Vector2 place = map.PickWalkablePositionInRingWithMinPathDistance(
                player, EuclideanMin(task), EuclideanMax(task), start, MinPathFromStart(task));
            EXPECT_TRUE(map.IsWalkableForMovement(place));
            EXPECT_NE(map.EstimateWalkPathDistance(player, place), CaveGrid::Unreachable);
            EXPECT_GE(Distance(player, place), BossSpawnPlacement::HardMinPlayerDistance)
                << "seed " << seed << " task " << task;
            player = place;
        }
        // This ends the map of this seed, so neither it nor the reference to it may be used
        // afterwards.
        World::Reset();
    }
}

TEST_F(BattleMapTest, NoBossAppearsInsideAnObstacle) {
    using namespace BossSpawnDistanceRules;
    BattleMap& map = Generate(5);
    const Vector2 start = map.GetStartPosition();
    // The two blocks leave only a strip open that reaches 60 units to the left and right of the
    // start, so much of the ring around it is covered.
    for (const float left : {start.x - 1060.0f, start.x + 60.0f})
        map.RegisterObstacle({left, -500.0f, 1000.0f, 1000.0f});
    EXPECT_TRUE(map.IsWalkableForMovement(map.PickWalkablePositionInRingWithMinPathDistance(
        start, EuclideanMin(0), EuclideanMax(0), start, MinPathFromStart(0))));
}

// In the middle of the start hall's lowest row: rock below, floor beside.
static Vector2 PlaceAboveRock(BattleMap& map) {
    // Rows count upwards here, so going down lowers y until the cell beneath is rock. The start
    // must lie in a cell, or value() throws.
    CaveCell cell = map.TryWorldToCaveCell(map.GetStartPosition()).value();
    while (map.GetCaveCellWalkable(cell.x, cell.y - 1)) --cell.y;
    return map.GetCaveCellWorld(cell.x, cell.y);
}

TEST_F(BattleMapTest, KnockbacksPushNobodyIntoRock) {
    BattleMap& map = Generate(5);
    const Vector2 place = PlaceAboveRock(map);
    // The direction counts only by its angle: (0, 2) over 3 units moves 3. (3, -4) over 5 would
    // move (3, -4), but the rock takes the downward part and leaves (3, 0). Straight down nothing
    // moves at all, although there are 2 units of floor left below the cell's centre.
    const struct {
        Vector2 direction;
        float distance;
        Vector2 moved;
    } cases[] = {{{0.0f, 2.0f}, 3.0f, {0.0f, 3.0f}}, {{3.0f, -4.0f}, 5.0f, {3.0f, 0.0f}}, {{0.0f, -1.0f}, 9.0f, {}}};
    for (const auto& blow : cases) {
        SceneNode& unit = SceneNode::Create("Unit");
        unit.SetPosition(place);
        unit.Add<PhysicsBody>();
        CombatKnockback::ApplyDisplacement(&unit, blow.direction, blow.distance);
        EXPECT_LT(Distance(unit.Position(), place + blow.moved), 0.001f) << blow.direction.x << "," << blow.direction.y;
    }
}

TEST_F(BattleMapTest, StepsSlideAlongWalls) {
    BattleMap& map = Generate(5);
    // Half a cell down is the floor's edge, and 0.7 more is inside the rock but still within what
    // units may enter. Another 0.3 down would be too deep.
    const Vector2 edge = PlaceAboveRock(map) - Vector2{0.0f, 2.0f + 0.7f};
    ASSERT_TRUE(map.IsWalkableForMovement(edge));
    const Vector2 slid = map.ResolveWalkablePosition(edge, {0.3f, -0.3f});
    // Of the diagonal step only the part along the wall is left, at its full 0.3.
    EXPECT_EQ(slid, edge + Vector2(0.3f, 0.0f));
    EXPECT_EQ(map.ResolveWalkablePosition(edge, {0.0f, 0.0f}), edge);
    // Straight into the wall with the goal behind it: nothing brings it closer, so it stays.
    EXPECT_EQ(map.ResolveWalkablePosition(edge, {0.0f, -0.3f}, edge - Vector2(0.0f, 50.0f)), edge);
}
