#include "Battle/Map/ObstacleDetour.h"

#include "Battle/Map/BattleMap.h"

namespace {

constexpr float Touch = 0.02f;  // a mover that only touches the obstacle isn't inside of it
constexpr float Gap = 0.35f;    // between the obstacle and a unit that walks past it
constexpr float SampleSpacing = 0.3f;

// Replaces the waypoints from `begin` up to `end` by others.
void Replace(std::vector<Vector2>& way, size_t begin, size_t end, const std::vector<Vector2>& by) {
    const auto at = [&way](size_t i) { return way.begin() + static_cast<std::ptrdiff_t>(i); };
    way.insert(way.erase(at(begin), at(end)), by.begin(), by.end());
}

}  // namespace

ObstacleDetour::ObstacleDetour(const BattleMap& map, const Rect& obstacle)
    : _map(map), _body(Shape{obstacle.Center(), obstacle.Size() / 2.0f}.ShrunkBy(Touch)) {}

void ObstacleDetour::Lead(Vector2 start, Vector2 goal, std::vector<Vector2>& way) const {
    const auto point = [&](size_t i) { return i == 0 ? start : i < way.size() ? way[i] : goal; };
    size_t before = 0, after = way.size();
    while (before < after && IsClear(point(before), point(before + 1))) ++before;
    if (before == after) return;
    while (IsClear(point(after - 1), point(after))) --after;

    // First without the waypoints next to the obstacle: a unit that comes from the side needn't pass them.
    for (const size_t from : {before - (before > 0), before}) {
        for (const size_t to : {after + (after < way.size()), after}) {
            const std::vector<Vector2> corners = CornersBetween(point(from), point(to));
            if (!corners.empty()) return Replace(way, from + 1, to, corners);
        }
    }
}

bool ObstacleDetour::IsClear(Vector2 a, Vector2 b) const {
    const auto met = _body.Meet(a, (b - a).Normalized());
    return !_body.Touches(a) && (!met || *met > Distance(a, b));
}

bool ObstacleDetour::IsFloor(Vector2 a, Vector2 b) const {
    if (!IsClear(a, b)) return false;
    const int samples = Math::CeilToInt(Distance(a, b) / SampleSpacing);
    for (int i = 1; i < samples; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(samples);
        if (!_map.IsWalkableForMovement(Math::Lerp(a, b, t))) return false;
    }
    return true;
}

// The shortest way past the corners, tried from each of them and in both directions; empty when there is none.
std::vector<Vector2> ObstacleDetour::CornersBetween(Vector2 from, Vector2 to) const {
    constexpr Vector2 Sides[] = {{-1.0f, 1.0f}, {1.0f, 1.0f}, {1.0f, -1.0f}, {-1.0f, -1.0f}};
    std::vector<Vector2> best;
    float shortest = CaveGrid::Unreachable;
    for (size_t first = 0; first < 4; ++first) {
        for (const size_t turn : {size_t{1}, size_t{3}}) {
            std::vector<Vector2> corners;
            float length = 0.0f;
            Vector2 last = from;
            for (size_t i = first; corners.size() < 4; i = (i + turn) % 4) {
                const Vector2 corner = _body.center + Sides[i] * (_body.half + Vector2{Gap, Gap});
                if (!_map.IsWalkableForMovement(corner) || !IsFloor(last, corner)) break;
                length += Distance(last, corner);
                last = corner;
                corners.push_back(corner);
                if (length + Distance(corner, to) >= shortest || !IsFloor(corner, to)) continue;
                shortest = length + Distance(corner, to);
                best = corners;
            }
        }
    }
    return best;
}
