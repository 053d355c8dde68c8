#include "Battle/Features/CaveFeatures.h"

#include "Battle/Features/RuneSpringZone.h"
#include "Engine/Base/Random.h"

namespace {

void MakeRuneSpring(SceneNode& node) {
    constexpr float Radius = 2.2f;
    const float healPerSecond = Random::Range(0.08f, 0.12f), manaPerSecond = Random::Range(0.06f, 0.1f);
    node.Add<RuneSpringZone>().Configure(Radius, healPerSecond, manaPerSecond);
}

}  // namespace

MapFeatureMakers CaveFeatures::Makers() { return {.runeSpring = MakeRuneSpring}; }
