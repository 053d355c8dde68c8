// The electric arcs between the shots of one volley, or between orbiting shields: when there are any, and what they do.
// Also the price of firing more than one shot at once.
#pragma once

#include <algorithm>

namespace RelicProjectileArcRules {

inline constexpr float TickInterval = 0.2f;      // seconds between two ticks of damage
inline constexpr float BeamRadius = 0.38f;       // half the width that hurts, world units
inline constexpr float MinLinkDistance = 0.12f;  // closer ones aren't joined
inline constexpr float LeastDpsPercent = 0.0001f;

// One mana for every shot forwards beyond the first.
inline int ExtraShotMpCost(int forwardProjectileCount) { return std::max(0, forwardProjectileCount - 1); }

inline bool CanLinkOrbitShields(int faceCount, float dpsPercent) {
    return dpsPercent > LeastDpsPercent && faceCount > 1;
}

// `dpsPercent`: the damage of one second, as a fraction of the weapon's.
inline float TickDamage(float weaponDamage, float dpsPercent, float dt) {
    return dt > 0.0f && dpsPercent > 0.0f && weaponDamage > 0.0f ? weaponDamage * dpsPercent * dt : 0.0f;
}

}  // namespace RelicProjectileArcRules
