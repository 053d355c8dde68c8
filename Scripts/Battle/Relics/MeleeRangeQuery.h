// Distances for aiming. The reach of a blade in the hand is measured between the bounding boxes of two bodies, that of
// everything else between their centres.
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
