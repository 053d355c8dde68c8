// Walks those who fight beside the player: in a fan behind the leader, faster the farther they fall back, and around
// corners after a target. Every ally owns one.
#pragma once

#include <optional>

#include "Battle/Units/BattleGridPathNavigator.h"
#include "Battle/Units/WalkSlide.h"

class CompanionLocomotion {
public:
    enum class Intent { FollowFormation = 0, PursueTarget = 1 };

    struct MoveResult {
        Vector2 Position, MoveDelta, Facing;
        bool Moved = false;
    };

    // Where the leader goes, smoothed; the place behind it follows from that. Once a step, before anything else.
    void TrackLeader(Vector2 leaderPos, Vector2 leaderFacing);

    // An ally's place in the formation, and where it heads for while it follows: stragglers run almost straight after.
    Vector2 ResolveFormationGoal(Vector2 leaderPos, int slotIndex, int slotCount, const BattleMap* map,
                                 Vector2 preferNear) const;
    Vector2 ResolveFollowGoal(Vector2 current, Vector2 leaderPos, Vector2 formationGoal, int slotIndex, int slotCount,
                              const BattleMap* map) const;

    MoveResult Move(Vector2 current, Vector2 goal, float baseSpeed, float distToLeader, Intent intent,
                    const BattleMap* map);
    void ResetNavigation() { _navigator.Reset(); }

private:
    Vector2 PlaceBehindLeader(Vector2 leaderPos, int slotIndex, int slotCount, float spread, const BattleMap* map,
                              Vector2 preferNear) const;
    MoveResult Stay(Vector2 current) const { return {current, {}, _smoothedLeaderDir, false}; }

    BattleGridPathNavigator _navigator;
    std::optional<Vector2> _leaderLastPos;
    Vector2 _smoothedLeaderDir{0.0f, -1.0f};
};
