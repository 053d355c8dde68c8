// Straight walks over the cave's floor that slide along walls and never end in rock: the ground on which enemies and
// companions move. Without a map everything is floor.
#pragma once

#include "Engine/Base/Math.h"

class BattleMap;
class PhysicsBody;

struct WalkSlide {
    float maxSubStep = 0.18f;     // longest piece of a slide
    float segmentSample = 0.12f;  // spacing of the floor's samples along a way
    int subSteps = 16;            // pieces of one step
    int halvings = 4;             // of a piece that doesn't fit

    bool IsSegmentClear(const BattleMap* map, Vector2 from, Vector2 to) const;
    Vector2 Toward(const BattleMap* map, Vector2 from, Vector2 goal, float maxDistance) const;

    // The point itself when one can stand there, else the middle of the nearest floor cell: of equally near ones the one
    // nearest to a place.
    static Vector2 SnapToWalkable(const BattleMap* map, Vector2 world, Vector2 preferNear);
    static void CorrectIfStuck(PhysicsBody* body, const BattleMap* map, Vector2 preferNear);
};
