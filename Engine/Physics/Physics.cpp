/*
 * Answers overlap, sweep, line and cast queries: the grid offers candidates, an exact test picks
 * among them, and the result is sorted by age or by distance. CastAgainst alone skips the grid and
 * tests one given collider. A moving shape is reduced to its centre by growing the other shape by
 * it, so that a path against a shape is all there is to solve. The working lists are static and
 * shared, so a query must have copied its answer before the next one starts.
 */
#include "Engine/Physics/Physics.h"

#include <algorithm>

#include "Engine/Physics/ColliderGrid.h"

namespace {

// Points this near to a surface count as on it: a unit that stopped there must be able to leave.
constexpr float Skin = 0.001f;

ColliderGrid& Grid() { return ColliderGrid::Instance(); }

// The lists are kept between queries, so that a query allocates at most its answer.
std::vector<Collider*>& EmptyList() {
    // Shared by the overlap and sweep queries: each call empties what the one before it found.
    static std::vector<Collider*> s_found;
    s_found.clear();
    return s_found;
}
std::vector<Hit>& EmptyHits() {
    static std::vector<Hit> s_hits;
    s_hits.clear();
    return s_hits;
}

void SortByAge(std::vector<Collider*>& found) {
    const auto age = [](const Collider* collider) { return collider->Id(); };
    // A wide search already delivers the oldest first, so the check often saves the sort.
    if (!std::ranges::is_sorted(found, {}, age)) std::ranges::sort(found, {}, age);
}

void SortByDistance(std::vector<Hit>& hits) {
    // The id decides between equal distances, as when several colliders contain the start and are
    // all at 0.
    std::ranges::sort(hits, {}, [](const Hit& hit) { return std::pair(hit.distance, hit.collider->Id()); });
}

const std::vector<Collider*>& TouchedByCircle(Vector2 center, float radius) {
    auto& found = EmptyList();
    Grid().Near(Shape{center, {}, radius}.Box(), [&](Collider& collider, const Shape& shape) {
        if (shape.GrownBy(radius).Touches(center)) found.push_back(&collider);
    });
    SortByAge(found);
    return found;
}

// A movement from a point: its direction, its length and the area it passes.
struct Path {
    Vector2 from, direction;
    float length;

    Path(Vector2 start, Vector2 movement) : from(start), length(movement.Length()) {
        // Without a length the direction stays zero instead of being divided by 0; the queries
        // treat such a path separately.
        if (length > 0.0f) direction = movement / length;
    }
    Vector2 At(float distance) const { return from + direction * distance; }
    // A cheap test that rules out most of the colliders around the path.
    bool IsFarBeside(const Shape& shape) const {
        // The sum of both half sides is never less than the way to a corner, so nothing that could
        // be hit is ruled out. With half sides of 3 and 4 the corner is 5 away, and the bound is 7
        // plus the skin.
        const float reach = shape.half.x + shape.half.y + shape.radius + 2.0f * Skin;
        return std::fabs(Cross(direction, shape.center - from)) > reach;
    }
    Bounds Area(Vector2 reach = {}) const { return Bounds::Around(from, At(length)).GrownBy(reach); }
    // Where it first touches a shape that it starts outside of.
    std::optional<float> Meet(const Shape& shape) const {
        // Shape::Meet follows the direction without end, so a hit beyond the end of the path is
        // dropped here.
        const auto distance = length > 0.0f ? shape.Meet(from, direction) : std::nullopt;
        return distance && *distance <= length ? distance : std::nullopt;
    }
};

// Where a shape that moves along the path, with its centre on it, is stopped by another.
std::optional<Hit> Stop(const Shape& shape, const Path& path, Collider& collider, const Shape& other) {
    // Moving one shape against another is the same as moving its centre against the sum of both.
    const Shape both = other.GrownBy(shape);
    float distance = 0.0f;
    // Already touching or overlapping: the movement is stopped at once or not at all, depending on
    // whether it leads deeper.
    if (both.Distance(path.from) <= Skin) {
        if (!both.LeadsDeeper(path.from, path.direction)) return {};
    } else {
        // A path that only grazes the outermost skin is let through, or a body sliding along a
        // wall would catch on it. With a sum of half side 1, a path 0.9995 beside the centre meets
        // the full shape but not the one shrunk to 0.999. The distance below still comes from the
        // full shape.
        if (!both.ShrunkBy(Skin).Meet(path.from, path.direction)) return {};
        const auto met = path.Meet(both);
        if (!met) return {};
        distance = *met;
    }
    const Vector2 stop = path.At(distance);
    // The point lies on the other collider itself, whereas the normal comes from the sum, because
    // that is the surface the moving centre has reached.
    return Hit{&collider, distance, other.Nearest(stop), both.Normal(stop)};
}

// Where a line crosses a shape.
std::optional<Hit> Cross(const Path& line, Collider& collider, const Shape& shape) {
    if (line.IsFarBeside(shape)) return {};
    const float apart = shape.Distance(line.from);
    if (apart > Skin) {
        const auto distance = line.Meet(shape);
        if (!distance) return {};
        const Vector2 point = line.At(*distance);
        return Hit{&collider, *distance, point, shape.Normal(point)};
    }
    // Within Skin of the surface, on either side, a line that does not lead deeper is left out. A
    // start further inside, at -0.5 for instance, is reported whatever the direction, and so is a
    // line without length.
    const bool leaves = apart >= -Skin && line.length > 0.0f && !shape.LeadsDeeper(line.from, line.direction);
    return leaves ? std::nullopt : std::optional(Hit{&collider, 0.0f, line.from, shape.Normal(line.from)});
}

}  // namespace

