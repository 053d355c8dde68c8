// How far away a task's word boss appears, and which place serves when nothing fits.
#pragma once

#include <algorithm>
#include <vector>

#include "Engine/Base/Math.h"

// Later tasks send the player farther across the map. Negative indices count as the first task.
namespace BossSpawnDistanceRules {

inline constexpr float PlayerBaseMoveSpeed = 5.0f;
inline constexpr float FirstBossWalkSeconds = 35.0f;
inline constexpr float FirstPathDistance = PlayerBaseMoveSpeed * FirstBossWalkSeconds;
inline constexpr float FirstEuclideanMin = 120.0f;
inline constexpr float DistanceWindow = 40.0f;
inline constexpr float EuclideanPerTask = 50.0f;
inline constexpr float PathPerTask = 45.0f;

inline float EuclideanMin(int taskIndex) {
    return FirstEuclideanMin + EuclideanPerTask * static_cast<float>(std::max(taskIndex, 0));
}
inline float EuclideanMax(int taskIndex) { return EuclideanMin(taskIndex) + DistanceWindow; }
inline float MinPathFromStart(int taskIndex) {
    return FirstPathDistance + PathPerTask * static_cast<float>(std::max(taskIndex, 0));
}

}  // namespace BossSpawnDistanceRules

namespace BossSpawnPlacement {

inline constexpr float HardMinPlayerDistance = 80.0f;

// The farthest candidate within the window, else the farthest beyond the hard minimum, else the farthest of all.
Vector2 ChooseFarthestFromPlayer(Vector2 playerPos, const std::vector<Vector2>& candidates, float minDist,
                                 float maxDist, float hardMinPlayerDistance);

}  // namespace BossSpawnPlacement
