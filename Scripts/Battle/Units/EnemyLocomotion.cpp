/*
 * Works out an enemy's step and applies it in a separate call. Execute returns a MoveResult
 * without touching the body, so the owner can still reject it or add a shift such as recoil.
 * ApplyMove joins it with the pull from OutsidePull, clips the sum against other characters and
 * then the map, and moves the body.
 */
#include "Battle/Units/EnemyLocomotion.h"

#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattleCharacterColliderBlocker.h"
#include "Battle/Units/OutsidePull.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr WalkSlide Slide;
constexpr float NoMoveSq = 1e-8f;
constexpr float KiteLookAhead = 2.5f;
constexpr float RecoilOverSq = 0.01f;
constexpr float RecoilDecay = 0.8f;  // per step

// A step that would end in rock isn't made.
EnemyLocomotion::MoveResult Accept(Vector2 current, Vector2 next, const BattleMap* map) {
    if (map && !map->IsWalkableForMovement(next)) return EnemyLocomotion::IdleAt(current);
    return {next, next - current, SqrDistance(next, current) > NoMoveSq};
}

}  // namespace

void EnemyLocomotion::MoveResult::Add(Vector2 extra) {
    if (extra.SqrLength() < NoMoveSq) return;
    Position += extra;
    MoveDelta += extra;
    // Judged anew from the sum, so an extra that cancels the step leaves the unit unmoved.
    Moved = MoveDelta.SqrLength() > NoMoveSq;
}

EnemyLocomotion::MoveResult EnemyLocomotion::Execute(Mode mode, Vector2 current, Vector2 goal, Vector2 direction,
                                                     float maxStep, const BattleMap* map) {
    if (maxStep < 1e-6f) return IdleAt(current);
    if (mode == Mode::Chase) return Chase(current, goal, maxStep, map);
    if (mode == Mode::Kite) return Kite(current, direction, maxStep, map);
    return IdleAt(current);
}

// A way around walls is kept only while the straight one is blocked.
EnemyLocomotion::MoveResult EnemyLocomotion::Chase(Vector2 current, Vector2 goal, float maxStep, const BattleMap* map) {
    if (SqrDistance(current, goal) < NoMoveSq) return IdleAt(current);
    if (map && !Slide.IsSegmentClear(map, current, goal)) {
        const auto next = _navigator.MoveStep(map, current, goal, maxStep, Clock::FixedDelta);
        // When the path gives no step, or one that cuts through rock, the path is dropped and the
        // unit slides towards the goal.
        if (next && Slide.IsSegmentClear(map, current, *next)) return Accept(current, *next, map);
    }
    _navigator.Reset();
    return Accept(current, Slide.Toward(map, current, goal, maxStep), map);
}

EnemyLocomotion::MoveResult EnemyLocomotion::Kite(Vector2 current, Vector2 direction, float maxStep,
                                                  const BattleMap* map) {
    if (direction.SqrLength() < 1e-6f) return IdleAt(current);
    // The direction may have any length; only maxStep sets how far the unit goes.
    const Vector2 way = direction.Normalized();
    const Vector2 step = way * maxStep;
    return Accept(current,
                  map ? map->ResolveWalkablePosition(current, step, current + way * KiteLookAhead) : current + step,
                  map);
}

Vector2 EnemyLocomotion::ConsumeRecoilDelta(Vector2& recoilVelocity, const PhysicsBody* body, const BattleMap* map) {
    // Recoil ends at a speed of 0.1. From 5 it goes to 4, then 3.2, and it fades even while a wall
    // holds the unit. Without a body the velocity stays as it is.
    if (!body || recoilVelocity.SqrLength() <= RecoilOverSq) return {};
    const Vector2 step = recoilVelocity * Clock::FixedDelta;
    recoilVelocity *= RecoilDecay;
    return map ? map->ResolveWalkablePosition(body->Position(), step) - body->Position() : step;
}

void EnemyLocomotion::ApplyMove(PhysicsBody* body, const Collider* hitbox, const MoveResult& move) {
    if (!body) return;
    // The pull is taken even when the unit makes no move of its own, so standing still doesn't
    // protect from it.
    Vector2 delta = OutsidePull::Consume(body) + (move.Moved ? move.MoveDelta : Vector2{});
    if (delta.SqrLength() < NoMoveSq) return;
    // Comes before the map check, because sliding along a character's side can turn the move
    // towards rock.
    if (hitbox) delta = BattleCharacterColliderBlocker::ClipDeltaAgainstCharacters(delta, hitbox, &body->Node().Root());
    // Each part of the move ends on the floor; their sum may not.
    const BattleMap* map = BattleMapCache::Current();
    const Vector2 place = body->Position();
    const Vector2 next = map ? map->ResolveWalkablePosition(place, delta) : place + delta;
    if (SqrDistance(next, place) > NoMoveSq) body->MoveTo(next);
}
