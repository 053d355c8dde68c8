// What all equipped relics together do to the shots of the weapon that they strengthen: the main weapon, and the
// secondary one too if a word with the letter j is equipped. Any other weapon fires plainly.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "Word/RelicProjectileArcRules.h"
#include "Word/WordRelicCalculator.h"

// Members ending in Percent are fractions. A new record changes nothing.
struct RelicGunMods {
    float ScalePercent = 0.0f;
    float FireRatePercent = 0.0f;
    float HomingDegPerSec = 0.0f;
    float DurationPercent = 0.0f;
    int ExtraProjectiles = 0;
    int RicochetCount = 0;
    int SplitCount = 0;
    int OrbitSatelliteCount = 0;
    int ConjunctionMul = 1;
    int PenetrateLayers = 0;
    int BackshotCount = 0;
    float ProjectileArcDpsPercent = 0.0f;

    int ResolveProjectileCount() const { return (ExtraProjectiles + 1) * std::max(1, ConjunctionMul); }  // forwards
    int ResolveBackshotProjectileCount() const { return BackshotCount; }
    float WeaponScale() const { return std::max(0.0f, ScalePercent); }  // how much larger it is: 0.2 = by 20 %
    int ExtraShotMpCost() const { return RelicProjectileArcRules::ExtraShotMpCost(ResolveProjectileCount()); }

    bool operator==(const RelicGunMods&) const = default;
};

namespace RelicGunChannel {

RelicGunMods SumFromStats(const std::vector<RelicStats>& all);
bool AnyJ(const std::vector<RelicStats>& all);  // the secondary weapon is strengthened too
bool IsGunFedIndex(const std::vector<std::string>& englishes, int index, bool hasJ);

}  // namespace RelicGunChannel
