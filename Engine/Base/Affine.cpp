/*
 * Builds and inverts mappings in the plane, and finds upright boxes around mapped ones. Both forms
 * of BoxAround work from the two mapped axes instead of from four corners.
 */
#include "Engine/Base/Affine.h"

namespace {

constexpr float Flat = 1e-12f;  // what counts as no length or area at all

}  // namespace

Affine Affine::Pose(Vector2 position, float degrees, Vector2 scale) {
    if (degrees == 0.0f) return {{scale.x, 0.0f}, {0.0f, scale.y}, position};
    const Vector2 x = Math::DirectionOf(degrees);
    return {x * scale.x, x.Perpendicular() * scale.y, position};
}

Affine Affine::Inverse() const {
    Affine from = *this;
    float determinant = Cross(from.xAxis, from.yAxis);
    if (std::fabs(determinant) < Flat) {
        // Compares the squared length, so an axis shorter than about 0.000001 is flat.
        const auto isFlat = [](Vector2 axis) { return axis.SqrLength() < Flat; };
        if (isFlat(from.xAxis) && isFlat(from.yAxis)) from.xAxis = {1.0f, 0.0f};
        if (isFlat(from.xAxis)) from.xAxis = -from.yAxis.Normalized().Perpendicular();
        if (isFlat(from.yAxis)) from.yAxis = from.xAxis.Normalized().Perpendicular();
        determinant = Cross(from.xAxis, from.yAxis);
        // Two axes that are long enough but parallel still span no area; the identity stands in
        // for the inverse.
        if (std::fabs(determinant) < Flat) return {};
    }
    Affine result;
    result.xAxis = Vector2{from.yAxis.y, -from.xAxis.y} / determinant;
    result.yAxis = Vector2{-from.yAxis.x, from.xAxis.x} / determinant;
    // Chosen so that the inverse brings the old offset back to zero; it needs both axes of the
    // result first.
    result.offset = -result.ApplyDirection(from.offset);
    return result;
}

Bounds Affine::BoxAround(const Bounds& box) const {
    const Vector2 half = box.Size() * 0.5f, center = Apply(box.Center());
    // Absolute values add up the farthest reach of both axes: half sizes (2, 1) after a quarter
    // turn reach (1, 2).
    const Vector2 reach{std::fabs(xAxis.x) * half.x + std::fabs(yAxis.x) * half.y,
                        std::fabs(xAxis.y) * half.x + std::fabs(yAxis.y) * half.y};
    return {center - reach, center + reach};
}

Rect Affine::BoxAround(const Rect& box) const {
    const Vector2 x = ApplyDirection({box.width, 0.0f}), y = ApplyDirection({0.0f, box.height});
    const Vector2 corner = Apply(box.Min());
    return {corner.x + std::min(x.x, 0.0f) + std::min(y.x, 0.0f), corner.y + std::min(x.y, 0.0f) + std::min(y.y, 0.0f),
            std::fabs(x.x) + std::fabs(y.x), std::fabs(x.y) + std::fabs(y.y)};
}
