/*
 * Keeps a fogged map of the cave centred on the player. A pass makes a View from the player's
 * position, and everything is drawn through it: the terrain is one picture of the whole map whose
 * UV window follows the view, and dots are set by their share of the view's half size. Explore
 * opens the fog and records the cells in _explored, which ShowFeatures asks through IsExplored, so
 * it runs first and a find can appear in the same pass. The landmark list is renewed on its own
 * timer and only read in between.
 */
#include "Battle/Hud/MiniMap.h"

#include <algorithm>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Map/MapLandmark.h"
#include "Engine/Graphics/Texture.h"
#include "UI/Kit.h"

namespace {

constexpr float ViewHalfHeight = 70.0f, RevealRadius = 42.0f;  // world units
constexpr float RevealAfterWalking = 3.0f;
constexpr float RevealEvery = 0.15f, ScanEvery = 0.5f;  // seconds
constexpr float SmallestAspect = 0.2f;

constexpr Pixel Floor{188, 210, 235, 255}, Wall{8, 10, 14, 255}, Fog{36, 44, 58, 220};
constexpr float PlayerSize = 10.0f, BossSize = 8.0f, FeatureSize = 6.0f;  // canvas units
constexpr Color PlayerColor{1.0f, 0.92f, 0.28f};
// Picked by the landmark's What cast to an index, so the order has to match that enum, and a new
// kind needs its own entry here or the lookup runs past the end.
constexpr Color FeatureColors[] = {
    {1.0f, 0.82f, 0.25f},  // shop
    {0.35f, 0.85f, 1.0f},  // spring
    {1.0f, 0.55f, 0.15f},  // chest
    {0.72f, 0.45f, 1.0f},  // crystal
    {1.0f, 0.91f, 0.64f},  // altar
};

Image& AddDot(const char* name, Ui::Parent parent, float size, Color color) {
    Image& dot = Ui::Panel(name, parent, Ui::Place::At({0.5f, 0.5f}, {size, size}), color);
    dot.SetHitTarget(false);
    return dot;
}

}  // namespace

void MiniMap::Build() {
    Image& panel =
        Kit::LightBox("MiniMapPanel", *this, {0.782f, 0.835f, 0.982f, 0.982f}, UiPalette::P07.WithAlpha(0.92f));
    Image& view =
        Ui::Panel("MiniMapView", panel, {0.03f, 0.06f, 0.97f, 0.94f}, UiPalette::SurfaceDeep.WithAlpha(0.94f));
    view.SetHitTarget(false);
    _view = view.Rect();
    _terrain = Ui::Create("MiniMapTerrain", view, {}).Node().Add<TextureImage>();
    _terrain->SetHitTarget(false);
    _terrain->SetVisible(false);
    // Created before the two markers below, so that finds lie under them. The player's dot needs
    // no placing: the view is centred on the player, so the dot stays in the middle.
    _featureRoot = Ui::Create("MiniMapFeatures", view, {});
    _player = AddDot("PlayerMarker", view, PlayerSize, PlayerColor);
    _boss = AddDot("BossMarker", view, BossSize, UiPalette::Danger);
    _boss->Node().SetActive(false);
}

Vector2 MiniMap::View::ShareOf(Vector2 world) const {
    return {(world.x - centre.x) / halfSize.x, (world.y - centre.y) / halfSize.y};
}

bool MiniMap::View::Contains(Vector2 world) const {
    const Vector2 share = ShareOf(world);
    return std::abs(share.x) <= 1.0f && std::abs(share.y) <= 1.0f;
}

// Every second frame is enough for it.
void MiniMap::OnFrame() {
    const BattleMap* map = BattleMapCache::Current();
    if (Clock::FrameCount() % 2 != 0 || !map || !Hud().Player()) return;
    const Vector2 player = Hud().Player()->Position();
    // The lower limits keep the divisions defined: a view without height counts as 1 high, and the
    // half width is at least 0.2 * 70 = 14, by which ShareOf divides. A view of 300 by 200 gives
    // 1.5 and a half width of 105.
    const float aspect = std::max(_view->Width() / std::max(_view->Height(), 1.0f), SmallestAspect);
    const View view{player, {aspect * ViewHalfHeight, ViewHalfHeight}};

    // A visible terrain is one that has been built. Until the map has its grid, BuildTerrain is
    // tried again in each pass, while the boss is shown all the same.
    if (_terrain->IsVisible() || BuildTerrain(*map)) {
        Explore(*map, player);
        ShowTerrain(*map, view);
    }
    const BattleUnit* boss = Hud().CurrentBoss();
    _boss->Node().SetActive(boss != nullptr);
    if (boss) {
        // A boss outside the view is shown at the edge, in its direction.
        const Vector2 share = view.ShareOf(boss->Node().Position());
        Place(*_boss, {Math::Clamp(share.x, -1.0f, 1.0f), Math::Clamp(share.y, -1.0f, 1.0f)});
    }
    if ((_untilScan -= Clock::Delta()) <= 0.0f) {
        _untilScan = ScanEvery;
        ScanFeatures();
    }
    ShowFeatures(*map, view);
}

