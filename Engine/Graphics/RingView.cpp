#include "Engine/Graphics/RingView.h"

#include <algorithm>

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float SoftSide = 0.5f;  // pixels beyond the edges that are partly covered
// The shader cuts the circle out of a band with straight sides. Shorter pieces cover less beside the line, and are more.
constexpr float SideBulge = 4.0f;  // pixels between a piece's side and the circle
constexpr int FewestPieces = 8;

}  // namespace

Bounds RingView::Around(Vector2 center) const {
    const float reach = _radius + _width * 0.5f;
    return Bounds{center, center}.GrownBy({reach, reach});
}

Bounds RingView::WorldBounds() const { return Around(Node().Position()); }
Bounds RingView::DrawnBounds() const { return Around(Node().DrawnWorld().offset); }

void RingView::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<Vertex> s_vertices;
    static std::vector<uint16_t> s_indices;
    s_vertices.clear();
    s_indices.clear();

    const Vector2 center = toScreen.Apply(Node().DrawnWorld().offset);
    const float pixelsPerUnit = toScreen.yAxis.y;
    const float radius = _radius * pixelsPerUnit, halfWidth = _width * 0.5f * pixelsPerUnit;
    const float reach = halfWidth + SoftSide;
    const int pieces =
        std::max(Math::CeilToInt(Math::Pi * std::sqrt((radius + reach) / (2.0f * SideBulge))), FewestPieces);

    // The inner side's corners lie on the line's edge, the outer side touches it between its own.
    const float inner = std::max(radius - reach, 0.0f);
    const float outer = (radius + reach) / std::cos(Math::Pi / static_cast<float>(pieces));
    const Look start = LookOf(nullptr, _start), end = LookOf(nullptr, _end);
    for (int i = 0; i <= pieces; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(pieces);
        const Vector2 direction = Math::DirectionOf(360.0f * along);
        for (const float distance : {inner, outer}) {
            s_vertices.push_back({.position = center + direction * distance,
                                  .uv = direction * distance,
                                  .color = Math::Lerp(start.color, end.color, along),
                                  .additive = start.additive,
                                  .glyphEdge = radius,
                                  .glyphSlope = halfWidth});
        }
        if (i == pieces) break;
        for (const int corner : {0, 1, 3, 0, 3, 2}) s_indices.push_back(static_cast<uint16_t>(2 * i + corner));
    }
    painter.Triangles(s_vertices, s_indices, nullptr);
}
