/*
 * Steers one ally step by step. TrackLeader smooths the direction in which the leader goes, the
 * goal functions turn it into a walkable place behind the leader, and Move takes one step towards
 * the goal it is given. Move returns the new position without setting it anywhere, so the caller
 * has to apply it. The smoothed direction also gives the facing of an ally that stands still.
 */
#include "Battle/Units/CompanionLocomotion.h"

#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Engine/Scene/Clock.h"

namespace {

constexpr WalkSlide Slide{.maxSubStep = 0.16f, .segmentSample = 0.1f, .subSteps = 20, .halvings = 5};

constexpr float HomeDist = 2.25f;       // of a place in the formation from the leader
constexpr float SlotSpreadRad = 0.38f;  // of the whole formation
constexpr float FormationSpread = 0.5f, FollowSpread = 0.32f, FarFollowSpread = 0.12f;  // shares of it
constexpr float FollowMargin = 0.9f;
constexpr float LeaderDirSmooth = 0.18f;
constexpr float LeaderMovedSq = 0.04f;

constexpr float ArriveSlowRadius = 2.8f;
constexpr float ArriveStopRadius = 0.38f;

constexpr float PursueSpeedMul = 1.9f, PursueFarSpeedMul = 2.35f, PursueFarDist = 10.0f;
constexpr float FollowSpeedMul = 1.15f;
constexpr float FarCatchUpLeaderDist = 5.5f;
// Farthest first, since SpeedMul takes the first tier that is reached: 6 from the leader gives
// 2.1, and 2 reaches none, which leaves 1.15.
constexpr struct {
    float leaderDist, speedMul;
} CatchUp[] = {{9.5f, 2.45f}, {FarCatchUpLeaderDist, 2.1f}, {2.4f, 1.55f}};

float SpeedMul(CompanionLocomotion::Intent intent, float distToGoal, float distToLeader) {
    if (intent == CompanionLocomotion::Intent::PursueTarget) {
        return distToGoal > PursueFarDist ? PursueFarSpeedMul : PursueSpeedMul;
    }
    for (const auto& tier : CatchUp) {
        if (distToLeader >= tier.leaderDist) return tier.speedMul;
    }
    return FollowSpeedMul;
}

}  // namespace

void CompanionLocomotion::TrackLeader(Vector2 leaderPos, Vector2 leaderFacing) {
    const bool hasFacing = leaderFacing.SqrLength() > 0.01f;
    // There is no earlier position to measure a step from yet, so the facing is taken over
    // unsmoothed.
    if (!_leaderLastPos) {
        _leaderLastPos = leaderPos;
        if (hasFacing) _smoothedLeaderDir = leaderFacing.Normalized();
        return;
    }
    const Vector2 step = leaderPos - *_leaderLastPos;
    // With neither a long enough step nor a facing, the direction is blended with itself, and the
    // formation stays where it is.
    Vector2 direction = _smoothedLeaderDir;
    if (step.SqrLength() >= LeaderMovedSq) {
        direction = step.Normalized();
    } else if (hasFacing) {
        direction = leaderFacing.Normalized();
    }
    // Blends the angles: blending a direction with its opposite would give no direction at all.
    _smoothedLeaderDir = Math::DirectionOf(
        Math::LerpAngle(Math::AngleOf(_smoothedLeaderDir), Math::AngleOf(direction), LeaderDirSmooth));
    _leaderLastPos = leaderPos;
}

Vector2 CompanionLocomotion::PlaceBehindLeader(Vector2 leaderPos, int slotIndex, int slotCount, float spread,
                                               const BattleMap* map, Vector2 preferNear) const {
    // From -1 for the first place to +1 for the last.
    const float side =
        slotCount < 2 ? 0.0f : (static_cast<float>(slotIndex) / static_cast<float>(slotCount - 1) - 0.5f) * 2.0f;
    // Of three allies the sides are -1, 0 and 1. With a spread of 0.5 the outer two stand 0.19
    // rad, about 11 degrees, off the line behind the leader.
    const float turn = side * SlotSpreadRad * spread * Math::RadToDeg;
    return WalkSlide::SnapToWalkable(map, leaderPos - Math::Rotate(_smoothedLeaderDir, turn) * HomeDist, preferNear);
}

Vector2 CompanionLocomotion::ResolveFormationGoal(Vector2 leaderPos, int slotIndex, int slotCount, const BattleMap* map,
                                                  Vector2 preferNear) const {
    return PlaceBehindLeader(leaderPos, slotIndex, slotCount, FormationSpread, map, preferNear);
}

Vector2 CompanionLocomotion::ResolveFollowGoal(Vector2 current, Vector2 leaderPos, Vector2 formationGoal, int slotIndex,
                                               int slotCount, const BattleMap* map) const {
    const float distance = Distance(current, leaderPos);
    // Up to 3.15 from the leader an ally keeps to its own place. Beyond that the fan narrows to
    // 0.32 of its width, and past 5.5 to 0.12.
    if (distance <= HomeDist + FollowMargin) return formationGoal;
    const float spread = distance > FarCatchUpLeaderDist ? FarFollowSpread : FollowSpread;
    return PlaceBehindLeader(leaderPos, slotIndex, slotCount, spread, map, leaderPos);
}

CompanionLocomotion::MoveResult CompanionLocomotion::Move(Vector2 current, Vector2 goal, float baseSpeed,
                                                          float distToLeader, Intent intent, const BattleMap* map) {
    const float distance = Distance(current, goal);
    if (distance <= ArriveStopRadius) return Stay(current);
    float speed = SpeedMul(intent, distance, distToLeader) * baseSpeed;
    if (distance < ArriveSlowRadius) speed *= distance / ArriveSlowRadius;
    // The speed falls with the distance, to half at 1.4 from the goal. The cap ends a step at
    // least 0.133 before the goal, which is within the stop radius, so that a fast ally doesn't
    // run past it and turn back.
    const float step = std::min(speed * Clock::FixedDelta, distance - 0.35f * ArriveStopRadius);
    if (step < 1e-4f) return Stay(current);

    // An ally that pursues a target always follows the path; one that follows goes straight while that is possible.
    std::optional<Vector2> onPath;
    if (map && (intent == Intent::PursueTarget || !Slide.IsSegmentClear(map, current, goal))) {
        onPath = _navigator.MoveStep(map, current, goal, step, Clock::FixedDelta);
        // A path step that would cut through rock is dropped together with the path, and this step
        // slides towards the goal instead.
        if (onPath && !Slide.IsSegmentClear(map, current, *onPath)) onPath.reset();
        if (!onPath) _navigator.Reset();
    }
    const Vector2 next = onPath ? *onPath : Slide.Toward(map, current, goal, step);
    // Holds for both ways of finding the step: one that ends off the floor isn't made.
    if (map && !map->IsWalkableForMovement(next)) return Stay(current);

    MoveResult move{next, next - current, _smoothedLeaderDir, SqrDistance(next, current) > 1e-8f};
    // The facing follows the step really made, which differs from the direction of the goal on a
    // path or along a wall.
    if (move.Moved) move.Facing = move.MoveDelta.Normalized();
    return move;
}
