#include "Engine/Graphics/Stroke.h"

namespace {

constexpr float SamePlace = 1e-5f;
constexpr float LongestMitre = 3.0f;  // × half the width; at a hairpin bend a full mitre would be a long needle
constexpr float SoftSide = 0.5f;      // pixels on both sides of an edge

// The points without doubles, with the distance that each lies from the start. One is kept for all lines of a frame.
struct Path {
    std::vector<StrokePoint> points;
    std::vector<float> distances;
    StrokePoint closing;  // where a closed one arrives at its first point again
    float length = 0.0f;

    void Follow(std::span<const StrokePoint> all, bool closed) {
        points.clear(), distances.clear();
        length = 0.0f;
        for (const StrokePoint& point : all) {
            const float step = points.empty() ? 0.0f : Distance(points.back().position, point.position);
            if (!points.empty() && step < SamePlace) continue;
            length += step;
            points.push_back(point);
            distances.push_back(length);
        }
        if (!closed || points.size() < 3) return;
        closing = points.front();
        const float last = Distance(points.back().position, points.front().position);
        if (last < SamePlace) {
            closing = points.back();
            points.pop_back();
            distances.pop_back();
        } else {
            length += last;
        }
    }
};

// Lays cut after cut across the path and joins each to the one before.
class Band {
public:
    Band(Stroke& stroke, const Path& path, const StrokeStyle& style);
    void Build();

private:
    int Count() const { return static_cast<int>(_path.points.size()); }
    const StrokePoint& At(int i) const { return _path.points[static_cast<size_t>((i + Count()) % Count())]; }
    float DistanceOf(int i) const { return _path.distances[static_cast<size_t>(i)]; }
    Vector2 DirectionFrom(int i) const { return (At(i + 1).position - At(i).position).Normalized(); }

    void Cap(int i, Vector2 outward, bool opening);
    void End(int i, Vector2 along);
    void Bend(int i, float distance, const StrokePoint& point);
    void Cut(Vector2 left, Vector2 right, float distance, Color color);
    void AddVertex(Vector2 position, float along, float across, Color color);

