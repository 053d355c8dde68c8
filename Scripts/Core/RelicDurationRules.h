// How the player's duration bonus prolongs potions, mines, black holes and turrets.
#pragma once

#include <algorithm>

namespace RelicDurationRules {

// The bonus is a fraction; one below 0 shortens nothing.
inline float Scale(float baseSeconds, float durationPercent) {
    return baseSeconds > 0.0f ? baseSeconds * std::max(1.0f, 1.0f + durationPercent) : 0.0f;
}

// The seconds left of an effect that is used again before it has ended.
inline float ExtendRemain(float remainingSeconds, float addSeconds) {
    return std::max(0.0f, remainingSeconds) + std::max(0.0f, addSeconds);
}

}  // namespace RelicDurationRules
