// An upright box with rounded corners. Boxes have no rounding, circles have no sides, and moving one shape against
// another is the same as moving a point against the sum of both, which is such a shape again: so the few closed forms
// below answer every question of the physics part.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"

struct Shape {
    Vector2 center;
    Vector2 half;  // half width and height without the rounding
    float radius = 0.0f;

    Vector2 Reach() const { return half + Vector2{radius, radius}; }
    Bounds Box() const { return {center - Reach(), center + Reach()}; }
    Shape GrownBy(float by) const { return {center, half, radius + by}; }
    Shape GrownBy(const Shape& other) const { return {center, half + other.half, radius + other.radius}; }
    Shape ShrunkBy(float by) const;

    bool Touches(Vector2 point) const;                          // the edge counts
    bool TouchesTurned(const Shape& box, float degrees) const;  // a box that is turned about its centre
    float Distance(Vector2 point) const;                        // to the edge; negative inside
    Vector2 Nearest(Vector2 point) const;                       // the point itself when it lies inside
    Vector2 Normal(Vector2 point) const;                        // outward, of the edge nearest to the point

    // How far a point outside travels along a direction of length 1 until it touches the shape.
    std::optional<float> Meet(Vector2 from, Vector2 direction) const;
    // Whether going that way brings a point at the edge or inside deeper into the shape.
    bool LeadsDeeper(Vector2 from, Vector2 direction) const;
};
