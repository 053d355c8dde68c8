/*
 * Times a melee attack and moves the boss's visual root out and back for it. TryStart waits out
 * the cooldown and fixes the goal; after that Step has to be called on each fixed step until the
 * phase is Idle again. CutOff ends a lunge early and puts the letters back.
 */
#include "Battle/Boss/BossLunge.h"

#include <algorithm>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Physics/Collider.h"

namespace {

constexpr float ForwardSec = 0.12f, ReturnSec = 0.2f;
constexpr float OverlapRatio = 0.2f;  // how far the letters dart into the target

float HalfWidthOf(const BattleUnit& target) {
    const auto* body = target.Node().GetInChildren<Collider>();
    return body ? std::max(0.25f, body->WorldBounds().Size().x / 2.0f) : 0.6f;
}

}  // namespace

bool BossLunge::TryStart(BattleUnit& target, bool isInReach) {
    if (IsRunning() || !isInReach) return false;
    // The wait stands still out of reach and during a lunge. An attack speed of 2 halves it.
    _attackTimer -= _boss.Status()->GetAttackSpeedMultiplier() * Clock::FixedDelta;
    if (_attackTimer > 0.0f) return false;
    _attackTimer = _boss.MeleeCooldown();

    const Vector2 place = target.Node().Position();
    const Vector2 direction = (place - _boss.Place()).NormalizedOr({1.0f, 0.0f});
    // The letters' edge stops short of the target's middle by 0.8 of its half width: 0.4 for a
    // half width of 0.5.
    const float gap = _boss.ExtentTowards(direction) + (1.0f - OverlapRatio) * HalfWidthOf(target);
    _reach = _boss.Node().ToLocal(place - direction * gap);
    _target = target;
    _phase = Phase::Lunge;
    _timer = 0.0f;
    return true;
}

void BossLunge::Step() {
    _timer += Clock::FixedDelta;
    if (_phase == Phase::Lunge) {
        MoveLetters(Math::Lerp(Vector2{}, _reach, _timer / ForwardSec));
        if (_timer < ForwardSec) return;
        // The target may have gone since the start; the letters still return.
        if (_target) _boss.StrikeMelee(*_target);
        _phase = Phase::Return;
        _timer = 0.0f;
    } else if (_phase == Phase::Return) {
        MoveLetters(Math::Lerp(_reach, Vector2{}, _timer / ReturnSec));
        if (_timer >= ReturnSec) _phase = Phase::Idle;
    }
}

void BossLunge::CutOff() {
    if (!IsRunning()) return;
    _phase = Phase::Idle;
    MoveLetters({});
}

void BossLunge::MoveLetters(Vector2 offset) const { _boss.VisualRoot().SetLocalPosition(offset); }
