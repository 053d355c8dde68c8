// The cave as a grid of walkable cells: what every mover asks. Also finds the way through it. Knows no scene.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "Engine/Base/Math.h"

struct CaveCell {
    int x = 0, y = 0;  // column and row; rows grow upwards
    bool operator==(const CaveCell&) const = default;
};

class CaveGrid {
public:
    static constexpr float Unreachable = std::numeric_limits<float>::infinity();

    CaveGrid() = default;
    // Covers a map centred on the origin. A cell is walkable when its centre, or a point halfway to a corner, lies on
    // one of the floors.
    CaveGrid(Vector2 mapSize, float cellSize, std::span<const Rect> floors);

    bool IsBuilt() const { return _columns > 0; }
    int Columns() const { return _columns; }
    int Rows() const { return _rows; }
    float Step() const { return _step; }
    int CountWalkable() const;

    bool IsWalkable(int x, int y) const {  // false outside
        return x >= 0 && y >= 0 && x < _columns && y < _rows && _walkable[Index({x, y})];
    }
    Vector2 CellCentre(CaveCell cell) const {
        return {_origin.x + _step * static_cast<float>(cell.x), _origin.y + _step * static_cast<float>(cell.y)};
    }
    CaveCell CellAt(Vector2 world) const;  // may lie outside; halfway between two the even one
    bool Contains(CaveCell cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < _columns && cell.y < _rows; }

    // Whether a mover may stand there: on a walkable cell, or a little way into the wall beside one.
    bool IsWalkableForMovement(Vector2 world, float bleedInCells) const;
    // The point's own cell. For one in rock the nearest of the four beside it, which is where a mover in the wall's edge
    // came from; without any, the first found in widening square rings. None when the point lies outside.
    std::optional<CaveCell> FindNearestWalkable(Vector2 world) const;

    // Cell centres from the start's cell to the goal's; false when there is no way. `path` is emptied first.
    bool FindPath(Vector2 from, Vector2 to, std::vector<Vector2>& path) const;
    // Walking distance from a point to every cell, along cell centres.
    std::vector<float> DistancesFrom(Vector2 world) const;
    float DistanceAt(const std::vector<float>& distances, Vector2 world) const;

    // Connected areas, numbered from 0 in the order of their first cell.
    int AreaAt(CaveCell cell) const { return _areas[Index(cell)]; }  // −1 for walls
    int AreaSize(int area) const { return _areaSizes[static_cast<size_t>(area)]; }
    int LargestArea() const;  // −1 without walkable cells
    CaveCell NearestCellOfArea(int area, Vector2 world) const;

private:
    size_t Index(CaveCell cell) const {
        return static_cast<size_t>(cell.y) * static_cast<size_t>(_columns) + static_cast<size_t>(cell.x);
    }
    CaveCell CellOf(int index) const { return {index % _columns, index / _columns}; }
    std::optional<CaveCell> NearestBeside(CaveCell wall, Vector2 world) const;
    void StampFloor(const Rect& floor);
    void LabelAreas();
    template <class Visit>
    void Spread(CaveCell from, Visit visit) const;  // breadth first; visit(cell, previous) says whether to go on

    std::vector<uint8_t> _walkable;
    std::vector<int> _areas, _areaSizes;
    Vector2 _origin;  // centre of cell (0, 0)
    float _step = 0.0f;
    int _columns = 0, _rows = 0;
};
