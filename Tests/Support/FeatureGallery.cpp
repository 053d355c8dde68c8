#include "Tests/Support/FeatureGallery.h"

#include <string>

#include "Battle/Features/CaveFeatures.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Features/WorldSpaceNamePlate.h"
#include "Battle/Map/PathGuideMarkerVfx.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/TileChunks.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ArmedHero.h"

namespace {

SceneNode& Show(const char* picture, Vector2 place, float width, int order) {
    SceneNode& node = SceneNode::Create(picture);
    node.SetPosition(place);
    auto& view = node.Add<SpriteView>();
    view.SetSprite(Resources::LoadSprite(picture));
    view.SetSortingOrder(order);
    Pictures::FitWidth(view, width);
    return node;
}

// Its own scale counts for the plate, not for the button.
SceneNode& Stand(Vector2 place, float scale) {
    SceneNode& node = SceneNode::Create("Stand");
    node.SetPosition(place);
    node.SetLocalScale(scale);
    return node;
}

void Offer(const SceneNode& node, const char* label, float height) {
    WorldFollowInteractButton::Create(&node, label, height, nullptr)->SetVisible(true);
}

void LayTrail(Vector2 from, Vector2 to) {
    constexpr float Spacing = 1.6f;
    const Vector2 way = to - from;
    const float angle = std::atan2(way.y, way.x) * Math::RadToDeg;
    for (float walked = 0.8f; walked < way.Length(); walked += Spacing) {
        const Vector2 place = from + way.Normalized() * walked;
        SceneNode& marker = SceneNode::Create("PathGuideMarker");
        marker.SetPosition(Vector3{place, -0.05f});
        const float phase = 0.17f * place.x + 0.23f * place.y;
        marker.Add<PathGuideMarkerVfx>().Init(angle, phase - std::floor(phase));
    }
}

}  // namespace

void BuildFeatureGallery() {
    SceneNode& camera = SceneNode::Create("Camera");
    camera.SetPosition({0.0f, 0.0f, -10.0f});
    camera.Add<Camera>();
    TileChunks& floor = SceneNode::Create("Floor").Add<TileChunks>();
    floor.SetSortingOrder(-10);
    const auto& tiles = Resources::LoadAllSprites("Art/MapTiles/Cave/atlas_tiles_cave_a/floor_16/slices_64");
    for (int y = -4; y <= 4; ++y) {
        for (int x = -8; x <= 8; ++x) {
            const size_t tile = static_cast<size_t>(Random::Range(0, static_cast<int>(tiles.size())));
            floor.Add(tiles[tile].sprite, Vector2{static_cast<float>(x), static_cast<float>(y)} * 4.0f, {4, 4},
                      {0.8f, 0.8f, 0.8f});
        }
    }

    Show("Art/Characters/NPC/Teacher/teacher_npc_rot_south", {-14.0f, 2.0f}, 8.0f, 50);
    SceneNode& teacher = Stand({-14.0f, 2.0f}, 2.0f);
    WorldSpaceNamePlate::Create(&teacher, "英语老师", 1.35f, 3.4f, 56);
    Offer(teacher, "打开商店", WorldFollowInteractButton::ShopHeight);

    Show("Art/Map/spelling_altar", {-4.0f, 2.0f}, 2.775f, 11);
    SceneNode& altar = Stand({-4.0f, 2.0f}, 1.0f);
    WorldSpaceNamePlate::Create(&altar, "拼写祭坛", 2.35f, 3.8f, 56);
    Offer(altar, "打开祭坛", WorldFollowInteractButton::AltarHeight);

    Offer(Show("Art/Items/Chests/goldbox", {6.0f, 2.0f}, 2.0f, 10), "打开宝箱", WorldFollowInteractButton::ChestHeight);

    ArmedHero hero({6.0f, -4.0f});
    hero.node.Get<BoxCollider>()->SetSize({0.8f, 0.8f});  // the picture doubles it
    hero.node.Add<PlayerBattleVisual>();

    const MapFeatureMakers makers = CaveFeatures::Makers();
    SceneNode& spring = SceneNode::Create("RuneSpring");
    spring.SetPosition({15.0f, 4.0f});
    makers.runeSpring(spring);

    const Vector2 corners[] = {{-20.0f, -5.0f}, {-8.0f, -5.0f}, {-8.0f, -11.0f}, {8.0f, -11.0f}, {8.0f, -3.0f}};
    for (size_t i = 1; i < std::size(corners); ++i) LayTrail(corners[i - 1], corners[i]);
    for (int i = 0; i < 8; ++i)
        LayTrail(Vector2{16.0f, -4.0f}, Vector2{16.0f, -4.0f} + Math::DirectionOf(i * 45.0f) * 6.0f);
}
