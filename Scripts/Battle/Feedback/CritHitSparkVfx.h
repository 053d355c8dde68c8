// Hot sparks that fly on from where a critical hit struck.
#pragma once

#include "Engine/Base/Math.h"

namespace CritHitSparkVfx {

Vector3 ContactPoint(Vector3 bodyCenter, Vector2 impactDir);  // on the side that the blow came from
void Play(Vector3 contact, Vector2 impactDir);

}  // namespace CritHitSparkVfx
