/*
 * Chooses places for the cave's features by trial: a candidate comes from chance, a hall or a dead
 * end, must pass tests of distance and room, and goes to PlaceFeature, which tags the ground on
 * the map and creates a node for a maker to fill. Those tags are the shared state: later searches
 * ask the map about them, so what is placed first limits what comes after. PlaceWhatIsMissing
 * belongs behind the other Place calls, since it counts tags to decide what to add. A search may
 * end with nothing, except those for the shop and the mining zone, which return some point in any
 * case.
 */
#include "Battle/Map/FeaturePlacer.h"

#include <fmt/format.h>

#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Battle/Map/MapLandmark.h"
#include "Engine/Base/Random.h"

namespace {

// Clearance: open floor all around, so that nothing stands in a wall's edge, where movers may still go.
// Spacing: to the middle of everything that was placed before.

constexpr float SpringSide = 4.8f;
constexpr float SpringNearest = 100.0f, SpringFarthest = 260.0f;  // from the start
constexpr float SpringClearance = 7.0f, SpringSpacing = 12.0f;
constexpr float SpringSeparation = 48.0f;  // from the next spring
constexpr float SpringReach = 7.0f;        // its pictures cover more floor than others
// Tries 0 to 450 demand a place inside the edge margin; the last 149 do without it, so that a cave
// with little room there can still get a spring.
constexpr int SpringAttempts = 600, SpringAttemptsOffTheEdge = 450;
// Serves only as the number in the node's name, apart from the 0 to 2 that PlaceSprings gives.
constexpr int ReplacementSpring = 99;

constexpr float ChestSide = 2.4f;
constexpr float ChestNearest = 105.0f;
constexpr float ChestClearance = 1.6f, ChestSpacing = 8.0f;
constexpr int FewestChests = 3, MostChests = 5;
constexpr float DeadEndsWithChest = 0.8f;
constexpr float FarChests = 0.35f;  // more of them, as a share
constexpr float FarChestsFrom = 180.0f, FarChestsTo = 400.0f;
constexpr int ChestAttempts = 400, FarChestAttempts = 300;

constexpr float SupplyClearance = 0.75f;
constexpr float SupplyNearest = 0.45f;  // of the radius in which it must lie
constexpr int SupplyAttempts = 800;     // most of them end in rock
constexpr float CheatChestNearest = 1.5f;
constexpr int CheatChestAttempts = 160;

constexpr float ShopSide = 3.6f;
constexpr float ShopNearest = 80.0f, ShopFarthest = 220.0f;
constexpr float ShopClearance = 1.6f, ShopSpacing = 8.0f;
constexpr float ShopFromMiddle = 15.0f;  // when there is no place at the right distance
constexpr int ShopAttempts = 60;

constexpr float CrystalSide = 2.0f, MiningZoneSide = 24.0f;
constexpr float CrystalSpacing = 3.2f;
// A centre 11 away plus half a crystal's side of 2 makes 12, just half of MiningZoneSide, so the
// farthest crystal still lies within the zone's square.
constexpr float NearestCrystal = 1.5f, FarthestCrystal = 11.0f;  // from the zone's middle
constexpr int FewestCrystals = 3, MostCrystals = 12, CrystalAttempts = 500;
constexpr float MiningZoneNearest = 240.0f, MiningZoneFarthest = 380.0f;
constexpr int MiningZoneAttempts = 240;

constexpr float AltarSide = 2.8f, AltarBody = 2.7f;
struct AltarDistances {
    float start, chests, others;
};
constexpr AltarDistances AltarStrict{48.0f, 18.0f, 12.0f}, AltarRelaxed{24.0f, 9.9f, 6.6f};

Rect Square(Vector2 centre, float side) { return {centre.x - side / 2.0f, centre.y - side / 2.0f, side, side}; }

// The distance is drawn evenly, not the area, so results lie denser towards the nearest radius.
// Nothing is tested here: the point may be in rock, and callers check it with HasRoom.
Vector2 Around(Vector2 centre, float nearest, float farthest) {
    const float angle = Random::Range(0.0f, 360.0f);
    return centre + Math::DirectionOf(angle) * Random::Range(nearest, farthest);
}

// ShopZone has no case and arrives at the default, as would a new tag: a new kind of feature needs
// its own case, or its landmark says Shop.
MapLandmark::Kind LandmarkOf(TileTag tag) {
    switch (tag) {
        case TileTag::RuneSpring: return MapLandmark::Kind::Spring;
        case TileTag::ChestZone: return MapLandmark::Kind::Chest;
        case TileTag::CrystalField: return MapLandmark::Kind::Crystal;
        case TileTag::SpellingAltar: return MapLandmark::Kind::Altar;
        default: return MapLandmark::Kind::Shop;
    }
}

// Calling an empty std::function would throw, so a maker that isn't set is skipped. The arguments
// are evaluated before that: a PlaceFeature call among them still tags the ground and creates the
// node.
template <class Maker, class... More>
void Make(const Maker& maker, More&&... more) {
    if (maker) maker(std::forward<More>(more)...);
}

}  // namespace

