/*
 * Turns floor rectangles into walkable cells, numbers their connected areas once, and answers
 * questions about standing, ways and distances from the result. Floors are stamped before the
 * areas are labelled, since the labels are read off the finished cells. Path finding, distance
 * tables and labelling all run on one breadth-first flood, Spread. Its working memory is a single
 * static object, so two searches must not overlap, be it on two threads or one inside the other.
 */
#include "Battle/Map/CaveGrid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int FarthestRing = 16;  // of the search for a walkable cell
// Sides only, no diagonals, so a way never slips between two walls that meet at a corner. The
// order settles ties in NearestBeside and which of several equally short ways is found.
constexpr CaveCell Neighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

// Shared by all searches, of which hundreds run every second. A cell counts as seen when it holds the present stamp, so
// that nothing has to be cleared between two of them.
struct SearchSpace {
    std::vector<uint32_t> seen;
    std::vector<int> previous, queue;
    uint32_t stamp = 0;

    // A grid with another number of cells gets fresh arrays, and raising the stamp from 0 to 1
    // makes all of them unseen. Old entries in `previous` stay behind between searches, so they
    // mean something only for cells that hold the present stamp.
    void Begin(size_t cells) {
        if (seen.size() != cells) {
            seen.assign(cells, 0);
            previous.assign(cells, -1);
            stamp = 0;
        }
        ++stamp;
        queue.clear();
    }
};
// Made on first use and kept, so the vectors hold on to their memory from search to search.
SearchSpace& Space() {
    static SearchSpace s_space;
    return s_space;
}

}  // namespace

// The first centre lies half a cell inside the map's low corner. A width of 100 with cells of 4
// gives an origin of (4 - 100) / 2 = -48 and 25 columns, the last centred on 48. Widths that don't
// divide evenly get one more column.
CaveGrid::CaveGrid(Vector2 mapSize, float cellSize, std::span<const Rect> floors)
    : _origin((Vector2{cellSize, cellSize} - mapSize) / 2.0f),
      _step(cellSize),
      _columns(Math::CeilToInt(mapSize.x / cellSize)),
      _rows(Math::CeilToInt(mapSize.y / cellSize)) {
    _walkable.assign(static_cast<size_t>(_columns) * static_cast<size_t>(_rows), 0);
    for (const Rect& floor : floors) StampFloor(floor);
    LabelAreas();
}

// Only the cells around the floor can touch it, which is far cheaper than testing every cell against every floor.
void CaveGrid::StampFloor(const Rect& floor) {
    // One cell to spare on each side, clipped to the grid so that a floor may hang over the
    // border.
    const CaveCell low = CellAt(floor.Min()), high = CellAt(floor.Max());
    const float quarter = _step / 4.0f;
    for (int y = std::max(low.y - 1, 0); y <= std::min(high.y + 1, _rows - 1); ++y) {
        for (int x = std::max(low.x - 1, 0); x <= std::min(high.x + 1, _columns - 1); ++x) {
            const Vector2 centre = CellCentre({x, y});
            // With cells of 4 the points lie 1 away from the centre on both axes. A floor that
            // begins 1.5 right of the centre covers a strip of the cell but none of the points,
            // and the cell stays wall.
            const bool touched = floor.Contains(centre) || floor.Contains(centre + Vector2{-quarter, -quarter}) ||
                                 floor.Contains(centre + Vector2{quarter, -quarter}) ||
                                 floor.Contains(centre + Vector2{-quarter, quarter}) ||
                                 floor.Contains(centre + Vector2{quarter, quarter});
            if (touched) _walkable[Index({x, y})] = 1;
        }
    }
}

int CaveGrid::CountWalkable() const { return static_cast<int>(std::ranges::count(_walkable, 1)); }

// With an origin of -48 and cells of 4, x = -45 gives 0.75 and so column 1, whose centre is -44.
CaveCell CaveGrid::CellAt(Vector2 world) const {
    return {Math::RoundToInt((world.x - _origin.x) / _step), Math::RoundToInt((world.y - _origin.y) / _step)};
}

bool CaveGrid::IsWalkableForMovement(Vector2 world, float bleedInCells) const {
    const CaveCell cell = CellAt(world);
    if (!Contains(cell)) return false;
    if (_walkable[Index(cell)]) return true;
    const float bleed = _step * std::max(0.0f, bleedInCells);
    if (bleed <= 0.0001f) return false;

    // Each walkable neighbour reaches into this wall cell on the side that faces it.
    const float half = _step / 2.0f;
    for (const CaveCell& side : Neighbours) {
        if (!IsWalkable(cell.x + side.x, cell.y + side.y)) continue;
        const Vector2 offset = world - CellCentre({cell.x + side.x, cell.y + side.y});
        // The offset is seen from the neighbour's centre, so a neighbour on the right is stretched
        // to its left. With cells of 4 and a bleed of 0.25 cells, x may go down to -3 instead of
        // -2, while the other three sides stay at 2.
        const Vector2 low{half + (side.x > 0 ? bleed : 0.0f), half + (side.y > 0 ? bleed : 0.0f)};
        const Vector2 high{half + (side.x < 0 ? bleed : 0.0f), half + (side.y < 0 ? bleed : 0.0f)};
        if (offset.x >= -low.x && offset.x <= high.x && offset.y >= -low.y && offset.y <= high.y) return true;
    }
    return false;
}

std::optional<CaveCell> CaveGrid::NearestBeside(CaveCell wall, Vector2 world) const {
    std::optional<CaveCell> nearest;
    for (const CaveCell& side : Neighbours) {
        const CaveCell cell{wall.x + side.x, wall.y + side.y};
        if (!IsWalkable(cell.x, cell.y)) continue;
        if (!nearest || SqrDistance(CellCentre(cell), world) < SqrDistance(CellCentre(*nearest), world)) nearest = cell;
    }
    return nearest;
}

