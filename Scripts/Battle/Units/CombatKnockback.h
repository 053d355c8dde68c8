// Moves units by a blow without pushing them into rock.
#pragma once

#include "Engine/Base/Math.h"

class SceneNode;

namespace CombatKnockback {

void ApplyDisplacement(SceneNode* target, Vector2 dir, float dist);  // at once; without a direction along +x
// The part of it that the map leaves free; along a wall when it would end in rock.
Vector2 ClipWalkable(Vector2 from, Vector2 delta, float probeSpacing = 0.15f);

}  // namespace CombatKnockback
