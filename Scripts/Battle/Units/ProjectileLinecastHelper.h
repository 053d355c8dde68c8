// Whether a wall stands between two points, and where: for everything that shoots, aims or looks in a battle. Units,
// crystals and the shooter's own parts are no walls, nor is anything else that moves.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"

class Collider;
class SceneNode;

namespace ProjectileLinecastHelper {

// Just in front of the nearest wall on the way; none when the way is free.
std::optional<Vector2> TryGetWallBlockPoint(Vector2 from, Vector2 to, const SceneNode* ownerRoot = nullptr);
bool HasClearLineOfSight(Vector2 from, Vector2 to, const SceneNode* ownerRoot = nullptr);
Vector2 ClipEndToWallOrRange(Vector2 from, Vector2 to, float maxDistance, const SceneNode* ownerRoot = nullptr);

bool IsBlockingWall(const Collider* collider, const SceneNode* ownerRoot);

}  // namespace ProjectileLinecastHelper
