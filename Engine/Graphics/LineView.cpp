/*
 * Turns points into a stroke of triangles and finds the box around it. Draw brings the points to
 * the screen, measures how far along each one lies, takes width and colour from that share and
 * passes the stroke to the painter. Both bounds go through BoundsUnder with different poses.
 * Draw's buffers are static and shared by all lines, so it must not run on two threads at once.
 */
#include "Engine/Graphics/LineView.h"

#include <algorithm>

#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/Stroke.h"
#include "Engine/Scene/SceneNode.h"

Bounds LineView::BoundsUnder(const Affine& pose) const {
    if (_points.empty()) return {pose.offset, pose.offset};
    const Affine toWorld = _worldSpace ? Affine{} : pose;
    const Vector2 first = toWorld.Apply(_points[0]);
    Bounds bounds{first, first};
    for (const Vector3& point : _points) bounds = bounds.Including(toWorld.Apply(point));
    const float half = std::max(_startWidth, _endWidth) * _widthFactor * 0.5f;
    return bounds.GrownBy({half, half});
}

Bounds LineView::WorldBounds() const { return BoundsUnder(Node().World()); }
Bounds LineView::DrawnBounds() const { return _points.size() < 2 ? NothingDrawn : BoundsUnder(Node().DrawnWorld()); }

void LineView::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<StrokePoint> s_points;
    static Stroke s_stroke;
    s_points.clear();
    s_stroke.Clear();

    const Affine pose = _worldSpace ? toScreen : toScreen * Node().DrawnWorld();
    for (const Vector3& point : _points) s_points.push_back({.position = pose.Apply(point), .color = {}});
    if (_closed && _points.size() > 2) s_points.push_back(s_points.front());
    // Needs the closing point already in place, and must run before the loop below reads along.
    MeasureAlong(s_points);

    // Taken from toScreen alone, so the node's scale doesn't count: a width of 0.1 at 100 pixels
    // per unit gives 10 pixels.
    const float pixelsPerUnit = toScreen.yAxis.y;
    for (StrokePoint& point : s_points) {
        point.width = Math::Lerp(_startWidth, _endWidth, point.along) * _widthFactor * pixelsPerUnit;
        point.color = LookOf(nullptr, Math::Lerp(_start, _end, point.along)).color;
    }

    const Look look = LookOf(nullptr, Color::White);
    s_stroke.Add(s_points, {.closed = _closed,
                            .endVertices = _endVertices,
                            .cornerVertices = _cornerVertices,
                            .softSides = !look.texture});
    for (Vertex& vertex : s_stroke.vertices) vertex.additive = look.additive;
    painter.Triangles(s_stroke.vertices, s_stroke.indices, look.texture);
}
