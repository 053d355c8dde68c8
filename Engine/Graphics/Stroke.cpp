#include "Engine/Graphics/Stroke.h"

namespace {

constexpr float SamePlace = 1e-5f;
constexpr float LongestMitre = 3.0f;  // × half the width; a needle at a hairpin bend would reach far out

// The points without doubles, with the distance that each lies from the start.
struct Path {
    std::vector<StrokePoint> points;
    std::vector<float> distances;
    StrokePoint closing;  // where a closed one arrives at its first point again
    float length = 0.0f;

    Path(std::span<const StrokePoint> all, bool closed) {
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

}  // namespace

void Stroke::Pair(Vector2 left, Vector2 right, float along, Color color, bool joined) {
    const auto first = static_cast<uint16_t>(vertices.size());
    vertices.push_back({.position = left, .uv = {along, 1.0f}, .color = color});
    vertices.push_back({.position = right, .uv = {along, 0.0f}, .color = color});
    if (!joined) return;
    for (const int back : {-2, -1, 0, 0, -1, 1}) indices.push_back(static_cast<uint16_t>(first + back));
}

void Stroke::Add(std::span<const StrokePoint> all, const StrokeStyle& style) {
    const Path path(all, style.closed);
    const int count = static_cast<int>(path.points.size());
    if (count < 2 || vertices.size() + static_cast<size_t>(count) * 8 > 60000) return;
    const bool closed = style.closed && count > 2;
    const auto at = [&](int i) -> const StrokePoint& { return path.points[static_cast<size_t>((i + count) % count)]; };
    const auto direction = [&](int i) { return (at(i + 1).position - at(i).position).Normalized(); };
    bool joined = false;

    // A cap runs from its tip to the full width, or back.
    const auto cap = [&](int i, Vector2 outward, float along, bool opening) {
        const Vector2 side = opening ? outward.Perpendicular() * -1.0f : outward.Perpendicular();
        const float half = at(i).width * 0.5f;
        const int steps = (style.endVertices + 1) / 2;
        for (int step = 1; step <= steps; ++step) {
            const int place = opening ? steps + 1 - step : step;
            const Vector2 turn =
                Math::DirectionOf(180.0f * static_cast<float>(place) / static_cast<float>(style.endVertices + 1));
            const Vector2 tip = at(i).position + outward * (turn.y * half), reach = side * (turn.x * half);
            Pair(tip + reach, tip - reach, along, at(i).color, joined);
            joined = true;
        }
    };

    const auto bend = [&](int i, float along, const StrokePoint& point) {
        const float half = point.width * 0.5f;
        const Vector2 before = direction(i - 1), after = direction(i);
        const Vector2 sideBefore = before.Perpendicular(), sideAfter = after.Perpendicular();
        const Vector2 middle = (sideBefore + sideAfter).Normalized();
        const float slope = Dot(middle, sideBefore);
        const float reach = half * std::min(slope > 0.0f ? 1.0f / slope : LongestMitre, LongestMitre);
        if (style.cornerVertices == 0 || slope > 0.999f) {
            const Vector2 side = (slope > 0.0f ? middle : sideAfter) * reach;
            Pair(point.position + side, point.position - side, along, point.color, joined);
            joined = true;
            return;
        }
        // The inner edge has one corner, the outer one goes round.
        const float turn = Math::SignedAngle(before, after), inner = turn > 0.0f ? 1.0f : -1.0f;
        const Vector2 corner = point.position + middle * (reach * inner);
        for (int step = 0; step <= style.cornerVertices + 1; ++step) {
            const float part = static_cast<float>(step) / static_cast<float>(style.cornerVertices + 1);
            const Vector2 outer = point.position - Math::Rotate(sideBefore, turn * part) * (half * inner);
            Pair(turn > 0.0f ? corner : outer, turn > 0.0f ? outer : corner, along, point.color, joined);
            joined = true;
        }
    };

    const auto end = [&](int i, Vector2 along, float place) {
        const Vector2 side = along.Perpendicular() * (at(i).width * 0.5f);
        Pair(at(i).position + side, at(i).position - side, place, at(i).color, joined);
        joined = true;
    };

    if (closed) {
        for (int i = 0; i < count; ++i) bend(i, path.distances[static_cast<size_t>(i)] / path.length, at(i));
        bend(0, 1.0f, path.closing);
        return;
    }
    cap(0, -direction(0), 0.0f, true);
    end(0, direction(0), 0.0f);
    for (int i = 1; i + 1 < count; ++i) bend(i, path.distances[static_cast<size_t>(i)] / path.length, at(i));
    end(count - 1, direction(count - 2), 1.0f);
    cap(count - 1, direction(count - 2), 1.0f, false);
}
