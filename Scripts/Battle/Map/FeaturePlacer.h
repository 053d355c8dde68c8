// Places springs, chests, crystals, the teacher and the altar in the cave: none near the start, and the farther away,
// the richer. Used by BattleMap.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Engine/Base/Math.h"

class BattleMap;
class SceneNode;
enum class TileTag;

// Functions that build a feature on its node. The map itself only knows where each one stands.
struct MapFeatureMakers {
    std::function<void(SceneNode&)> runeSpring, npcShop, spellingAltar;
    std::function<void(SceneNode&, float risk01)> treasureChest;                     // 0 around the start, 1 far away
    std::function<void(std::span<SceneNode* const>, int runVocabLevel)> miningZone;  // all of its crystals
};

class FeaturePlacer {
public:
    FeaturePlacer(BattleMap& map, const MapFeatureMakers& makers) : _map(map), _makers(makers) {}

    void PlaceSprings();
    void PlaceChests();
    void PlaceMiningZone(int runVocabLevel);
    void PlaceShop();
    void PlaceWhatIsMissing();  // the altar is always placed here

    bool EnsureSupplyNear(Vector2 center, float radius);
    int PlaceChestsAround(Vector2 center, float radius, int count, float minSpacing);  // how many found room

private:
    int CountOpenAround(Vector2 pos, float radius, int directions) const;
    bool HasRoom(Vector2 pos, float clearance, float spacing) const;
    std::vector<Vector2> CollectWalkableDeadEnds() const;
    std::optional<Vector2> TryPickSpring() const;
    Vector2 PickMiningZone() const;
    Vector2 PickShop() const;
    std::optional<Vector2> TryPickAltar() const;

    SceneNode& PlaceFeature(TileTag tag, float side, const std::string& name, Vector2 pos);
    void PlaceSpring(Vector2 pos, int index);
    void PlaceChest(Vector2 pos, const std::string& name);
    void PlaceAltar();

    BattleMap& _map;
    const MapFeatureMakers& _makers;
};
