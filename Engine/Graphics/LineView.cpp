#include "Engine/Graphics/LineView.h"

#include <algorithm>

#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/Stroke.h"
#include "Engine/Scene/SceneNode.h"

Bounds LineView::BoundsUnder(const Affine& pose) const {
    if (_points.empty()) return {pose.offset, pose.offset};
    Vector2 min = _worldSpace ? Vector2{_points[0]} : pose.Apply(_points[0]), max = min;
    for (const Vector3& point : _points) {
        const Vector2 p = _worldSpace ? Vector2{point} : pose.Apply(point);
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    const float half = std::max(_startWidth, _endWidth) * _widthFactor * 0.5f;
    return {min - Vector2{half, half}, max + Vector2{half, half}};
}

Bounds LineView::WorldBounds() const { return BoundsUnder(Node().World()); }
Bounds LineView::DrawnBounds() const { return _points.size() < 2 ? NothingDrawn : BoundsUnder(Node().DrawnWorld()); }

// Between its points a line has one colour running into the next, so every key of the gradient needs a point.
void LineView::AddGradientKeys(std::vector<StrokePoint>& points) const {
    std::vector<float> distances{0.0f};
    for (size_t i = 1; i < points.size(); ++i) {
        distances.push_back(distances.back() + Distance(points[i - 1].position, points[i].position));
    }
    const float length = distances.back();
    if (length <= 0.0f) return;

    std::vector<float> keys;
    for (const auto& key : _gradient->colors) keys.push_back(key.time);
    for (const auto& key : _gradient->alphas) keys.push_back(key.time);
    for (const float key : keys) {
        if (key <= 0.0f || key >= 1.0f) continue;
        const size_t next = static_cast<size_t>(std::ranges::upper_bound(distances, key * length) - distances.begin());
        if (next == 0 || next >= points.size()) continue;
        const float t = Math::InverseLerp(distances[next - 1], distances[next], key * length);
        StrokePoint between = points[next];
        between.position = Math::Lerp(points[next - 1].position, points[next].position, t);
        points.insert(points.begin() + static_cast<std::ptrdiff_t>(next), between);
        distances.insert(distances.begin() + static_cast<std::ptrdiff_t>(next), key * length);
    }
}

void LineView::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<StrokePoint>& s_points = *new std::vector<StrokePoint>();
    static Stroke& s_stroke = *new Stroke();
    s_points.clear();
    s_stroke.Clear();

    const Affine pose = _worldSpace ? toScreen : toScreen * Node().DrawnWorld();
    for (const Vector3& point : _points) s_points.push_back({pose.Apply(point), 1.0f, {}});
    if (_closed && _points.size() > 2) s_points.push_back(s_points.front());
    if (_gradient) AddGradientKeys(s_points);

    float length = 0.0f, passed = 0.0f;
    for (size_t i = 1; i < s_points.size(); ++i) length += Distance(s_points[i - 1].position, s_points[i].position);
    const float pixelsPerUnit = toScreen.yAxis.y;
    for (size_t i = 0; i < s_points.size(); ++i) {
        if (i > 0) passed += Distance(s_points[i - 1].position, s_points[i].position);
        const float along = length > 0.0f ? passed / length : 0.0f;
        s_points[i].width = Math::Lerp(_startWidth, _endWidth, along) * _widthFactor * pixelsPerUnit;
        s_points[i].color = LookOf(nullptr, _gradient ? _gradient->At(along) : Math::Lerp(_start, _end, along)).color;
    }

    const Look look = LookOf(nullptr, Color::White);
    s_stroke.Add(s_points, {.closed = _closed,
                            .endVertices = _endVertices,
                            .cornerVertices = _cornerVertices,
                            .softSides = !look.texture});
    for (Vertex& vertex : s_stroke.vertices) vertex.additive = look.additive;
    painter.Triangles(s_stroke.vertices, s_stroke.indices, look.texture);
}
