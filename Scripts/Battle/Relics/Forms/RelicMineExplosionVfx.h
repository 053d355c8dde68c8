// The blast of a mine: a flash, fire, sparks and smoke.
#pragma once

#include "Engine/Base/Math.h"

namespace RelicMineExplosionVfx {

void Play(Vector2 worldPos, float mineRadius, float scaleMul);

}  // namespace RelicMineExplosionVfx
