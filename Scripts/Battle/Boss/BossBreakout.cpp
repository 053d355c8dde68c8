/*
 * Frees a stuck boss by a short charge at its target. Watch adds up the time the boss is stuck and
 * starts the charge once that is long enough. From then on StepCharge moves the boss each step
 * until it touches the target or its time is up, and Hit strikes, pushes the player away and
 * starts the cooldown. The cooldown runs down only in Watch, so the caller has to go back to it
 * after the charge.
 */
#include "Battle/Boss/BossBreakout.h"

#include <algorithm>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerController.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float StuckTriggerSec = 0.45f;
// 0.3 s of being stuck is forgotten after 0.12 s of freedom, so brief contacts with a wall don't
// add up.
constexpr float StuckRelief = 2.5f;  // how much faster the stuck timer falls than it rises
constexpr float MaxStartDist = 6.5f, PinnedDist = 3.2f;
constexpr float CornerProbe = 0.95f;
constexpr int Probes = 8, FewestFreeProbes = 4;

constexpr float ChargeSec = 0.18f, CooldownSec = 2.0f;
constexpr float SpeedMul = 3.4f, SlowestGround = 0.35f;
constexpr float HitDistance = 1.15f;
constexpr float KnockbackForce = 30.0f;
constexpr float Advance = 1.25f;

}  // namespace

// Probes eight points around the boss, 45 degrees apart. It is pinned if at most three are
// walkable, or if the point straight away from the target is blocked, however many others are
// free. Without a map it is never pinned.
bool BossBreakout::IsPinned(Vector2 targetPlace) const {
    const BattleMap* map = _boss.Map();
    if (!map) return false;
    const Vector2 place = _boss.Place();
    int free = 0;
    for (int i = 0; i < Probes; ++i) {
        free += map->IsWalkableForMovement(place +
                                           Math::DirectionOf(360.0f / Probes * static_cast<float>(i)) * CornerProbe);
    }
    const Vector2 away = (place - targetPlace).NormalizedOr({0.0f, 1.0f});
    return free < FewestFreeProbes || !map->IsWalkableForMovement(place + away * CornerProbe);
}

void BossBreakout::Watch(BattleUnit& target, float distance, bool isInReach, bool isBlocked) {
    // Being stuck doesn't count during the cooldown, so after a hit the next charge is at least
    // 2.0 + 0.45 s away.
    if (_cooldown > 0.0f) {
        _cooldown -= Clock::FixedDelta;
        return;
    }
    if (distance > MaxStartDist || _boss.IsHeldByTrait()) {
        _stuckTimer = 0.0f;
        return;
    }
    const Vector2 place = target.Node().Position();
    // A blocked boss counts as stuck at once; otherwise it must be both near its target and
    // pinned.
    const bool isStuck = isBlocked || ((isInReach || distance < PinnedDist) && IsPinned(place));
    _stuckTimer = std::max(0.0f, _stuckTimer + Clock::FixedDelta * (isStuck ? 1.0f : -StuckRelief));
    if (_stuckTimer < StuckTriggerSec) return;

    _isCharging = true;
    _target = target;
    _chargeTimer = _stuckTimer = 0.0f;
    _direction = (place - _boss.Place()).NormalizedOr({1.0f, 0.0f});
    _boss.CutOffLunge();
    _boss.ResetNavigation();
}

void BossBreakout::StepCharge() {
    // Ends without a strike and without a cooldown, which only Hit starts.
    if (!_target || _target->IsDead()) return CutOff();
    _chargeTimer += Clock::FixedDelta;
    const Vector2 place = _target->Node().Position();
    // Aims anew each step, and keeps the last direction when the two are practically in the same
    // place.
    _direction = (place - _boss.Place()).NormalizedOr(_direction, 0.001f);
    // Even on the slowest ground the charge keeps 3.4 * 0.35 = 1.19 times MoveSpeed().
    const float ground = std::max(_boss.GroundSpeedMul(), SlowestGround);
    MoveBy(_direction * (_boss.MoveSpeed() * SpeedMul * Clock::FixedDelta * ground));
    // After its time it hits in any case: the target was too near for the boss to get past.
    if (Distance(_boss.Place(), place) <= HitDistance || _boss.IsTouching(*_target) || _chargeTimer >= ChargeSec) {
        Hit(*_target);
    }
}

void BossBreakout::Hit(BattleUnit& target) {
    _isCharging = false;
    _cooldown = CooldownSec;
    _boss.StrikeMelee(target);
    _boss.ForgetRecoil();
    if (auto* player = target.Get<PlayerController>()) player->ApplyKnockback(_direction, KnockbackForce, true);
    // Carries the boss on past the place of the hit, out of its corner, as far as the map lets it.
    MoveBy(_direction * Advance);
}

void BossBreakout::MoveBy(Vector2 delta) const {
    const Vector2 place = _boss.Place();
    _boss.Body().MoveTo(_boss.Map() ? _boss.Map()->ResolveWalkablePosition(place, delta) : place + delta);
}
