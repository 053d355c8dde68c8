// Takes triangles from everything that is seen (world views, interface, texts) and turns them into few draw calls.
// There is one shader and one blend mode for all of it, so that only a change of texture page or clip ends a batch.
#pragma once

#include <cstdint>
#include <span>

#include "Engine/Base/Math.h"

class Texture;

struct Vertex {
    Vector2 position;         // device pixels, origin at the bottom left
    Vector2 uv;
    Color color;              // float tint, may exceed 1, straight alpha
    float additive = 0.0f;    // 0 = laid over the picture, 1 = added to it
    // Distance-field glyphs only; all 0 for ordinary pictures. A glyph page holds four fields, one per colour channel.
    // glyphEdge is where the letter ends in the field (0.5 = its own outline) + the number of the channel: 2.5 = the
    // plain outline in the blue one. The soft part of the edge is one screen pixel wide, whatever the scale:
    // glyphSlope tells how much the field changes from one texel to the next.
    float glyphEdge = 0.0f, glyphSlope = 0.0f;
    // Coloured rims behind letters only: where the letter itself begins (without channel). What it will cover is
    // spared, so that a fading text doesn't show its rim through. See GlyphShader.h.
    float glyphInner = 0.0f;
};

class Painter {
public:
    // Vertices refer to one texture (none = white). Indices come in threes.
    void Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Texture* texture);
    // Corners in order: bottom left, bottom right, top right, top left.
    void Quad(const Vertex (&corners)[4], const Texture* texture);

    // Everything after this is cut to the rectangle (device pixels). Nested: push what is already intersected.
    void SetClip(const Rect& pixels);
    void ClearClip();
    const Rect* Clip() const { return _clipped ? &_clip : nullptr; }

private:
    friend class Renderer;
    Rect _clip;
    bool _clipped = false;
};
