#include "Engine/UI/UiRibbon.h"

#include "Engine/Graphics/Stroke.h"
#include "Engine/UI/Canvas.h"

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

    // From the head to the tail.
    std::vector<StrokePoint> line{{toPixels.Apply(canvas->Node().ToLocal(Node().Position())), 1.0f, {}}};
    for (auto point = _points.rbegin(); point != _points.rend(); ++point) {
        line.push_back({toPixels.Apply(point->position), 1.0f, {}});
    }
    float length = 0.0f, passed = 0.0f;
    for (size_t i = 1; i < line.size(); ++i) length += Distance(line[i - 1].position, line[i].position);
    if (length <= 0.0f) return;
    for (size_t i = 0; i < line.size(); ++i) {
        if (i > 0) passed += Distance(line[i - 1].position, line[i].position);
        line[i].width = Math::Lerp(_headWidth, _tailWidth, passed / length) * toPixels.yAxis.Length();
        line[i].color = _colors.At(passed / length);
        line[i].color.a *= alpha;
    }

    Stroke stroke;
    stroke.Add(line, {.endVertices = 4, .cornerVertices = 2, .softSides = true});
    painter.Triangles(stroke.vertices, stroke.indices, nullptr);
}
