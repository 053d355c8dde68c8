// Leads a way around an obstacle that the grid doesn't know: past its corners, by the shorter side.
#pragma once

#include <vector>

#include "Engine/Physics/Shape.h"

class BattleMap;

class ObstacleDetour {
public:
    ObstacleDetour(const BattleMap& map, const Rect& obstacle);

    // `start` and `goal` are the unit's real place and goal, not the middles of their cells.
    void Lead(Vector2 start, Vector2 goal, std::vector<Vector2>& way) const;

private:
    bool IsClear(Vector2 a, Vector2 b) const;  // of the obstacle
    bool IsFloor(Vector2 a, Vector2 b) const;  // and of walls
    std::vector<Vector2> CornersBetween(Vector2 from, Vector2 to) const;

    const BattleMap& _map;
    const Shape _body;
};
