// The pull of black holes on units. Code that moves a unit's body in a step has to add it to the move.
#pragma once

#include "Engine/Base/Math.h"

class PhysicsBody;

namespace OutsidePull {

// Gives each body its summed pull once in a physics step, further calls get none. Set by what pulls.
inline Vector2 (*Source)(PhysicsBody& body) = nullptr;

inline Vector2 Consume(PhysicsBody* body) { return body && Source ? Source(*body) : Vector2{}; }

}  // namespace OutsidePull
