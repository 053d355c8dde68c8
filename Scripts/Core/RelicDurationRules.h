// How the player's duration bonus stretches everything that lasts for a while: potions, mines, black holes, turrets.
#pragma once

#include <algorithm>

namespace RelicDurationRules {

// The bonus is a fraction; one below 0 shortens nothing.
inline float Scale(float baseSeconds, float durationPercent) {
    return baseSeconds > 0.0f ? baseSeconds * std::max(1.0f, 1.0f + durationPercent) : 0.0f;
}

// For an effect that is renewed while it still runs.
inline float ExtendRemain(float remainingSeconds, float addSeconds) {
    return std::max(0.0f, remainingSeconds) + std::max(0.0f, addSeconds);
}

}  // namespace RelicDurationRules
