// Turns a row of points into a band of triangles: lines, ribbons, trails. Works in whatever coordinates the points
// have. The band never covers itself at a bend, so that see-through lines look even.
#pragma once

#include <span>
#include <vector>

#include "Engine/Graphics/Painter.h"

struct StrokePoint {
    Vector2 position;
    float width = 1.0f;
    Color color;
};

struct StrokeStyle {
    bool closed = false;     // the last point is joined to the first
    int endVertices = 0;     // extra vertices that round each end
    int cornerVertices = 0;  // extra vertices that round each bend
};

struct Stroke {
    std::vector<Vertex> vertices;  // uv: x along the whole length, y across
    std::vector<uint16_t> indices;

    void Clear() { vertices.clear(), indices.clear(); }
    // A further band; points that lie on each other count once.
    void Add(std::span<const StrokePoint> points, const StrokeStyle& style = {});

private:
    void Pair(Vector2 left, Vector2 right, float along, Color color, bool joined);
};