    Stroke& _stroke;
    const Path& _path;
    const StrokeStyle& _style;
    bool _closed;
    float _strength = 1.0f;
    bool _begun = false;
};

Band::Band(Stroke& stroke, const Path& path, const StrokeStyle& style)
    : _stroke(stroke), _path(path), _style(style), _closed(style.closed && Count() > 2) {
    // Thinner than a pixel all along, a soft band gets fainter instead.
    float widest = 0.0f;
    for (const StrokePoint& point : path.points) widest = std::max(widest, point.width);
    if (style.softSides && widest < 1.0f) _strength = 2.0f * widest / (widest + 1.0f);
}

void Band::Build() {
    const int last = Count() - 1;
    if (_closed) {
        for (int i = 0; i <= last; ++i) Bend(i, DistanceOf(i), At(i));
        Bend(0, _path.length, _path.closing);
        return;
    }
    Cap(0, -DirectionFrom(0), true);
    End(0, DirectionFrom(0));
    for (int i = 1; i < last; ++i) Bend(i, DistanceOf(i), At(i));
    End(last, DirectionFrom(last - 1));
    Cap(last, DirectionFrom(last - 1), false);
}

// Runs from its tip to the full width, or back.
void Band::Cap(int i, Vector2 outward, bool opening) {
    const Vector2 side = opening ? outward.Perpendicular() * -1.0f : outward.Perpendicular();
    const float half = At(i).width * 0.5f;
    const int steps = (_style.endVertices + 1) / 2;
    for (int step = 1; step <= steps; ++step) {
        const int place = opening ? steps + 1 - step : step;
        const Vector2 turn =
            Math::DirectionOf(180.0f * static_cast<float>(place) / static_cast<float>(_style.endVertices + 1));
        const Vector2 tip = At(i).position + outward * (turn.y * half), reach = side * (turn.x * half);
        Cut(tip + reach, tip - reach, DistanceOf(i), At(i).color);
    }
}

void Band::End(int i, Vector2 along) {
    const Vector2 side = along.Perpendicular() * (At(i).width * 0.5f);
    Cut(At(i).position + side, At(i).position - side, DistanceOf(i), At(i).color);
}

void Band::Bend(int i, float distance, const StrokePoint& point) {
    const float half = point.width * 0.5f;
    const Vector2 before = DirectionFrom(i - 1), after = DirectionFrom(i);
    const Vector2 sideBefore = before.Perpendicular(), sideAfter = after.Perpendicular();
    const Vector2 middle = (sideBefore + sideAfter).Normalized();
    const float slope = Dot(middle, sideBefore);
    if (slope <= 0.0f)
        return Cut(point.position + sideAfter * half, point.position - sideAfter * half, distance, point.color);

    // The inner edge has one corner. In a wide band it may not lie beyond the next points, or triangles turn over.
    const float mitre = half * std::min(1.0f / slope, LongestMitre);
    const float nearest =
        std::min(Distance(At(i - 1).position, point.position), Distance(point.position, At(i + 1).position));
    const float turn = Math::SignedAngle(before, after), inner = turn > 0.0f ? 1.0f : -1.0f;
    const Vector2 corner = point.position + middle * (std::min(mitre, std::max(half, nearest)) * inner);
    const auto cutTo = [&](Vector2 outer) {
        Cut(turn > 0.0f ? corner : outer, turn > 0.0f ? outer : corner, distance, point.color);
    };

    // The outer edge is rounded.
    if (_style.cornerVertices == 0 || slope > 0.999f) return cutTo(point.position - middle * (mitre * inner));
    for (int step = 0; step <= _style.cornerVertices + 1; ++step) {
        const float part = static_cast<float>(step) / static_cast<float>(_style.cornerVertices + 1);
        cutTo(point.position - Math::Rotate(sideBefore, turn * part) * (half * inner));
    }
}

void Band::Cut(Vector2 left, Vector2 right, float distance, Color color) {
    // A closed line shows the middle of its texture everywhere: where a glow begins and ends there would be a gap.
    const float along = _closed ? 0.5f : distance / _path.length;
    color.a *= _strength;
    if (_style.softSides) {
        const Vector2 middle = (left + right) * 0.5f, side = (left - right).Normalized();
        const float half = Distance(left, right) * 0.5f, full = std::max(half - SoftSide, 0.0f);
        AddVertex(middle + side * (half + SoftSide), along, 1.0f, color.WithAlpha(0.0f));
        AddVertex(middle + side * full, along, 1.0f, color);
        AddVertex(middle - side * full, along, 0.0f, color);
        AddVertex(middle - side * (half + SoftSide), along, 0.0f, color.WithAlpha(0.0f));
    } else {
        AddVertex(left, along, 1.0f, color);
        AddVertex(right, along, 0.0f, color);
    }

    const int perCut = _style.softSides ? 4 : 2, first = static_cast<int>(_stroke.vertices.size()) - perCut;
    for (int i = first; _begun && i + 1 < first + perCut; ++i) {
        for (const int corner : {i - perCut, i - perCut + 1, i, i, i - perCut + 1, i + 1}) {
            _stroke.indices.push_back(static_cast<uint16_t>(corner));
        }
    }
    _begun = true;
}

void Band::AddVertex(Vector2 position, float along, float across, Color color) {
    _stroke.vertices.push_back({.position = position, .uv = {along, across}, .color = color});
}

}  // namespace

bool MeasureAlong(std::span<StrokePoint> points) {
    float length = 0.0f;
    for (size_t i = 1; i < points.size(); ++i) {
        length += Distance(points[i - 1].position, points[i].position);
        points[i].along = length;
    }
    if (length <= 0.0f) return false;
    for (StrokePoint& point : points) point.along /= length;
    return true;
}

void Stroke::Add(std::span<const StrokePoint> points, const StrokeStyle& style) {
    constexpr size_t MostPerPoint = 16, Most = 60000;  // vertices that 16-bit indices reach
    static Path s_path;
    s_path.Follow(points, style.closed);
    const size_t count = s_path.points.size();
    if (count < 2 || vertices.size() + count * MostPerPoint > Most) return;
    Band(*this, s_path, style).Build();
}
