// A corner of a triangle, as the painter takes it.
#pragma once

#include <cstdint>
#include <vector>

#include "Engine/Base/Math.h"

struct Vertex {
    Vector2 position;  // device pixels, origin at the bottom left
    Vector2 uv;
    Color color;            // float tint, may exceed 1, straight alpha
    float additive = 0.0f;  // 0 = laid over the picture, 1 = added to it
    // Distance-field glyphs only; all 0 for ordinary pictures. A glyph page holds four fields, one per colour channel.
    // glyphEdge is where the letter ends in the field (0.5 = its own outline) + the number of the channel: 2.5 = the
    // plain outline in the blue one. The soft part of the edge is one screen pixel wide, whatever the scale:
    // glyphSlope tells how much the field changes from one texel to the next.
    float glyphEdge = 0.0f, glyphSlope = 0.0f;
    // Coloured rims behind letters only: where the letter itself begins (without channel). The rim is left out where
    // the letter covers it, so that a fading text doesn't show its rim through. See GlyphShader.h.
    float glyphInner = 0.0f;
    // Rings have neither texture nor field: uv is the way from the centre in pixels, glyphEdge the radius of their line
    // and glyphSlope half its width.
};

// The four corners of a quad come in this order everywhere: bottom left, bottom right, top right, top left.
inline constexpr uint16_t QuadIndices[] = {0, 1, 2, 0, 2, 3};

// Adds a quad to a list of triangles. 16-bit indices reach 16,384 of them.
inline void AppendQuad(const Vertex (&corners)[4], std::vector<Vertex>& vertices, std::vector<uint16_t>& indices) {
    const size_t first = vertices.size();
    vertices.insert(vertices.end(), std::begin(corners), std::end(corners));
    for (const uint16_t corner : QuadIndices) indices.push_back(static_cast<uint16_t>(first + corner));
}
