// Leads one mover around walls to its goal. Searches the way anew at a fixed interval, or when the goal has moved.
#pragma once

#include <optional>
#include <vector>

#include "Engine/Base/Math.h"

class BattleMap;

class BattleGridPathNavigator {
public:
    void Reset();  // the next step searches

    // The position after this step; none when the mover can't get anywhere.
    std::optional<Vector2> MoveStep(const BattleMap* map, Vector2 current, Vector2 goal, float maxStep,
                                    float deltaTime);

private:
    void SearchWhenDue(const BattleMap& map, Vector2 current, Vector2 goal, float deltaTime);

    std::vector<Vector2> _waypoints;
    size_t _index = 0;
    Vector2 _lastGoal;
    float _recalcTimer = 0.0f;  // game seconds
};
