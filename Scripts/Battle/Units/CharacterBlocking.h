// Keeps moving units from walking through each other, and moves them by a knockback without pushing them into rock.
#pragma once

#include "Engine/Base/Math.h"

class BattleMap;
class Collider;
class SceneNode;

namespace BattleCharacterColliderBlocker {

// The part of a wanted movement that other characters leave free: up to the first of them, then along its side.
Vector2 ClipDeltaAgainstCharacters(Vector2 delta, const Collider* selfCol, const SceneNode* selfRoot);
bool IsOtherCharacterBlocker(const Collider* collider, const SceneNode* selfRoot);

}  // namespace BattleCharacterColliderBlocker

namespace CombatKnockback {

void ApplyDisplacement(SceneNode* target, Vector2 dir, float dist);     // at once; without a direction along +x
Vector2 ClipWalkable(Vector2 from, Vector2 delta);
Vector2 ClipAlongWalkableRay(Vector2 from, Vector2 delta, const BattleMap& map);

}  // namespace CombatKnockback
