// A placed letter as the quad that the painter takes.
#pragma once

#include "Engine/Graphics/Vertex.h"
#include "Engine/Text/GlyphField.h"
#include "Engine/Text/TextLayout.h"

// Builds the four corners counterclockwise from the bottom left, with y up. Letter and outline
// share the same positions and uv and differ only in their edge values.
struct GlyphQuad {
    enum class Part : uint8_t { Letter, Outline };  // outlines are drawn first, all of them

    GlyphQuad(const PlacedGlyph& glyph, Part part, Vector2 origin, Color color) {
        const Vector2 min = glyph.rect.Min() + origin, max = glyph.rect.Max() + origin;
        const Vector2 uvMin = glyph.uv.Min(), uvMax = glyph.uv.Max();
        // The lean moves positions but not uv, which slants the picture: a leanTop of 2 puts a top
        // edge from 10 to 20 at 12 to 22.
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
            // An outline also carries the fractional part of the letter's own edge, so 2.5 gives
            // 0.5.
            corner.glyphInner = part == Part::Outline ? glyph.edge - std::floor(glyph.edge) : 0.0f;
            corner.glyphSlope = GlyphField::PerPixel;
        }
    }

    Vertex corners[4];
};
