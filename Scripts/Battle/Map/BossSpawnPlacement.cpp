/*
 * Scans the candidates up to three times with ever looser bounds, comparing squared straight-line
 * distances, and gives back the player's own position when the list is empty, so callers have to
 * expect a place at distance zero.
 */
#include "Battle/Map/BossSpawnPlacement.h"

#include <optional>

Vector2 BossSpawnPlacement::ChooseFarthestFromPlayer(Vector2 playerPos, const std::vector<Vector2>& candidates,
                                                     float minDist, float maxDist, float hardMinPlayerDistance) {
    const auto farthest = [&](float low, float high) {
        std::optional<Vector2> best;
        for (const Vector2 place : candidates) {
            const float sqr = SqrDistance(place, playerPos);
            if (sqr < low * low || sqr > high * high) continue;
            // Strictly farther, so among equals the earliest candidate stays.
            if (!best || sqr > SqrDistance(*best, playerPos)) best = place;
        }
        return best;
    };
    constexpr float Anywhere = 1e9f;
    if (const auto place = farthest(minDist, maxDist)) return *place;
    if (const auto place = farthest(hardMinPlayerDistance, Anywhere)) return *place;
    return farthest(0.0f, Anywhere).value_or(playerPos);
}
