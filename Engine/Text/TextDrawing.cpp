/*
 * Paints a finished layout as textured triangles, gathered in static buffers and sent off whenever
 * the atlas page changes. Outlines go first and letters after them, so that no outline covers a
 * neighbouring letter. The buffers are shared by all calls, so two threads must not draw at once.
 */
#include "Engine/Text/TextDrawing.h"

#include <vector>

#include "Engine/Base/Affine.h"
#include "Engine/Graphics/Painter.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphQuad.h"

void DrawLayout(Painter& painter, const TextLayout& layout, Vector2 corner, const Affine& toPixels, Color color,
                Color outline) {
    static std::vector<Vertex> s_vertices;
    static std::vector<uint16_t> s_indices;
    int page = -1;
    const auto flush = [&] {
        if (!s_vertices.empty()) painter.Triangles(s_vertices, s_indices, GlyphAtlas::Page(page).get());
        s_vertices.clear();
        s_indices.clear();
    };
    const auto add = [&](const PlacedGlyph& glyph, GlyphQuad::Part part, Color tint) {
        // The flush must come before the page changes, because it draws with the old one. The
        // first flush finds nothing to draw.
        if (glyph.page != page) flush();
        page = glyph.page;
        GlyphQuad quad(glyph, part, corner, tint);
        for (Vertex& vertex : quad.corners) vertex.position = toPixels.Apply(vertex.position);
        AppendQuad(quad.corners, s_vertices, s_indices);
    };
    for (const PlacedGlyph& glyph : layout.Glyphs()) {
        if (glyph.outlineEdge > 0.0f) add(glyph, GlyphQuad::Part::Outline, outline.WithAlpha(outline.a * color.a));
    }
    for (const PlacedGlyph& glyph : layout.Glyphs()) {
        add(glyph, GlyphQuad::Part::Letter, glyph.isColored ? glyph.color.WithAlpha(color.a) : color);
    }
    flush();
}
