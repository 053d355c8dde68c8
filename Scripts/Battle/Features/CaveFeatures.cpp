/*
 * Gives the map one maker function for each kind of cave feature. A maker receives a node and adds
 * the component that brings the feature to life; springs and chests also get rolled values.
 */
#include "Battle/Features/CaveFeatures.h"

#include "Battle/Features/MiningZone.h"
#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Features/RuneSpringZone.h"
#include "Battle/Features/SpellingAltar.h"
#include "Battle/Features/TreasureChest.h"
#include "Battle/Loot/ChestLootTable.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Random.h"

namespace {

void MakeRuneSpring(SceneNode& node) {
    constexpr float Radius = 2.2f;
    // Rolled once for each spring, so two springs in a cave can differ in strength.
    const float healPerSecond = Random::Range(0.08f, 0.12f), manaPerSecond = Random::Range(0.06f, 0.1f);
    node.Add<RuneSpringZone>().Configure(Radius, healPerSecond, manaPerSecond);
}

void MakeTreasureChest(SceneNode& node, float risk01) {
    const ChestTier tier = ChestLootTable::RollRandomTier(risk01);
    // The rolled tier goes into the node's name, which tells chests apart in the scene.
    node.SetName(node.Name() + "_" + EnumNames::Of(tier));
    node.Add<TreasureChest>().Configure(tier);
}

}  // namespace

MapFeatureMakers CaveFeatures::Makers() {
    return {.runeSpring = MakeRuneSpring,
            .npcShop = [](SceneNode& node) { node.Add<NpcShopBehaviour>(); },
            .spellingAltar = [](SceneNode& node) { node.Add<SpellingAltar>(); },
            .treasureChest = MakeTreasureChest,
            .miningZone = MiningZone::Fill};
}
