// Keeps moving units from walking through each other.
#pragma once

#include "Engine/Base/Math.h"

class Collider;
class SceneNode;

namespace BattleCharacterColliderBlocker {

// The part of a wanted movement that other characters leave free: up to the first of them, then along its side. All of
// it while the unit's own collider is switched off.
Vector2 ClipDeltaAgainstCharacters(Vector2 delta, const Collider* selfCol, const SceneNode* selfRoot);
bool IsOtherCharacterBlocker(const Collider* collider, const SceneNode* selfRoot);

}  // namespace BattleCharacterColliderBlocker