// --- What a place is like ---

int FeaturePlacer::CountOpenAround(Vector2 pos, float radius, int directions) const {
    // A count rather than a yes or no, because HasRoom wants every direction open while the search
    // for dead ends wants few of them.
    int open = 0;
    for (int i = 0; i < directions; ++i) {
        const float angle = 360.0f * static_cast<float>(i) / static_cast<float>(directions);
        open += _map.IsWalkableForMovement(pos + Math::DirectionOf(angle) * radius);
    }
    return open;
}

bool FeaturePlacer::HasRoom(Vector2 pos, float clearance, float spacing) const {
    constexpr int Directions = 24;
    // Samples lie 15 degrees apart. The second ring at half the clearance finds rock that stands
    // between the point and the outer ring: for a spring the rings are at 7 and 3.5. With a
    // clearance of 0 both fall on the point itself.
    const auto isOpen = [&](float radius) { return CountOpenAround(pos, radius, Directions) == Directions; };
    return _map.IsWalkableForMovement(pos) && isOpen(clearance) && isOpen(clearance / 2.0f) &&
           !_map.IsRewardSpotOccupied(pos, spacing) && !_map.IsNearTagged(pos, SpringReach, TileTag::RuneSpring);
}

std::vector<Vector2> FeaturePlacer::CollectWalkableDeadEnds() const {
    constexpr float Reach = 7.6f;  // not quite two cells
    std::vector<Vector2> tips;
    for (Vector2 pos : _map.Plan().deadEnds) {
        // Moves the tip to the middle of a walkable cell, so that the test below and the feature
        // don't start from a point in rock. Without such a cell the tip stays as it is and must
        // pass the test by itself.
        if (const auto cell = _map.TryFindNearestWalkableGrid(pos)) pos = _map.GetCaveCellWorld(cell->x, cell->y);
        // A later hall may lie over the tip: then it is no dead end any more.
        if (_map.IsWalkableForMovement(pos) && CountOpenAround(pos, Reach, 8) < 4) tips.push_back(pos);
    }
    return tips;
}

SceneNode& FeaturePlacer::PlaceFeature(TileTag tag, float side, const std::string& name, Vector2 pos) {
    // Tagged whether or not a maker exists, since the searches and PlaceWhatIsMissing go by the
    // tags and not by the nodes.
    _map.AddTaggedRect(Square(pos, side), tag);
    SceneNode& node = SceneNode::Create(name, &_map.Node());
    node.SetPosition(Vector3{pos, 0.0f});
    node.Add<MapLandmark>().What = LandmarkOf(tag);
    return node;
}

// --- Springs, on open floor not too far away ---

