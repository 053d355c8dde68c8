#include "Battle/Player/PlayerController.h"

#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerCombatState.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Units/BattleCharacterColliderBlocker.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/WalkSlide.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "UI/VirtualJoystick.h"

namespace {

constexpr float InputThresholdSq = 0.01f;
constexpr float FlySpeedMultiplier = 3.0f;
constexpr float KnockbackDecay = 0.82f;  // per fixed step
constexpr float KnockbackOverSq = 0.01f;
constexpr float MapEdge = 0.5f;  // how near the player comes to the map's rim

}  // namespace

void PlayerController::OnCreate() { CharacterBlockerIdentity::Ensure(&Node(), CharacterBlockerIdentity::Kind::Player); }

void PlayerController::SetFlyCheat(bool enabled) {
    _flying = enabled;
    if (enabled || !_map || !_body) return;
    // A player inside rock couldn't walk out of it.
    Vector2 floor = WalkSlide::SnapToWalkable(_map.Get(), _body->Position(), _body->Position());
    if (!_map->IsWalkableForMovement(floor)) floor = _map->GetStartPosition();
    if (!(floor == _body->Position())) _body->Teleport(floor);
}

Vector2 PlayerController::GetInputDirection() const {
    const Vector2 stick = VirtualJoystick::Direction();
    return stick.SqrLength() > InputThresholdSq ? stick : Vector2{Input::Horizontal(), Input::Vertical()};
}

void PlayerController::ApplyKnockback(Vector2 direction, float force, bool ignoreCharacterBlockers) {
    _knockbackVelocity = direction.Normalized() * force;
    _knockbackIgnoresCharacters = ignoreCharacterBlockers;
}

void PlayerController::FaceToward(Vector2 worldDirection) {
    LastFacingDirection = worldDirection.NormalizedOr(LastFacingDirection, 1e-4f);
}

void PlayerController::OnFixedStep() {
    if (BattleGameplayPause::IsFrozen()) return;
    if (!_map) _map = BattleMapCache::Current();
    if (!_body) return;
    // Neither input nor a knockback moves a dead or stunned player. A knockback goes on after the stun, but not after a
    // death, or the player would slide at the revival.
    const bool isDead = _health && _health->IsDead();
    if (isDead) _knockbackVelocity = {};
    if (isDead || (_combatState && _combatState->IsMovementBlocked())) return;

    const Vector2 input = GetInputDirection();
    if (input.SqrLength() > InputThresholdSq) Walk(input);
    if (_knockbackVelocity.SqrLength() > KnockbackOverSq) PlayKnockback();
}

void PlayerController::Walk(Vector2 input) {
    const Vector2 direction = input.Normalized();
    LastFacingDirection = direction;
    const float terrain = _flying || !_map ? 1.0f : _map->GetMoveSpeedMultiplier(Node().Position());
    const float burst = _buffs ? _buffs->BurstMoveSpeedMul() : 1.0f;
    const float aura = _buffs ? _buffs->LetterAuraSlowMul() : 1.0f;
    const float cheat = _flying ? FlySpeedMultiplier : 1.0f;
    MoveBy(direction * (Clock::FixedDelta * _moveSpeed * cheat * terrain * burst * aura), false);
}

void PlayerController::PlayKnockback() {
    MoveBy(_knockbackVelocity * Clock::FixedDelta, _knockbackIgnoresCharacters);
    _knockbackVelocity *= KnockbackDecay;
    if (_knockbackVelocity.SqrLength() <= KnockbackOverSq) _knockbackIgnoresCharacters = false;
}

// The body takes the last request of a step, so a knockback overrides walking.
void PlayerController::MoveBy(Vector2 delta, bool throughCharacters) {
    const Vector2 position = Node().Position();
    const Vector2 target = _flying ? ClampToMapPos(position + delta) : ResolveWalkable(position, delta);
    Vector2 displacement = target - position;
    if (!throughCharacters && _bodyCol) {
        displacement =
            BattleCharacterColliderBlocker::ClipDeltaAgainstCharacters(displacement, _bodyCol.Get(), &Node().Root());
        // Sliding along a character can lead into rock, so the new way is checked as well.
        if (!_flying) displacement = ResolveWalkable(position, displacement) - position;
    }
    _body->MoveTo(position + displacement);
    ClampToMap();
}

Vector2 PlayerController::ResolveWalkable(Vector2 current, Vector2 delta) const {
    const Vector2 target = current + delta;
    if (!_map || _map->IsWalkableForMovement(target)) return target;
    if (_map->IsWalkableForMovement({target.x, current.y})) return {target.x, current.y};
    if (_map->IsWalkableForMovement({current.x, target.y})) return {current.x, target.y};
    return current;
}

Vector2 PlayerController::ClampToMapPos(Vector2 pos) const {
    if (!_map) return pos;
    const float x = _map->MapWidth() / 2.0f - MapEdge, y = _map->MapHeight() / 2.0f - MapEdge;
    return {Math::Clamp(pos.x, -x, x), Math::Clamp(pos.y, -y, y)};
}

// Written only when it changes something: a position set directly isn't drawn smoothly.
void PlayerController::ClampToMap() {
    const Vector3 position = Node().Position();
    const Vector3 inside{ClampToMapPos(position), 0.0f};
    if (!(inside == position)) Node().SetPosition(inside);
}
