// Making a map behind the load screen, one step per frame, so that the bar keeps moving.
#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Map/CaveTileArt.h"
#include "Core/VisualSettings.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/TileChunks.h"
#include "Engine/Physics/Collider.h"
#include "UI/UiPalette.h"

namespace {

constexpr float WallDepth = 0.3f;
constexpr int TileRenderLayerOrder = -10;
constexpr float CaveTileBrightness = 1.0f;
constexpr float CorridorDepth = 0.44f;

void Report(const std::function<void(float)>& progress, float value) {
    if (progress) progress(value);
}

// Draws the floors as plain rectangles, for when the tile pictures are missing.
void DrawWalkableCorridors(SceneNode& map, const std::vector<Rect>& floors) {
    for (size_t i = 0; i < floors.size(); ++i) {
        SceneNode& node = SceneNode::Create("CaveCorridor_" + std::to_string(i), &map);
        node.SetLocalPosition(Vector3{floors[i].Center(), CorridorDepth});
        const Color color = Math::Lerp(UiPalette::SurfacePanel, UiPalette::P10, Random::Range(0.15f, 0.65f));
        auto& floor = node.Add<MeshView>();
        floor.SetMesh(Mesh::Quad(floors[i].width / 2.0f, floors[i].height / 2.0f, color));
        floor.SetSortingOrder(TileRenderLayerOrder);  // springs lie on it
    }
}

}  // namespace

// The order matters: the grid is made from the plan's floors, and placement goes by walkability,
// which asks the grid. The callback is taken by value because the coroutine keeps its own copy
// across frames; a reference could outlive what it refers to.
Routine BattleMap::GenerateWithProgress(std::function<void(float)> onProgress) {
    // Starts from empty lists, so a second run doesn't add to the floors, tags and obstacles of
    // the first.
    _plan = {};
    _obstacleRects.clear();
    _taggedRects.clear();
    _grid = _unseenGrid = {};
    Report(onProgress, 0.01f);
    co_await NextFrame();

    CreateBorderWalls();
    Report(onProgress, 0.03f);
    co_await NextFrame();

    StampPlan();
    Report(onProgress, 0.08f);
    co_await NextFrame();

    const std::function<void(float)> reportTiles = [onProgress](float progress) {
        // Maps the tiles' own 0 to 1 onto 0.08 to 0.88 of the whole bar: half the tiles show as
        // 0.48.
        Report(onProgress, 0.08f + 0.8f * Math::Clamp01(progress));
    };
    co_await BuildCaveTileVisualWithProgress(reportTiles);
    // No work is done between these pauses; they only move the bar on.
    for (const float progress : {0.88f, 0.91f, 0.94f}) {
        Report(onProgress, progress);
        co_await NextFrame();
    }

    FeaturePlacer features(*this, _makers);
    features.PlaceSprings();
    for (const float progress : {0.95f, 0.96f}) {
        Report(onProgress, progress);
        co_await NextFrame();
    }
    features.PlaceChests();
    Report(onProgress, 0.975f);
    co_await NextFrame();

    features.PlaceMiningZone(_runVocabLevel);
    Report(onProgress, 0.99f);
    co_await NextFrame();
    Report(onProgress, 1.0f);
}

void BattleMap::StampPlan() {
    _plan = DrawCavePlan(_settings);
    for (const ::Rect& floor : _plan.floors) AddTaggedRect(floor, TileTag::FloorPath);
    for (const ::Rect& hall : _plan.halls) AddTaggedRect(hall, TileTag::Junction);
}

void BattleMap::CreateBorderWalls() {
    // The walls lie just outside the map and reach past its corners by their thickness, which
    // leaves no gap. With a width of 100 and a thickness of 2, the right wall spans x from 50 to
    // 52 and the top one is 104 wide.
    const float t = _settings.wallThickness, width = MapWidth(), height = MapHeight();
    CreateWall("WallTop", {0.0f, height / 2.0f + t / 2.0f}, {width + 2.0f * t, t});
    CreateWall("WallBottom", {0.0f, -height / 2.0f - t / 2.0f}, {width + 2.0f * t, t});
    CreateWall("WallLeft", {-width / 2.0f - t / 2.0f, 0.0f}, {t, height + 2.0f * t});
    CreateWall("WallRight", {width / 2.0f + t / 2.0f, 0.0f}, {t, height + 2.0f * t});
}

