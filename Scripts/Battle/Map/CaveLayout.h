// Draws the plan of a cave: a main chain of halls from one side of the map to the other, joined by narrow corridors,
// with side branches that end blind. The plan is a list of floor rectangles around the world's origin.
#pragma once

#include <vector>

#include "Engine/Base/Math.h"

struct CaveSettings {
    float mapWidth = 566.6667f;
    float mapHeight = 433.3333f;
    float wallThickness = 1.0f;  // of the border around it
    float tileWorldSize = 4.0f;
    int combatHallCount = 10;                 // after the start hall; at least 5
    int branchPathCount = 8;                  // at most
    Vector2 narrowCorridorWidth{2.0f, 2.8f};  // smallest and largest, before scaling
    Vector2 combatHallWidth{11.0f, 17.0f};
    Vector2 combatHallHeight{9.0f, 14.0f};
    float corridorStampStep = 2.0f;  // spacing of the squares that make up a corridor
    float startVerticalBiasFrac = 0.32f;
};

struct CavePlan {
    std::vector<Rect> floors;          // in the order in which they were laid
    std::vector<Rect> halls;           // some of the floors
    std::vector<Vector2> hallCentres;  // of the main chain, the start first
    std::vector<Vector2> deadEnds;     // far ends of the side branches
    Vector2 start;
};

// Draws from the global random generator.
CavePlan DrawCavePlan(const CaveSettings& settings);
