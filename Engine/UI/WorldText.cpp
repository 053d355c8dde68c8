#include <vector>

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphQuad.h"
#include "Engine/UI/UiText.h"

namespace {

constexpr float UnitsPerPoint = 0.1f;

}  // namespace

// World units per font point. A mirrored parent doesn't mirror its name.
Vector2 WorldText::Scale() const {
    const Vector2 scale = Node().WorldScale();
    return Vector2{std::fabs(scale.x), std::fabs(scale.y)} * UnitsPerPoint;
}

Vector2 WorldText::Corner() const {
    _layout.Set(_text, _style, {});
    const auto alignment = static_cast<int>(_style.alignment);
    const float column = static_cast<float>(alignment % 3), row = static_cast<float>(alignment / 3);
    return {-_layout.Size().x * 0.5f * column, _layout.Size().y * 0.5f * row};
}

Bounds WorldText::BoundsAt(Vector2 position) const {
    const Vector2 scale = Scale();
    const Vector2 corner = Corner();
    // Marks, outlines and slanted letters reach a little beyond their lines.
    const float margin = _layout.FontSize() * 0.25f;
    return {position + Vector2{corner.x - margin, corner.y - _layout.Size().y - margin} * scale,
            position + Vector2{corner.x + _layout.Size().x + margin, corner.y + margin} * scale};
}

Bounds WorldText::WorldBounds() const { return BoundsAt(Node().Position()); }

Bounds WorldText::DrawnBounds() const { return BoundsAt(Node().DrawnWorld().offset); }

void WorldText::Draw(Painter& painter, const Affine& toScreen) {
    const Vector2 scale = Scale();
    const Affine toPixels = toScreen * Affine::Pose(Node().DrawnWorld().offset, 0.0f, scale);
    const Vector2 corner = Corner();

    static std::vector<Vertex> s_vertices;
    static std::vector<uint16_t> s_indices;
    int page = -1;
    const auto flush = [&] {
        if (!s_vertices.empty()) painter.Triangles(s_vertices, s_indices, GlyphAtlas::Page(page).get());
        s_vertices.clear();
        s_indices.clear();
    };
    const auto add = [&](const PlacedGlyph& glyph, GlyphQuad::Part part, Color color) {
        if (glyph.page != page) flush();
        page = glyph.page;
        GlyphQuad quad(glyph, part, corner, color);
        for (Vertex& vertex : quad.corners) vertex.position = toPixels.Apply(vertex.position);
        quad.AppendTo(s_vertices, s_indices);
    };
    for (const PlacedGlyph& glyph : _layout.Glyphs()) {
        if (glyph.outlineEdge <= 0.0f) continue;
        const Color color = _style.outlineColor;
        add(glyph, GlyphQuad::Part::Outline, color.WithAlpha(color.a * _color.a));
    }
    for (const PlacedGlyph& glyph : _layout.Glyphs()) {
        add(glyph, GlyphQuad::Part::Letter, glyph.isColored ? glyph.color.WithAlpha(_color.a) : _color);
    }
    flush();
}