void BattleMap::CreateWall(const char* name, Vector2 pos, Vector2 size) {
    SceneNode& wall = SceneNode::Create(name, &Node());
    wall.SetLocalPosition(Vector3{pos, WallDepth});
    wall.Add<BoxCollider>().SetSize(size);
    // The position is the wall's centre, but a rectangle starts at its lower left corner.
    AddTaggedRect({pos.x - size.x / 2.0f, pos.y - size.y / 2.0f, size.x, size.y}, TileTag::Wall);
}

Routine BattleMap::BuildCaveTileVisualWithProgress(std::function<void(float)> onSubProgress) {
    Report(onSubProgress, 0.0f);
    const CaveTileArt art = CaveTileArt::Load();
    const float step = std::max(1.0f, _settings.tileWorldSize);
    CaveGrid grid({MapWidth(), MapHeight()}, step, _plan.floors);
    if (!art.IsComplete()) {
        Log::Warning("[BattleMap] Cave tile sprites not found, fallback to legacy corridor draw.");
        DrawWalkableCorridors(Node(), _plan.floors);
        // Kept apart from _grid, so HasCaveMovementGrid stays false while QueryWalkableForMovement
        // can still tell floor from rock.
        _unseenGrid = std::move(grid);
        Report(onSubProgress, 1.0f);
        co_return;
    }

    _grid = std::move(grid);
    co_await NextFrame();

    SceneNode& root = SceneNode::Create("CaveTileVisualRoot", &Node());
    TileChunks& tiles = root.Add<TileChunks>();
    tiles.SetSortingOrder(TileRenderLayerOrder);
    const float brightness = CaveTileBrightness * VisualSettings::BrightnessMultiplier();
    const Color tint{brightness, brightness, brightness};

    // The grid with one more row and column of rock on every side.
    const int rows = _grid.Rows() + 2, columns = _grid.Columns() + 2;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            // Shifted by one, because row 0 and column 0 are the added rock at cell -1.
            const Vector2 centre = _grid.CellCentre({column - 1, row - 1});
            art.PlaceCell(_grid, column, row, [&](const SpritePtr& sprite, const ::Rect& part, float depth) {
                // A part is measured in fractions of a cell, whose middle is (0.5, 0.5). With
                // tiles of size 2, a part centred at (0.25, 0.25) lies 0.5 to the left of the
                // cell's centre and 0.5 below it.
                const Vector2 middle = centre + (part.Center() - Vector2{0.5f, 0.5f}) * _settings.tileWorldSize;
                tiles.Add(sprite, Vector3{middle, depth}, part.Size() * _settings.tileWorldSize, tint);
            });
        }
        Report(onSubProgress, static_cast<float>(row + 1) / static_cast<float>(rows));
        // Pauses after rows 3, 7, 11 and so on, so four rows share a frame.
        if (row % 4 == 3) co_await NextFrame();
    }
}

// More than a query: it may move _plan.start, and DistanceFromStart and RiskFactor01 then measure
// from the new place. Of 1000 walkable cells, a start that reaches 960 stays and gives 0.96; one
// that reaches 400, with 590 in the largest area, moves there and gives 0.59.
float BattleMap::ComputeReachableRatioFromStart() {
    constexpr float Connected = 0.95f;
    const auto start = _grid.FindNearestWalkable(_plan.start);
    // Without a walkable cell there is nothing to compare. Past this line at least one exists, so
    // the division by total is sound.
    if (!start) return 1.0f;

    const auto total = static_cast<float>(_grid.CountWalkable());
    int reachable = _grid.AreaSize(_grid.AreaAt(*start));
    const int largest = _grid.LargestArea();
    // Both tests are needed: in a split cave whose start already lies in the largest area, a move
    // would gain nothing.
    if (total * Connected > static_cast<float>(reachable) && _grid.AreaSize(largest) > reachable) {
        _plan.start = _grid.CellCentre(_grid.NearestCellOfArea(largest, _plan.start));
        reachable = _grid.AreaSize(largest);
    }
    return static_cast<float>(reachable) / total;
}

void BattleMap::SpawnNpcShops(int count) {
    for (int i = 0; i < count; ++i) FeaturePlacer(*this, _makers).PlaceShop();
}

void BattleMap::ValidateAndRepairStructure() {
    // Called for its move of the start, not for the ratio, and before the placing, so that the
    // start is settled when the missing features are added.
    ComputeReachableRatioFromStart();
    FeaturePlacer(*this, _makers).PlaceWhatIsMissing();
}