void FeaturePlacer::PlaceSprings() {
    const int count = Random::RangeInclusive(2, 3);
    for (int i = 0; i < count; ++i) {
        const auto place = TryPickSpring();
        // One failed search ends the loop, so there may be fewer springs than drawn;
        // PlaceWhatIsMissing tries again only if there is none at all.
        if (!place) return;
        PlaceSpring(*place, i);
    }
}

std::optional<Vector2> FeaturePlacer::TryPickSpring() const {
    for (int attempt = 0; attempt < SpringAttempts; ++attempt) {
        const Vector2 pos = _map.SamplePointFromWalkable();
        // The simple distance test comes first and HasRoom last, as that may sample the floor
        // about fifty times for one point.
        const float distance = _map.DistanceFromStart(pos);
        if (distance < SpringNearest || distance > SpringFarthest) continue;
        if (attempt <= SpringAttemptsOffTheEdge && !_map.IsInsideEdgeMargin(pos)) continue;
        if (_map.IsNearTagged(pos, SpringSeparation, TileTag::RuneSpring)) continue;
        if (HasRoom(pos, SpringClearance, SpringSpacing)) return pos;
    }
    return {};
}

void FeaturePlacer::PlaceSpring(Vector2 pos, int index) {
    Make(_makers.runeSpring, PlaceFeature(TileTag::RuneSpring, SpringSide, fmt::format("RuneSpring_{}", index), pos));
}

// --- Chests, most of them where a branch ends ---

void FeaturePlacer::PlaceChests() {
    const int wanted = Random::RangeInclusive(FewestChests, MostChests);
    int placed = 0;
    // Counts only what was really placed, so a refused place costs a try but no chest. The count
    // also numbers the names across all three stages.
    const auto tryPlace = [&](Vector2 pos, const char* kind) {
        if (_map.DistanceFromStart(pos) < ChestNearest || !HasRoom(pos, ChestClearance, ChestSpacing)) return;
        PlaceChest(pos, fmt::format("TreasureChest_{}{}", kind, placed));
        ++placed;
    };

    std::vector<Vector2> tips = CollectWalkableDeadEnds();
    // Removed before counting, so that the share below is taken from tips that are far enough
    // away.
    std::erase_if(tips, [this](Vector2 tip) { return _map.DistanceFromStart(tip) < ChestNearest; });
    Random::Shuffle(tips);
    const int tipCount = static_cast<int>(tips.size());
    // With 10 tips and 4 wanted this is max(4, 8) = 8, more than wanted, and the loop over the
    // halls may then have nothing to do. With 3 tips and 5 wanted it is max(3, 2) = 3.
    const int wantedAtTips =
        std::max(std::min(tipCount, wanted), Math::RoundToInt(DeadEndsWithChest * static_cast<float>(tipCount)));
    for (const Vector2 tip : tips) {
        if (placed < wantedAtTips) tryPlace(tip, "DeadEnd_");
    }

    // The rest in the halls of the main chain, then anywhere.
    const std::vector<Vector2>& halls = _map.Plan().hallCentres;
    const int hallCount = static_cast<int>(halls.size());
    for (int attempt = 0; attempt < ChestAttempts && placed < wanted; ++attempt) {
        // The start is a stand-by that always fails the distance test below and so turns into a
        // random far point. The first three tries per hall use a hall instead, unless that one is
        // too near as well.
        Vector2 pos = _map.Plan().start;
        if (attempt < 3 * hallCount) pos = halls[static_cast<size_t>(Random::Range(0, hallCount))];
        if (_map.DistanceFromStart(pos) < ChestNearest)
            pos = _map.GetRandomPositionAwayFrom(_map.Plan().start, ChestNearest);
        if (_map.IsInsideEdgeMargin(pos)) tryPlace(pos, "");
    }

    // Counted from what stands already, not from what was wanted: 3 or 4 wanted chests add one, 5
    // add two.
    const int wantedWithFar = placed + Math::RoundToInt(FarChests * static_cast<float>(wanted));
    for (int attempt = 0; attempt < FarChestAttempts && placed < wantedWithFar; ++attempt) {
        const auto pos = _map.TryPickWalkableInRingFromStart(FarChestsFrom, FarChestsTo, false);
        if (!pos) return;
        tryPlace(*pos, "HighRisk_");
    }
}

