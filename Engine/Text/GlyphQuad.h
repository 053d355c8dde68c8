// A placed letter as the four corners that the painter takes.
#pragma once

#include "Engine/Graphics/Painter.h"
#include "Engine/Text/GlyphField.h"
#include "Engine/Text/TextLayout.h"

struct GlyphQuad {
    enum class Part : uint8_t { Letter, Outline };    // outlines are drawn first, all of them

    GlyphQuad(const PlacedGlyph& glyph, Part part, Vector2 origin, Color color) {
        const Vector2 min = glyph.rect.Min() + origin, max = glyph.rect.Max() + origin;
        const Vector2 uvMin = glyph.uv.Min(), uvMax = glyph.uv.Max();
        corners[0].position = {min.x + glyph.leanBottom, min.y};
        corners[1].position = {max.x + glyph.leanBottom, min.y};
        corners[2].position = {max.x + glyph.leanTop, max.y};
        corners[3].position = {min.x + glyph.leanTop, max.y};
        corners[0].uv = uvMin;
        corners[1].uv = {uvMax.x, uvMin.y};
        corners[2].uv = uvMax;
        corners[3].uv = {uvMin.x, uvMax.y};
        for (Vertex& corner : corners) {
            corner.color = color;
            corner.glyphEdge = part == Part::Outline ? glyph.outlineEdge : glyph.edge;
            corner.glyphInner = part == Part::Outline ? glyph.edge - std::floor(glyph.edge) : 0.0f;
            corner.glyphSlope = GlyphField::PerPixel;
        }
    }

    // Behind what is there already; 16-bit indices reach 16,384 letters.
    void AppendTo(std::vector<Vertex>& vertices, std::vector<uint16_t>& indices) const {
        const size_t first = vertices.size();
        vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
        for (const size_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
    }

    Vertex corners[4];      // bottom left, bottom right, top right, top left
};
