/*
 * Lays out the cave's features side by side on one floor, along with an armed hero and trails of
 * guide markers. The features come from the makers of CaveFeatures, each given an empty node that
 * Place has put in position; only the chests are added directly.
 */
#include "Tests/Support/FeatureGallery.h"

#include "Battle/Features/CaveFeatures.h"
#include "Battle/Features/TreasureChest.h"
#include "Battle/Map/PathGuideMarkerVfx.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/CaveFloor.h"

namespace {

SceneNode& Place(const char* name, Vector2 place) {
    SceneNode& node = SceneNode::Create(name);
    node.SetPosition(place);
    return node;
}

void LayTrail(Vector2 from, Vector2 to) {
    constexpr float Spacing = 1.6f;
    const Vector2 way = to - from;
    const float angle = std::atan2(way.y, way.x) * Math::RadToDeg;
    // Starting half a spacing in keeps the markers off the corners, where two trails meet: 8 units
    // get five, from 0.8 to 7.2. A trail of no length gets none.
    for (float walked = 0.8f; walked < way.Length(); walked += Spacing) {
        const Vector2 place = from + way.Normalized() * walked;
        SceneNode& marker = SceneNode::Create("PathGuideMarker");
        marker.SetPosition(Vector3{place, -0.05f});
        const float phase = 0.17f * place.x + 0.23f * place.y;
        // Taking off the floor leaves a phase from 0 up to 1 for negative places too: -4.414
        // becomes 0.586. As it depends on the place, neighbours are out of step.
        marker.Add<PathGuideMarkerVfx>().Init(angle, phase - std::floor(phase));
    }
}

}  // namespace

void BuildFeatureGallery() {
    BuildCaveFloor();

    const MapFeatureMakers makers = CaveFeatures::Makers();
    makers.npcShop(Place("NpcShop", {-14.0f, 4.0f}));
    makers.spellingAltar(Place("SpellingAltar", {-4.0f, 4.0f}));
    makers.runeSpring(Place("RuneSpring", {15.0f, 4.0f}));

    const Vector2 chests[] = {{2.0f, 1.0f}, {5.0f, 1.0f}, {8.0f, 1.0f}, {11.0f, 1.0f}};
    for (size_t i = 0; i < std::size(chests); ++i) {
        // The index is the tier, so each chest shows another one.
        Place("TreasureChest", chests[i]).Add<TreasureChest>().Configure(static_cast<ChestTier>(i));
    }
    std::vector<SceneNode*> crystals;
    // Gives four crystals, at 2, 5.2, 8.4 and 11.6.
    for (float x = 2.0f; x < 12.0f; x += 3.2f) crystals.push_back(&Place("Crystal", {x, 7.0f}));
    makers.miningZone(crystals, 9);

    // The player walks from one to the other.
    ArmedHero hero({-8.0f, -2.0f});
    hero.node.Get<BoxCollider>()->SetSize({0.8f, 0.8f});  // the picture doubles it
    hero.node.Add<PlayerBattleVisual>();

    const Vector2 corners[] = {{-20.0f, -5.0f}, {-8.0f, -5.0f}, {-8.0f, -11.0f}, {8.0f, -11.0f}, {8.0f, -3.0f}};
    for (size_t i = 1; i < std::size(corners); ++i) LayTrail(corners[i - 1], corners[i]);
    for (int i = 0; i < 8; ++i)
        LayTrail(Vector2{16.0f, -4.0f}, Vector2{16.0f, -4.0f} + Math::DirectionOf(i * 45.0f) * 6.0f);
}
