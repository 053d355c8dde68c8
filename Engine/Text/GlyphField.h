// Turns the outline of a letter into a distance field: a small picture that tells for every pixel how far the edge of
// the letter is. One field serves all sizes, and outlines and bold letters come from moving the edge.
//
// The distances are exact: they are measured to the outline itself, only where it is near, four pixels at a time.
// That takes some hundredths of a millisecond for an ideograph.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Engine/Base/Math.h"

class GlyphField {
public:
    static constexpr int Reach = 6;                  // pixels around the edge in which distances can be told
    static constexpr float PerPixel = 0.5f / Reach;  // how much the field changes from one pixel to the next

    struct Segment {
        Vector2 a, b;  // in pixels of the field; y up
    };
    enum class Corners : uint8_t {
        Round,   // an outline around the letter runs around its corners
        Square,  // it keeps them: for letters made of pixels
    };

    // Fills a picture of the given size, bottom row first: 128 is the edge, more is inside. Distances above `reach`
    // aren't measured: a short one is faster.
    // Inside is whatever the segments wind around, in either direction. Can be called on any thread.
    static void Draw(std::span<const Segment> outline, int width, int height, Corners corners,
                     std::vector<uint8_t>& pixels, int reach = Reach);
};