void FeaturePlacer::PlaceChest(Vector2 pos, const std::string& name) {
    Make(_makers.treasureChest, PlaceFeature(TileTag::ChestZone, ChestSide, name, pos), _map.RiskFactor01(pos));
}

// --- Crystals, all in one place far away ---

void FeaturePlacer::PlaceMiningZone(int runVocabLevel) {
    const int wanted = Random::RangeInclusive(FewestCrystals, MostCrystals);
    const Vector2 centre = PickMiningZone();
    std::vector<SceneNode*> crystals;
    Vector2 pos = centre;
    // The first try is the centre itself, the up to 500 others lie around it. A narrow place may
    // yield fewer crystals than wanted, or none.
    for (int attempt = 0; attempt <= CrystalAttempts && static_cast<int>(crystals.size()) < wanted; ++attempt) {
        if (HasRoom(pos, 0.0f, CrystalSpacing)) {  // they may touch walls
            const std::string name = fmt::format("CrystalNode_Mining_{}", crystals.size());
            crystals.push_back(&PlaceFeature(TileTag::CrystalField, CrystalSide, name, pos));
        }
        pos = Around(centre, NearestCrystal, FarthestCrystal);
    }
    // Added after the loop, so that HasRoom doesn't meet the zone's own square while the crystals
    // are being placed.
    _map.AddTaggedRect(Square(centre, MiningZoneSide), TileTag::CrystalField);
    Make(_makers.miningZone, crystals, runVocabLevel);
}

// The farthest end of a branch, else the farthest place that chance finds.
Vector2 FeaturePlacer::PickMiningZone() const {
    std::optional<Vector2> farthest;
    const auto consider = [&](Vector2 pos) {
        if (!farthest || _map.DistanceFromStart(pos) > _map.DistanceFromStart(*farthest)) farthest = pos;
    };
    for (const Vector2 tip : CollectWalkableDeadEnds()) {
        if (_map.DistanceFromStart(tip) >= MiningZoneNearest) consider(tip);
    }
    // Chance is asked only if no dead end is far enough away; any such end wins, even if a random
    // point might lie farther out.
    const int attempts = farthest ? 0 : MiningZoneAttempts;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        const auto pos = _map.TryPickWalkableInRingFromStart(MiningZoneNearest, MiningZoneFarthest, false);
        if (!pos) break;
        consider(*pos);
    }
    // The last resort lowers the demand to 0.75 * 240 = 180 from the start.
    return farthest ? *farthest : _map.GetRandomPositionAwayFrom(_map.Plan().start, 0.75f * MiningZoneNearest);
}

// --- The teacher ---

void FeaturePlacer::PlaceShop() {
    // The tag is counted before PlaceFeature adds the new one, so the first shop gets number 0.
    const std::string name = fmt::format("NpcShop_{}", _map.CountTag(TileTag::ShopZone));
    Make(_makers.npcShop, PlaceFeature(TileTag::ShopZone, ShopSide, name, PickShop()));
}

Vector2 FeaturePlacer::PickShop() const {
    const auto suits = [this](Vector2 pos) { return HasRoom(pos, ShopClearance, ShopSpacing); };
    for (int attempt = 0; attempt < ShopAttempts; ++attempt) {
        const auto pos = _map.TryPickWalkableInRingFromStart(ShopNearest, ShopFarthest, true);
        if (!pos) break;
        if (suits(*pos)) return *pos;
    }
    // Declared outside the loop: if HasRoom refuses all the tries, the last point is returned
    // nevertheless.
    Vector2 pos;
    for (int attempt = 0; attempt < ShopAttempts; ++attempt) {
        pos = _map.GetRandomPositionAwayFrom({}, ShopFromMiddle);
        if (suits(pos)) break;
    }
    return pos;  // every cave needs a teacher, however narrow the place
}

