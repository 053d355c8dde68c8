// Breaks the picture of a unit into coloured squares that lie where its pixels were drawn. Death effects throw them.
#pragma once

#include <vector>

#include "Engine/Base/Math.h"

class SpriteView;

struct ShatterChunk {
    Vector2 position;   // in the world
    Color color;        // opaque
    float size = 0.0f;  // of its edge
};

namespace BodyPixelChunks {

// At most `maxChunks`, spread evenly over the picture; none for one that can't be seen.
std::vector<ShatterChunk> BuildFromSprite(const SpriteView& view, int maxChunks);
// An even grid, for bodies without pixels.
std::vector<ShatterChunk> BuildBoundsFallback(const Bounds& bounds, Color tint);

}  // namespace BodyPixelChunks
