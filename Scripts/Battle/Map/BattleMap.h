// One battle's cave: where one can walk, what stands where, how deep a place lies. Every unit of the battle asks it
// before it moves; interior walls have no colliders. The director makes one per battle and runs its generation behind
// the load screen.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Battle/Map/CaveGrid.h"
#include "Battle/Map/CaveLayout.h"
#include "Battle/Map/FeaturePlacer.h"
#include "Engine/Scene/SceneNode.h"

// What a marked rectangle of the map holds.
enum class TileTag {
    None = 0,
    FloorPath = 1,
    Junction = 2,
    Wall = 3,
    SlowMud = 4,
    RuneSpring = 5,
    CrystalField = 6,
    ShopZone = 7,
    ChestZone = 8,
    BossWarningZone = 9,
    SpellingAltar = 10,
    EmptiedChest = 11,  // still takes room, but holds nothing
};

struct TaggedRect {
    ::Rect Rect;
    TileTag Tag = TileTag::None;
};

class BattleMap : public Component {
public:
    // --- Making it ---
    void SetRunVocabLevel(int vocabLevel);  // what its features will hold depends on it
    void SetFeatureMakers(MapFeatureMakers makers) { _makers = std::move(makers); }  // without one a feature is missing
    // Lays out the cave and places its features, one step per frame. Reports 0..1.
    Routine GenerateWithProgress(std::function<void(float)> onProgress);
    void SpawnNpcShops(int count);
    void ValidateAndRepairStructure();  // also gives every cave its altar
    // The share of the cave that can be reached from the start. A start that is cut off from much of it moves into the
    // largest connected area first; features that were placed by the old start stay.
    float ComputeReachableRatioFromStart();

    // --- During the battle ---
    bool EnsureSupplyNear(Vector2 center, float radius);  // puts a chest there when no spring, shop or chest is near
    // For cheat commands. Returns how many chests found room.
    int SpawnTreasureChestsAround(Vector2 center, float radius, int count, float minSpacing);
    void MarkChestEmptied(Vector2 chest);

    float MapWidth() const { return _settings.mapWidth; }
    float MapHeight() const { return _settings.mapHeight; }
    float ZoneStartRadius() const;
    const CavePlan& Plan() const { return _plan; }

    // --- The movement grid; when the tile pictures are missing there is none, and no paths either ---
    bool HasCaveMovementGrid() const { return _grid.IsBuilt(); }
    int CaveGridCols() const { return _grid.Columns(); }
    int CaveGridRows() const { return _grid.Rows(); }
    float CaveGridStep() const { return _grid.Step(); }
    bool GetCaveCellWalkable(int x, int y) const { return _grid.IsWalkable(x, y); }
    Vector2 GetCaveCellWorld(int x, int y) const { return _grid.CellCentre({x, y}); }
    std::optional<CaveCell> TryWorldToCaveCell(Vector2 world) const;
    std::optional<CaveCell> TryFindNearestWalkableGrid(Vector2 world) const { return _grid.FindNearestWalkable(world); }

    // --- Where one can be ---
    bool QueryWalkableForMovement(Vector2 pos) const;  // what movers, projectiles and placement go by
    bool IsWalkableForMovement(Vector2 pos) const { return QueryWalkableForMovement(pos); }
    bool IsBlockedByObstacle(Vector2 pos) const;
    void RegisterObstacle(const ::Rect& rect);
    bool IsInsideEdgeMargin(Vector2 pos) const;  // not near the border

    // --- What stands where ---
    void AddTaggedRect(const ::Rect& rect, TileTag tag);
    int CountTag(TileTag tag) const;
    bool IsNearTagged(Vector2 p, float radius, TileTag tag) const;
    bool IsRewardSpotOccupied(Vector2 p, float radius) const;
    bool HasSupplyNear(Vector2 center, float radius) const;

    // --- Depth ---
    float DistanceFromStart(Vector2 pos) const;
    float RiskFactor01(Vector2 pos) const;                                // 0 around the start, 1 far away
    float GetMoveSpeedMultiplier(Vector2 /*pos*/) const { return 1.0f; }  // no ground slows

    // --- Picking places ---
    Vector2 GetStartPosition() const;
    Vector2 SamplePointFromWalkable() const;
    Vector2 GetRandomPositionInBounds() const;
    Vector2 GetRandomPositionAwayFrom(Vector2 avoidCenter, float minDist) const;
    std::optional<Vector2> TryPickWalkableInRingFromStart(float minDist, float maxDist, bool insideEdge) const;
    Vector2 ResolveLootDropPosition(Vector2 desired, float clearRadius, float searchRadius, float ringStep) const;
    // Where a task's boss appears: in the ring around the player and a long enough walk from the start.
    Vector2 PickWalkablePositionInRingWithMinPathDistance(Vector2 center, float minDist, float maxDist,
                                                          Vector2 pathOrigin, float minPathDistance) const;

    // --- Ways ---
    bool TryFindShortestWalkPath(Vector2 fromWorld, Vector2 toWorld, std::vector<Vector2>& outWaypoints) const;
    float EstimateWalkPathDistance(Vector2 fromWorld, Vector2 toWorld) const;
    // Turns a wanted step into one that stays on walkable ground: along walls, and towards the goal if there is one.
    Vector2 ResolveWalkablePosition(Vector2 current, Vector2 delta, std::optional<Vector2> goal = {}) const;

private:
    void CreateBorderWalls();
    void CreateWall(const char* name, Vector2 pos, Vector2 size);
    void StampPlan();
    Routine BuildCaveTileVisualWithProgress(std::function<void(float)> onSubProgress);
    bool IsInsideInnerBounds(Vector2 pos) const;

    CaveSettings _settings;
    int _runVocabLevel = 1;
    MapFeatureMakers _makers;
    CavePlan _plan;
    std::vector<::Rect> _obstacleRects;
    std::vector<TaggedRect> _taggedRects;
    CaveGrid _grid;
    CaveGrid _unseenGrid;  // for movement, when the tile pictures and so the other grid are missing
};

// The current battle's map, for code that nobody can pass it to.
namespace BattleMapCache {

BattleMap* Current();
void SetCurrent(BattleMap* map);

}  // namespace BattleMapCache