// --- The altar, in the farthest hall that has room for it ---

void FeaturePlacer::PlaceAltar() {
    const auto place = TryPickAltar();
    if (!place) return;
    Make(_makers.spellingAltar, PlaceFeature(TileTag::SpellingAltar, AltarSide, "SpellingAltar", *place));
    _map.RegisterObstacle(Square(*place, AltarBody));
}

std::optional<Vector2> FeaturePlacer::TryPickAltar() const {
    using enum TileTag;
    // Sorted from far to near, so the first place that suits is also the farthest of its list.
    const auto farthestFirst = [this](std::vector<Vector2> places) {
        std::ranges::sort(places, std::greater(), [this](Vector2 place) { return _map.DistanceFromStart(place); });
        return places;
    };
    const std::vector<Vector2> halls = farthestFirst(_map.Plan().hallCentres),
                               tips = farthestFirst(CollectWalkableDeadEnds());
    // Both lists are gone through with the strict distances before the relaxed ones count: a dead
    // end that meets the strict set wins over a hall that meets only the relaxed one.
    for (const AltarDistances& least : {AltarStrict, AltarRelaxed}) {
        const auto suits = [&](Vector2 pos) {
            return _map.DistanceFromStart(pos) >= least.start && _map.IsInsideEdgeMargin(pos) &&
                   _map.IsWalkableForMovement(pos) && !_map.IsNearTagged(pos, least.chests, ChestZone) &&
                   !_map.IsNearTagged(pos, least.others, RuneSpring) &&
                   !_map.IsNearTagged(pos, least.others, ShopZone) &&
                   !_map.IsNearTagged(pos, least.others, CrystalField);
        };
        for (const auto* places : {&halls, &tips}) {
            const auto place = std::ranges::find_if(*places, suits);
            if (place != places->end()) return *place;
        }
    }
    return {};
}

// --- Whatever is missing ---

void FeaturePlacer::PlaceWhatIsMissing() {
    // Shop and spring come before the altar, because TryPickAltar keeps its distance from their
    // tags.
    if (_map.CountTag(TileTag::ShopZone) == 0) PlaceShop();
    if (_map.CountTag(TileTag::RuneSpring) == 0) {
        if (const auto place = TryPickSpring()) PlaceSpring(*place, ReplacementSpring);
    }
    if (_map.CountTag(TileTag::SpellingAltar) == 0) PlaceAltar();
}

bool FeaturePlacer::EnsureSupplyNear(Vector2 center, float radius) {
    if (_map.HasSupplyNear(center, radius)) return true;
    for (int attempt = 0; attempt < SupplyAttempts; ++attempt) {
        // For a radius of 20 the chest lies between 9 and 20 from the centre, not right at it.
        const Vector2 pos = Around(center, SupplyNearest * radius, radius);
        if (!HasRoom(pos, SupplyClearance, ChestSpacing)) continue;
        PlaceChest(pos, "SupplyChest_Boss");
        return true;
    }
    return false;
}

int FeaturePlacer::PlaceChestsAround(Vector2 center, float radius, int count, float minSpacing) {
    int placed = 0;
    // The radius must exceed the nearest distance, or there is no ring to draw from and the result
    // is 0. The tries are shared: 3 chests have 480 together, however many each one takes.
    for (int attempt = 0; radius > CheatChestNearest && attempt < count * CheatChestAttempts && placed < count;
         ++attempt) {
        const Vector2 pos = Around(center, CheatChestNearest, radius);
        if (!HasRoom(pos, SupplyClearance, minSpacing)) continue;
        PlaceChest(pos, fmt::format("TreasureChest_Cheat_{}", placed));
        ++placed;
    }
    return placed;
}
