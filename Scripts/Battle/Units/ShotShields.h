// What stops monsters' shots on their way besides walls: the shields that orbit the player. Set by the shields.
#pragma once

#include "Engine/Base/Math.h"

namespace ShotShields {

inline bool (*Block)(Vector2 from, Vector2 to, bool isHit) = nullptr;

inline bool TryBlock(Vector2 from, Vector2 to) { return Block && Block(from, to, true); }  // the shield shows the hit
inline bool IsBetween(Vector2 from, Vector2 to) { return Block && Block(from, to, false); }

}  // namespace ShotShields
