/*
 * Remembers where its node has been and draws the way as a tapering stroke. OnLateFrame drops
 * points that are too old and records new ones in the root canvas's space; Draw turns them into
 * pixels, from the newest to the oldest.
 */
#include "Engine/UI/UiRibbon.h"

#include "Engine/Graphics/Stroke.h"
#include "Engine/UI/Canvas.h"

namespace {

constexpr double PointSeconds = 0.28;  // that a point stays, on the game clock
constexpr float SmallestStep = 8.0f;   // between two points, canvas units

}  // namespace

void UiRibbon::OnCreate() { Node().GetOrAdd<UiRect>().ForgetReach(); }

void UiRibbon::OnLateFrame() {
    const Canvas* canvas = Node().Rect()->RootCanvas();
    if (!canvas) return;
    std::erase_if(_points, [](const Point& point) { return Clock::Now() - point.born > PointSeconds; });
    const Vector2 position = canvas->Node().ToLocal(Node().Position());
    if (_points.empty() || Distance(_points.back().position, position) >= SmallestStep) {
        _points.push_back({position, Clock::Now()});
    }
}

void UiRibbon::Draw(Painter& painter, float alpha) const {
    // Shared by all ribbons to reuse their memory, hence emptied at the start of each call.
    static std::vector<StrokePoint> s_line;
    static Stroke s_stroke;
    s_line.clear();
    s_stroke.Clear();

    const Canvas* canvas = Node().Rect()->RootCanvas();
    if (!canvas) return;
    // The points are kept in canvas units, so this brings them to the canvas's present place and
    // scale.
    const Affine& toPixels = canvas->Node().World();

    // From the head to the tail.
    s_line.push_back({.position = Node().Position(), .color = {}});
    for (auto point = _points.rbegin(); point != _points.rend(); ++point) {
        s_line.push_back({.position = toPixels.Apply(point->position), .color = {}});
    }
    if (!MeasureAlong(s_line)) return;
    for (StrokePoint& point : s_line) {
        // The length of the axis is the canvas's scale: at 2, a head width of 16 units is drawn 32
        // pixels wide.
        point.width = Math::Lerp(_headWidth, _tailWidth, point.along) * toPixels.yAxis.Length();
        point.color = _colors.At(point.along);
        point.color.a *= alpha;
    }

    s_stroke.Add(s_line, {.endVertices = 4, .cornerVertices = 2, .softSides = true});
    painter.Triangles(s_stroke.vertices, s_stroke.indices, nullptr);
}
