/*
 * Moves a shot frame by frame and ends it at the first thing that stops it. Init comes first and
 * fixes target, side and damage. Every frame uses up lifetime, turns the shot, and then tests the
 * way to the next place in a fixed order: shields, units, walls, closeness to the target. Only a
 * step that passes them all moves the node.
 */
#include "Battle/Enemies/MonsterProjectile.h"

#include "Battle/Enemies/MonsterHitPlayer.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Battle/Units/ShotShields.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Physics/Physics.h"

namespace {

constexpr float HitProbeRadius = 0.52f;
constexpr float ProbeSpacing = 0.22f;
constexpr int MostProbes = 64;
constexpr float DirectHitDistance = 1.35f;  // from the unit that it was aimed at

}  // namespace

void MonsterProjectile::Init(const Shot& shot) {
    _shot = shot;
    _target = shot.target;
    // The reference alone can't tell a target that is gone from one that was never given.
    _hadTarget = shot.target != nullptr;
}

void MonsterProjectile::End() { Node().Destroy(); }

void MonsterProjectile::OnFrame() {
    if (BattleGameplayPause::IsFrozen()) return;
    const float delta = Clock::Delta();
    _lifetime -= delta;
    // Only a homing shot ends along with its target; a straight one flies on.
    const bool lostTarget = _hadTarget && !_target && _shot.homingDegPerSec > 0.01f;
    if (_lifetime <= 0.0f || lostTarget) return End();

    Steer(delta);
    const Vector2 from = Node().Position();
    const Vector2 next = from + _shot.direction * (_shot.speed * delta);
    if (!_shot.isAlliedToPlayer && ShotShields::TryBlock(from, next)) return End();
    if (HitsBetween(from, next)) return End();
    if (ProjectileLinecastHelper::TryGetWallBlockPoint(from, next)) return End();

    // This close the shot ends in either case, even if the target is dead or shielded and takes
    // nothing.
    if (_target && Distance(next, _target->Node().Position()) <= DirectHitDistance &&
        ProjectileLinecastHelper::HasClearLineOfSight(from, _target->Node().Position())) {
        const bool isShielded = !_shot.isAlliedToPlayer && ShotShields::IsBetween(from, _target->Node().Position());
        if (CanHit(*_target) && !isShielded) Hit(*_target);
        return End();
    }
    Node().SetPosition(next);
}

void MonsterProjectile::Steer(float delta) {
    if (_shot.homingDegPerSec <= 0.0f || !_target) return;
    const Vector2 toTarget = _target->Node().Position() - Node().Position();
    if (toTarget.Length() > 0.01f) {
        // A limit on the turn: 90 degrees a second over 0.02 s allows 1.8 degrees.
        _shot.direction = Math::RotateTowards(_shot.direction, toTarget, _shot.homingDegPerSec * delta);
    }
}

bool MonsterProjectile::HitsBetween(Vector2 from, Vector2 to) {
    // With a shield between shot and target the step touches no unit, so the wide probe can't
    // reach around the shield.
    if (_target && !_shot.isAlliedToPlayer && ShotShields::IsBetween(from, _target->Node().Position())) return false;
    // The spacing is smaller than the probe's radius, so the circles overlap. A step of 0.5 gives
    // 3 sections and 4 tests, both ends included.
    const int probes = Math::Clamp(Math::CeilToInt(Distance(from, to) / ProbeSpacing), 1, MostProbes);
    for (int i = 0; i <= probes; ++i) {
        if (HitsAt(Math::Lerp(from, to, static_cast<float>(i) / static_cast<float>(probes)))) return true;
    }
    return false;
}

bool MonsterProjectile::HitsAt(Vector2 point) {
    // All shots share this buffer. The loop returns right after a hit, so it doesn't read on in
    // results that a further query may have replaced.
    static std::array<Collider*, 32> s_found;
    const auto count = static_cast<size_t>(Physics::OverlapCircle(point, HitProbeRadius, s_found));
    for (const Collider* collider : std::span(s_found).first(count)) {
        BattleUnit* unit = BattleUnits::Of(collider);
        if (!unit || !CanHit(*unit)) continue;
        Hit(*unit);
        return true;
    }
    return false;
}

bool MonsterProjectile::CanHit(const BattleUnit& unit) const {
    if (unit.IsDead()) return false;
    const bool isPlayersSide = unit.IsPlayer() || unit.IsPlayerSummon();
    // An allied shot spares charmed monsters too, and an enemy shot passes through them.
    return _shot.isAlliedToPlayer ? !isPlayersSide && !unit.IsCharmAlly() : isPlayersSide;
}

void MonsterProjectile::Hit(BattleUnit& unit) {
    // The stun depends on the damage call returning true.
    if (unit.TakeThreatDamage(_shot.damage, _shot.damageType, DamageElement::None, nullptr)) {
        MonsterHitPlayer::ApplyStun(unit, _shot.stunOnHitSec);
    }
}