// --- The ground: a picture with one pixel per cell, of which the view shows a part ---

bool MiniMap::BuildTerrain(const BattleMap& map) {
    if (!map.HasCaveMovementGrid()) return false;
    const TexturePtr picture = Texture::Create(map.CaveGridCols(), map.CaveGridRows(), Texture::Filter::Point);
    std::ranges::fill(picture->Write(), Fog);
    _terrain->SetTexture(picture);
    _terrain->SetVisible(true);
    _explored.assign(picture->Pixels().size(), false);
    _untilReveal = 0.0f;
    return true;
}

void MiniMap::Explore(const BattleMap& map, Vector2 player) {
    _untilReveal -= Clock::Delta();
    // Either reason is enough: while time is left, 2 units of walking have to wait, but 4 units
    // reveal at once, so a fast player does not outrun the cleared area.
    if (_untilReveal > 0.0f && Distance(player, _lastReveal) <= RevealAfterWalking) return;
    _untilReveal = RevealEvery;
    _lastReveal = player;
    RevealAround(map, player);
}

void MiniMap::RevealAround(const BattleMap& map, Vector2 player) {
    const std::optional<CaveCell> centre = map.TryWorldToCaveCell(player);
    if (!centre) return;
    const int reach = std::max(Math::RoundToInt(RevealRadius / std::max(map.CaveGridStep(), 0.001f)), 2);
    for (int dy = -reach; dy <= reach; ++dy) {
        for (int dx = -reach; dx <= reach; ++dx) {
            const int x = centre->x + dx, y = centre->y + dy;
            // The outermost cells stay in fog: beyond the picture's edge their colours are repeated.
            if (dx * dx + dy * dy > reach * reach || x < 1 || y < 1) continue;
            if (x >= map.CaveGridCols() - 1 || y >= map.CaveGridRows() - 1) continue;
            const auto cell = static_cast<size_t>(y * map.CaveGridCols() + x);
            if (_explored[cell]) continue;
            _explored[cell] = true;
            _terrain->GetTexture()->Set(x, y, map.GetCaveCellWalkable(x, y) ? Floor : Wall);
        }
    }
}

bool MiniMap::IsExplored(const BattleMap& map, Vector2 world) const {
    const std::optional<CaveCell> cell = map.TryWorldToCaveCell(world);
    // Before the terrain is built _explored is empty, and a position outside the grid has no cell:
    // both count as unexplored, which hides the feature.
    return cell && !_explored.empty() && _explored[static_cast<size_t>(cell->y * map.CaveGridCols() + cell->x)];
}

void MiniMap::ShowTerrain(const BattleMap& map, const View& view) {
    const float step = std::max(map.CaveGridStep(), 0.001f);
    // Half a cell is taken off because cell 0, 0 is given by its centre, while UV 0 is the
    // picture's corner. With 100 columns of 2 units, a point 50 units right of that corner gets 50
    // / 200 = 0.25.
    const Vector2 corner = map.GetCaveCellWorld(0, 0) - Vector2{step, step} * 0.5f;
    const Vector2 perUnit{1.0f / (step * static_cast<float>(map.CaveGridCols())),
                          1.0f / (step * static_cast<float>(map.CaveGridRows()))};
    _terrain->SetUv(Rect::FromMinMax((view.centre - view.halfSize - corner) * perUnit,
                                     (view.centre + view.halfSize - corner) * perUnit));
}

// --- What was found ---

void MiniMap::ScanFeatures() {
    std::vector<MapLandmark*> landmarks = Scene::FindAll<MapLandmark>();
    // Markers are handed out in list order, so the sorting decides which of two overlapping dots
    // lies on top, whatever order the scene returns.
    std::ranges::stable_sort(landmarks, {}, &MapLandmark::What);
    _features.clear();
    for (const MapLandmark* landmark : landmarks) {
        _features.push_back({landmark->Node().Position(), FeatureColors[static_cast<int>(landmark->What)]});
    }
}

void MiniMap::ShowFeatures(const BattleMap& map, const View& view) {
    size_t shown = 0;
    for (const Feature& feature : _features) {
        if (!view.Contains(feature.world) || !IsExplored(map, feature.world)) continue;
        Image& marker = FeatureMarker(shown++);
        marker.SetColor(feature.color);
        Place(marker, view.ShareOf(feature.world));
    }
    for (size_t i = 0; i < _featureMarkers.size(); ++i) _featureMarkers[i]->Node().SetActive(i < shown);
}

void MiniMap::Place(Image& marker, Vector2 share) const {
    // Counts from the view's middle, where AddDot anchors its dots: a share of 0.5 in a view 200
    // high is 50 units up.
    marker.Rect().SetAnchoredPosition(share * _view->Size() * 0.5f);
}

// The index may be at most the current size, as the pool grows by one; ShowFeatures counts up from
// 0 without gaps.
Image& MiniMap::FeatureMarker(size_t index) {
    if (index == _featureMarkers.size()) {
        _featureMarkers.emplace_back(AddDot("FeatureMarker", *_featureRoot, FeatureSize, Color::White));
    }
    return *_featureMarkers[index];
}
