// How far two bodies are apart, from side to side of the upright boxes around them: what a blade in the hand reaches is
// measured like that, what is shot from centre to centre.
#pragma once

#include <algorithm>
#include <cmath>

#include "Engine/Base/Math.h"

namespace MeleeRangeQuery {

inline float AabbSurfaceGapSq(const Bounds& a, const Bounds& b) {
    const Vector2 apart = b.Center() - a.Center();
    const Vector2 reach = (a.Size() + b.Size()) * 0.5f;
    return Math::Max({std::abs(apart.x) - reach.x, std::abs(apart.y) - reach.y}, {}).SqrLength();
}

inline bool IsWithinAabbSurfaceRange(const Bounds& attacker, const Bounds& target, float range) {
    return range >= 0.0f && AabbSurfaceGapSq(attacker, target) <= range * range;
}

inline bool IsWithinCenterRange(Vector2 from, Vector2 to, float range) {
    return range >= 0.0f && SqrDistance(from, to) <= range * range;
}

}  // namespace MeleeRangeQuery
