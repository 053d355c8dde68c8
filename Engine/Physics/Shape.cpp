/*
 * Does the geometry of upright boxes rounded by a radius: a plain box has radius 0, and a circle
 * has half sides of 0. Point tests measure how far a point lies beyond the inner box and compare
 * that with the radius. Meet finds where a ray enters, while Normal and LeadsDeeper describe a
 * point at the surface. Directions must have length 1, since results are distances along them.
 */
#include "Engine/Physics/Shape.h"

#include <limits>

namespace {

Vector2 Abs(Vector2 v) { return {std::fabs(v.x), std::fabs(v.y)}; }
Vector2 Positive(Vector2 v) { return {std::max(v.x, 0.0f), std::max(v.y, 0.0f)}; }

// Both take the start relative to the centre.
std::optional<float> MeetBox(Vector2 from, Vector2 direction, Vector2 half) {
    // The stretch of the ray between both pairs of sides, narrowed by one pair after the other.
    // From -5 towards a half side of 1, in becomes 4 and out 6. A start inside keeps in at 0, and
    // a box behind the start makes out negative, so there is no hit.
    float in = 0.0f;
    float out = std::numeric_limits<float>::infinity();
    const auto cut = [&](float start, float along, float edge) {
        // Parallel to these sides there is nothing to divide by: the ray lies between them all
        // along, or never.
        if (along == 0.0f) return std::fabs(start) <= edge;
        const float sign = along > 0.0f ? 1.0f : -1.0f;
        in = std::max(in, (-edge * sign - start) / along);
        out = std::min(out, (edge * sign - start) / along);
        return in <= out;
    };
    if (!cut(from.x, direction.x, half.x) || !cut(from.y, direction.y, half.y)) return std::nullopt;
    return in;
}

std::optional<float> MeetCircle(Vector2 from, Vector2 direction, float radius) {
    // How far the line passes from the centre. From (-5, 3) along +x with radius 5 that is 3, so
    // half the chord is 4, its middle 5 ahead, and the circle is met at 1.
    const float aside = Cross(direction, from);
    const float sqrHalfChord = radius * radius - aside * aside;
    if (sqrHalfChord < 0.0f) return std::nullopt;
    const float toMiddle = -Dot(from, direction);
    const float halfChord = std::sqrt(sqrHalfChord);
    // Even the far end of the chord lies behind the start.
    if (toMiddle + halfChord < 0.0f) return std::nullopt;
    return std::max(toMiddle - halfChord, 0.0f);
}

}  // namespace

Shape Shape::ShrunkBy(float by) const {
    // The rounding is used up first, then the sides: shrinking by 1 with a radius of 0.25 takes
    // the remaining 0.75 off each half side, down to 0 at the least.
    if (radius >= by) return {center, half, radius - by};
    const float rest = by - radius;
    return {center, Positive(half - Vector2{rest, rest}), 0.0f};
}

bool Shape::Touches(Vector2 point) const { return Positive(Abs(point - center) - half).SqrLength() <= radius * radius; }

bool Shape::TouchesTurned(const Shape& box, float degrees) const {
    const Vector2 right = Math::DirectionOf(degrees);
    const Vector2 up = right.Perpendicular();
    const Vector2 apart = center - box.center;
    const Vector2 inBox{std::fabs(Dot(apart, right)), std::fabs(Dot(apart, up))};
    if (radius > 0.0f) return Positive(inBox - box.half).SqrLength() <= radius * radius;

    // Two boxes are apart when a side of one of them separates them.
    const Vector2 boxReach = Abs(right) * box.half.x + Abs(up) * box.half.y;
    // How far this upright box reaches along the axes of the turned one, the counterpart of
    // boxReach.
    const Vector2 reachInBox{half.x * std::fabs(right.x) + half.y * std::fabs(right.y),
                             half.x * std::fabs(up.x) + half.y * std::fabs(up.y)};
    return std::fabs(apart.x) <= half.x + boxReach.x && std::fabs(apart.y) <= half.y + boxReach.y &&
           inBox.x <= box.half.x + reachInBox.x && inBox.y <= box.half.y + reachInBox.y;
}

float Shape::Distance(Vector2 point) const {
    const Vector2 beyond = Abs(point - center) - half;
    // Outside, the first term is the way to the inner box; inside it is 0, and the second gives
    // the depth below the closest side as a negative number. With half sides of 2 and 1, a point
    // 1.5 to the right of the centre gets -0.5 before the radius is taken off.
    return Positive(beyond).Length() + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
}

Vector2 Shape::Nearest(Vector2 point) const {
    const Vector2 core{Math::Clamp(point.x, center.x - half.x, center.x + half.x),
                       Math::Clamp(point.y, center.y - half.y, center.y + half.y)};
    const Vector2 out = point - core;
    const float length = out.Length();
    // A point inside is its own answer. This also keeps a length of 0 from being divided by.
    return length <= radius ? point : core + out * (radius / length);
}

Vector2 Shape::Normal(Vector2 point) const {
    const Vector2 from = point - center;
    const Vector2 beyond = Abs(from) - half;
    const Vector2 sign{from.x < 0.0f ? -1.0f : 1.0f, from.y < 0.0f ? -1.0f : 1.0f};
    constexpr float Noise = 1e-5f;  // a point on a side can lie that far beyond it
    // Beyond both sides the normal points away from the corner; otherwise it belongs to the side
    // that the point is furthest beyond or least deep behind.
    if (beyond.x > Noise && beyond.y > Noise) return beyond * sign / beyond.Length();
    return beyond.x >= beyond.y ? Vector2{sign.x, 0.0f} : Vector2{0.0f, sign.y};
}

std::optional<float> Shape::Meet(Vector2 from, Vector2 direction) const {
    const Vector2 start = from - center;
    if (radius <= 0.0f) return MeetBox(start, direction, half);
    if (half == Vector2{}) return MeetCircle(start, direction, radius);

    // A rounded box is two boxes laid across each other and a circle at each corner.
    if (!MeetBox(start, direction, Reach())) return std::nullopt;
    std::optional<float> nearest;
    const auto take = [&](std::optional<float> distance) {
        if (distance && (!nearest || *distance < *nearest)) nearest = distance;
    };
    take(MeetBox(start, direction, {half.x + radius, half.y}));
    take(MeetBox(start, direction, {half.x, half.y + radius}));
    for (const Vector2 corner : {half, Vector2{-half.x, half.y}, Vector2{half.x, -half.y}, -half}) {
        // The parts overlap, so the nearest entry into one of them is the entry into the whole; a
        // start inside a part gives 0.
        take(MeetCircle(start - corner, direction, radius));
    }
    return nearest;
}

bool Shape::LeadsDeeper(Vector2 from, Vector2 direction) const {
    constexpr float Step = 0.01f;
    constexpr float Least = 0.001f;  // sliding along the edge is not going deeper, whatever the rounding says
    // Compares the distance before and after a small step. It must fall by more than 0.01 * 0.001
    // = 0.00001, so a direction tilted less than about 0.001 radians into a flat side still counts
    // as sliding.
    return Distance(from + direction * Step) < Distance(from) - Step * Least;
}
