// Moves units by a blow without pushing them into rock.
#pragma once

#include "Engine/Base/Math.h"

class SceneNode;

namespace CombatKnockback {

inline constexpr float ProbeSpacing = 0.15f;

// Moves the target at once, so that its own move in this step can't undo it. Without a direction it goes along +x.
// False when there is no room.
bool ApplyDisplacement(SceneNode* target, Vector2 dir, float dist, float probeSpacing = ProbeSpacing);
// The part of it that the map leaves free; along a wall when it would end in rock.
Vector2 ClipWalkable(Vector2 from, Vector2 delta, float probeSpacing = ProbeSpacing);

}  // namespace CombatKnockback