std::optional<CaveCell> CaveGrid::FindNearestWalkable(Vector2 world) const {
    const CaveCell cell = CellAt(world);
    if (!Contains(cell)) return {};
    if (IsWalkable(cell.x, cell.y)) return cell;
    if (const auto beside = NearestBeside(cell, world)) return beside;
    // The first hit in scan order wins, lowest row first and then from the left, so it need not be
    // the closest cell of its ring. IsWalkable turns down cells outside, which lets rings cross
    // the border.
    for (int ring = 1; ring <= FarthestRing; ++ring) {
        for (int dy = -ring; dy <= ring; ++dy) {
            // Rows between the ring's edges only have their two ends.
            const int across = std::abs(dy) == ring ? 1 : 2 * ring;
            for (int dx = -ring; dx <= ring; dx += across) {
                if (IsWalkable(cell.x + dx, cell.y + dy)) return CaveCell{cell.x + dx, cell.y + dy};
            }
        }
    }
    return {};
}

// The queue is never popped: `next` walks along it while new cells are added behind. `from` must
// lie inside the grid. `visit` must not start another search, which would empty the queue under
// this one.
template <class Visit>
void CaveGrid::Spread(CaveCell from, Visit visit) const {
    SearchSpace& space = Space();
    space.Begin(_walkable.size());
    const auto enter = [&](CaveCell cell, int previous) {
        const size_t index = Index(cell);
        // Marked on entering the queue, not on the visit, so a cell with several visited
        // neighbours is queued just once.
        space.seen[index] = space.stamp;
        space.previous[index] = previous;
        space.queue.push_back(static_cast<int>(index));
    };
    enter(from, -1);
    for (size_t next = 0; next < space.queue.size(); ++next) {
        const int index = space.queue[next];
        const CaveCell cell = CellOf(index);
        if (!visit(cell, space.previous[static_cast<size_t>(index)])) return;
        for (const CaveCell& side : Neighbours) {
            const CaveCell neighbour{cell.x + side.x, cell.y + side.y};
            if (IsWalkable(neighbour.x, neighbour.y) && space.seen[Index(neighbour)] != space.stamp) {
                enter(neighbour, index);
            }
        }
    }
}

bool CaveGrid::FindPath(Vector2 from, Vector2 to, std::vector<Vector2>& path) const {
    path.clear();
    if (!IsBuilt()) return false;
    const auto start = FindNearestWalkable(from), goal = FindNearestWalkable(to);
    // Equal areas promise that the flood reaches the goal. Without this check the walk back could
    // follow links left by an earlier search.
    if (!start || !goal || AreaAt(*start) != AreaAt(*goal)) return false;

    Spread(*start, [&](CaveCell cell, int) { return !(cell == *goal); });
    // Goes back from the goal until the start's -1, and must read the links before any other
    // search overwrites them. When both points share a cell, the path is that one centre.
    for (int index = static_cast<int>(Index(*goal)); index >= 0; index = Space().previous[static_cast<size_t>(index)]) {
        path.push_back(CellCentre(CellOf(index)));
    }
    std::ranges::reverse(path);
    return true;
}

std::vector<float> CaveGrid::DistancesFrom(Vector2 world) const {
    std::vector<float> distances(_walkable.size(), Unreachable);
    const auto start = IsBuilt() ? FindNearestWalkable(world) : std::nullopt;
    if (!start) return distances;
    Spread(*start, [&](CaveCell cell, int previous) {
        // Breadth first, the previous cell already has its distance: the third cell along a
        // corridor from the start, with cells of 4, gets 8 + 4 = 12.
        distances[Index(cell)] = previous < 0 ? 0.0f : distances[static_cast<size_t>(previous)] + _step;
        return true;
    });
    return distances;
}

// The table must come from DistancesFrom of this same grid, as it is read by cell index. A point
// in rock takes the value of the cell found for it.
float CaveGrid::DistanceAt(const std::vector<float>& distances, Vector2 world) const {
    const auto cell = FindNearestWalkable(world);
    return cell ? distances[Index(*cell)] : Unreachable;
}

// Each flood fills one whole area, so the next walkable cell without a label has to belong to a
// new one. The area's number is the count of sizes so far, which is why its size is added only
// after the flood.
void CaveGrid::LabelAreas() {
    _areas.assign(_walkable.size(), -1);
    _areaSizes.clear();
    for (int index = 0; index < static_cast<int>(_walkable.size()); ++index) {
        if (!_walkable[static_cast<size_t>(index)] || _areas[static_cast<size_t>(index)] >= 0) continue;
        const int area = static_cast<int>(_areaSizes.size());
        int size = 0;
        Spread(CellOf(index), [&](CaveCell cell, int) {
            _areas[Index(cell)] = area;
            ++size;
            return true;
        });
        _areaSizes.push_back(size);
    }
}

// Among areas of equal size the one with the lowest number.
int CaveGrid::LargestArea() const {
    return _areaSizes.empty() ? -1 : static_cast<int>(std::ranges::max_element(_areaSizes) - _areaSizes.begin());
}

// Looks through all cells and keeps the earliest on ties. A number that no cell bears gives cell
// (0, 0).
CaveCell CaveGrid::NearestCellOfArea(int area, Vector2 world) const {
    CaveCell best;
    float bestDistance = Unreachable;
    for (int index = 0; index < static_cast<int>(_areas.size()); ++index) {
        if (_areas[static_cast<size_t>(index)] != area) continue;
        const float distance = SqrDistance(CellCentre(CellOf(index)), world);
        if (distance >= bestDistance) continue;
        best = CellOf(index);
        bestDistance = distance;
    }
    return best;
}
