#include "Engine/UI/UiRibbon.h"

#include "Engine/Graphics/Painter.h"
#include "Engine/UI/Canvas.h"

namespace {

constexpr int RoundSteps = 6;   // of the half circle at each end

}  // namespace

void UiRibbon::OnCreate() { Node().GetOrAdd<UiRect>().ForgetReach(); }

void UiRibbon::OnLateFrame() {
    const Canvas* canvas = Node().Rect()->RootCanvas();
    if (!canvas) return;
    std::erase_if(_points, [this](const Point& point) { return Clock::Now() - point.born > _lifetime; });
    const Vector2 position = canvas->Node().ToLocal(Node().Position());
    if (_points.empty() || Distance(_points.back().position, position) >= _minDistance) {
        _points.push_back({position, Clock::Now()});
    }
}

void UiRibbon::Draw(Painter& painter, float alpha) const {
    const Canvas* canvas = Node().Rect()->RootCanvas();
    if (!canvas) return;
    const Affine& toPixels = canvas->Node().World();

    // From the head to the tail, without points that coincide.
    std::vector<Vector2> line{canvas->Node().ToLocal(Node().Position())};
    for (auto point = _points.rbegin(); point != _points.rend(); ++point) {
        if (Distance(point->position, line.back()) > 0.01f) line.push_back(point->position);
    }
    if (line.size() < 2) return;
    float length = 0.0f;
    for (size_t i = 1; i < line.size(); ++i) length += Distance(line[i - 1], line[i]);

    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    const auto add = [&](Vector2 position, Color color) {
        color.a *= alpha;
        vertices.push_back({toPixels.Apply(position), {0.5f, 0.5f}, color});
        return static_cast<uint16_t>(vertices.size() - 1);
    };
    const auto addRoundEnd = [&](Vector2 center, Vector2 outwards, float radius, Color color) {
        const uint16_t middle = add(center, color);
        uint16_t last = add(center + Math::Rotate(outwards, -90.0f) * radius, color);
        for (int step = 1; step <= RoundSteps; ++step) {
            const float angle = -90.0f + 180.0f * static_cast<float>(step) / RoundSteps;
            const uint16_t next = add(center + Math::Rotate(outwards, angle) * radius, color);
            for (const uint16_t corner : {middle, last, next}) indices.push_back(corner);
            last = next;
        }
    };

    float passed = 0.0f;
    uint16_t left = 0, right = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        if (i > 0) passed += Distance(line[i - 1], line[i]);
        const float share = passed / length;
        const float radius = 0.5f * Math::Lerp(_headWidth, _tailWidth, share);
        const Color color = _colors.At(share);
        const Vector2 before = line[i > 0 ? i - 1 : 0], after = line[std::min(i + 1, line.size() - 1)];
        const Vector2 direction = (after - before).Normalized(), side = direction.Perpendicular() * radius;
        if (i == 0) addRoundEnd(line[i], -direction, radius, color);
        const uint16_t nextLeft = add(line[i] + side, color), nextRight = add(line[i] - side, color);
        if (i > 0) {
            for (const uint16_t corner : {left, right, nextLeft, right, nextRight, nextLeft}) indices.push_back(corner);
        }
        left = nextLeft;
        right = nextRight;
        if (i + 1 == line.size()) addRoundEnd(line[i], direction, radius, color);
    }
    painter.Triangles(vertices, indices, nullptr);
}
