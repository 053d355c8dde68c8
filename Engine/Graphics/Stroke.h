// Turns a row of points, given in device pixels, into a band of triangles: lines, ribbons, trails. The band never
// covers itself at a bend, so that see-through lines look even.
#pragma once

#include <span>
#include <vector>

#include "Engine/Graphics/Painter.h"

struct StrokePoint {
    Vector2 position;
    float width = 1.0f;
    Color color;
    float along = 0.0f;  // from the first point (0) to the last (1): see MeasureAlong
};

struct StrokeStyle {
    bool closed = false;     // the last point is joined to the first
    int endVertices = 0;     // extra vertices that round each end
    int cornerVertices = 0;  // extra vertices that round each bend
    bool softSides = false;  // fade within a pixel, for bands without a texture that does so
};

// Tells the points how far along the line they lie; false when it has no length.
bool MeasureAlong(std::span<StrokePoint> points);

struct Stroke {
    std::vector<Vertex> vertices;  // uv: x along the whole length, y across. A closed one has the middle all round
    std::vector<uint16_t> indices;

    void Clear() { vertices.clear(), indices.clear(); }
    // A further band; points that lie on each other count once.
    void Add(std::span<const StrokePoint> points, const StrokeStyle& style = {});
};
