// Maps points from one coordinate system to another: a 2 × 2 matrix and an offset.
#pragma once

#include "Engine/Base/Math.h"

struct Affine {
    Vector2 xAxis{1.0f, 0.0f}, yAxis{0.0f, 1.0f}, offset;

    static Affine Pose(Vector2 position, float degrees, Vector2 scale);

    Vector2 Apply(Vector2 p) const { return xAxis * p.x + yAxis * p.y + offset; }
    Vector2 ApplyDirection(Vector2 d) const { return xAxis * d.x + yAxis * d.y; }
    Affine operator*(const Affine& inner) const {
        return {ApplyDirection(inner.xAxis), ApplyDirection(inner.yAxis), Apply(inner.offset)};
    }
    Affine Inverse() const;  // a flattened axis (scale 0) counts as scale 1, so the result is always finite

    // The upright box around a box that was moved, turned and scaled.
    Bounds BoxAround(const Bounds& box) const;
    Rect BoxAround(const Rect& box) const;
};