std::vector<Collider*> Physics::OverlapCircle(Vector2 center, float radius) { return TouchedByCircle(center, radius); }

int Physics::OverlapCircle(Vector2 center, float radius, std::span<Collider*> found) {
    const auto& all = TouchedByCircle(center, radius);
    const size_t count = std::min(all.size(), found.size());
    // The list is sorted by now, so cutting it to the room in the span drops the youngest.
    std::copy_n(all.begin(), count, found.begin());
    return static_cast<int>(count);
}

std::vector<Collider*> Physics::OverlapBox(Vector2 center, Vector2 size, float degrees) {
    const Shape box{center, size * 0.5f};
    // A turned box is looked for within the circle through its corners, which fits every angle: a
    // size of 6 by 8 has half sides of 3 and 4 and a reach of 5.
    const float reach = degrees == 0.0f ? 0.0f : box.half.Length();
    auto& found = EmptyList();
    Grid().Near(degrees == 0.0f ? box.Box() : Shape{center, {}, reach}.Box(), [&](Collider& collider,
                                                                                  const Shape& shape) {
        const bool touches = degrees == 0.0f ? shape.GrownBy(box).Touches(center) : shape.TouchesTurned(box, degrees);
        if (touches) found.push_back(&collider);
    });
    SortByAge(found);
    return found;
}

std::vector<Collider*> Physics::SweepCircle(Vector2 from, Vector2 to, float radius) {
    const Path path(from, to - from);
    auto& found = EmptyList();
    Grid().Near(path.Area({radius, radius}), [&](Collider& collider, const Shape& shape) {
        const Shape widened = shape.GrownBy(radius);
        // The first test also serves a sweep without length, for which Meet finds nothing.
        if (widened.Touches(from) || path.Meet(widened)) found.push_back(&collider);
    });
    SortByAge(found);
    return found;
}

std::vector<Hit> Physics::Line(Vector2 from, Vector2 to) {
    const Path path(from, to - from);
    auto& hits = EmptyHits();
    // The extra Skin brings in colliders that Cross counts as touched although the line ends or
    // starts just short of them.
    Grid().Near(path.Area({Skin, Skin}), [&](Collider& collider, const Shape& shape) {
        if (const auto hit = Cross(path, collider, shape)) hits.push_back(*hit);
    });
    SortByDistance(hits);
    return hits;
}

std::vector<Hit> Physics::LineThroughFixed(Vector2 from, Vector2 to) {
    const Path path(from, to - from);
    auto& hits = EmptyHits();
    // There is no area to narrow the search here; the cheap test at the start of Cross rules out
    // the walls far beside the line.
    Grid().Fixed([&](Collider& collider, const Shape& shape) {
        if (const auto hit = Cross(path, collider, shape)) hits.push_back(*hit);
    });
    SortByDistance(hits);
    return hits;
}

int Physics::Cast(const Collider& shape, Vector2 movement, std::span<Hit> found) {
    const Shape moving = shape.WorldShape();
    const Path path(moving.center, movement);
    // Without a direction nothing can lead deeper, so even an overlap gives no hit.
    if (path.length <= 0.0f) return 0;

    auto& hits = EmptyHits();
    // The path is that of the centre, so the area has to be widened by the shape's own reach.
    Grid().Near(path.Area(moving.Reach() + Vector2{Skin, Skin}), [&](Collider& collider, const Shape& other) {
        if (&collider == &shape || collider.IsTrigger()) return;
        if (const auto hit = Stop(moving, path, collider, other)) hits.push_back(*hit);
    });
    SortByDistance(hits);
    const size_t count = std::min(hits.size(), found.size());
    std::copy_n(hits.begin(), count, found.begin());
    return static_cast<int>(count);
}

std::optional<Hit> Physics::CastAgainst(const Collider& shape, Vector2 movement, Collider& other) {
    const Shape moving = shape.WorldShape();
    const Path path(moving.center, movement);
    // The grid holds only switched-on colliders, but this one comes from the caller, so its state
    // has to be checked here.
    if (path.length <= 0.0f || &other == &shape || !other.IsActive()) return {};
    return Stop(moving, path, other, other.WorldShape());
}
