/*
 * Turns distance, line of sight and a few remembered flags into one intent a step. The owner calls
 * a Tick function, works out the move, and passes it through Judge before applying it. Judge feeds
 * the next decision: a blocked retreat starts the timer by which KeepDistance reports a cornered
 * unit, and a blocked strafe changes sides. Timers go down by a fixed step each time they are
 * used, so a second Tick in the same step would run them too fast. ForceAggro replaces sight for
 * ordinary monsters; bosses go by their engaged flag instead.
 */
#include "Battle/Units/EnemyCombatBrain.h"

#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float LosRecheckInterval = 0.22f;
constexpr float LoseAggroDistMul = 1.2f;                 // × chase range
constexpr float BossTooFar = 3.0f, BossTooClose = 2.5f;  // from the preferred distance
// A unit that backs away or comes closer goes this far past the limit, or strafing would cross it again.
constexpr float PastTheLimit = 1.0f;
constexpr float StandAfterBlockedRetreat = 0.5f;
constexpr float DamageChaseMargin = 5.0f, DamageChaseExtension = 10.0f;

EnemyAiIntent BuildBase(BattleUnit* target, float distToTarget) {
    EnemyAiIntent intent;
    intent.Target = target;
    intent.DistToTarget = distToTarget;
    return intent;
}

void SetChase(EnemyAiIntent& intent, EnemyAiState state = EnemyAiState::Chase) {
    intent.State = state;
    intent.WantsMove = true;
    intent.MoveMode = EnemyLocomotion::Mode::Chase;
    // Reads the target unchecked, so callers have to turn away a missing one first.
    intent.Goal = intent.Target->Node().Position();
}

void SetKite(EnemyAiIntent& intent, Vector2 direction) {
    intent.State = EnemyAiState::Kite;
    intent.WantsMove = true;
    intent.MoveMode = EnemyLocomotion::Mode::Kite;
    intent.Direction = direction;
}

}  // namespace

// --- Seeing and noticing ---

bool EnemyCombatBrain::QueryLos(Vector2 selfPos, const BattleUnit& target) {
    // Looks only every 0.22 seconds and answers from the cache in between, which saves linecasts
    // but lets the answer be that old. The timer stands still while nobody asks.
    _losRecheckTimer -= Clock::FixedDelta;
    if (_losRecheckTimer > 0.0f) return _cachedLos;
    _losRecheckTimer = LosRecheckInterval;
    return _cachedLos = ProjectileLinecastHelper::HasClearLineOfSight(selfPos, target.Node().Position());
}

// A monster that notices the target alerts the others around it, once.
void EnemyCombatBrain::UpdateAggroPulse(bool isInRange, bool hasLos, Vector2 selfPos, const BattleUnit& target) {
    // Losing sight alone doesn't rearm the alert. Only a target out of range does, and only
    // without ForceAggro, so a monster at a corner doesn't call the others again and again.
    if (isInRange && hasLos && !_wasAggro) {
        _wasAggro = true;
        MonsterAlertSystem::PropagateAggro(selfPos, target.Node().Position(), MonsterAlertSystem::AlertRadius);
    } else if (!isInRange && !ForceAggro) {
        _wasAggro = false;
    }
}

void EnemyCombatBrain::AlertFromDamage(const BattleUnit& self, float& chaseRange, const BattleUnit* threat) {
    ForceAggro = true;
    if (!threat) return;
    const float distance = Distance(self.Node().Position(), threat->Node().Position());
    // Hit from 20 away with a range of 12, the unit gets a range of 30; one of 25 or more would
    // stay. Without this the next tick could find the threat past 1.2 times the range and drop
    // ForceAggro at once. The range belongs to the caller and isn't restored here.
    if (chaseRange < distance + DamageChaseMargin) chaseRange = distance + DamageChaseExtension;
}

void EnemyCombatBrain::WakeBoss() {
    _bossEngaged = true;
    // Makes the next query look at once instead of answering from before the boss woke.
    _losRecheckTimer = 0.0f;
}

// --- Decisions ---

EnemyAiIntent EnemyCombatBrain::TickMelee(Vector2 selfPos, BattleUnit* target, float chaseRange, float distToTarget,
                                          bool isInReachOrContact, float idleSkipDistMul) {
    EnemyAiIntent intent = BuildBase(target, distToTarget);
    if (!target) return intent;
    // Leaves before the line of sight is queried, so that distant idle monsters cost no linecast.
    if (distToTarget > chaseRange * idleSkipDistMul && !ForceAggro) {
        _wasAggro = false;
        return intent;
    }
    // With a range of 10, ForceAggro ends past 12. Between 10 and 12 the flag is kept, but the
    // chase below still needs the target within 10.
    if (distToTarget > chaseRange * LoseAggroDistMul) ForceAggro = false;

    const bool isInRange = distToTarget <= chaseRange;
    intent.HasLos = (isInRange || ForceAggro) && QueryLos(selfPos, *target);
    UpdateAggroPulse(isInRange, intent.HasLos, selfPos, *target);
    intent.ForceAggro = ForceAggro;
    // Reach or contact is enough for an attack, without sight or range. WantsMove stays false, so
    // the unit stands while it attacks.
    if (isInReachOrContact) {
        intent.State = EnemyAiState::Attack;
    } else if (isInRange && (intent.HasLos || ForceAggro)) {
        SetChase(intent);
    }
    return intent;
}

EnemyAiIntent EnemyCombatBrain::TickRangedKite(Vector2 selfPos, BattleUnit* target, float chaseRange,
                                               float preferredDist, float tooCloseDist, float distToTarget) {
    EnemyAiIntent intent = BuildBase(target, distToTarget);
    if (!target) return intent;
    if (distToTarget > chaseRange * LoseAggroDistMul) ForceAggro = false;
    if (distToTarget > chaseRange && !ForceAggro) {
        _wasAggro = false;
        return intent;
    }
    const bool hasLos = QueryLos(selfPos, *target);
    UpdateAggroPulse(distToTarget <= chaseRange, hasLos, selfPos, *target);
    if (!ForceAggro && !hasLos) return intent;

    // A forced unit goes on without sight, so the owner has to look at this, and not at the state,
    // to know whether the target is in view.
    intent.HasLos = hasLos;
    intent.ForceAggro = ForceAggro;
    KeepDistance(intent, selfPos, tooCloseDist, preferredDist);
    return intent;
}

EnemyAiIntent EnemyCombatBrain::TickBossMelee(Vector2 selfPos, BattleUnit* target, float distToTarget,
                                              bool isInReachOrContact) {
    EnemyAiIntent intent = BuildBase(target, distToTarget);
    // Neither distance nor ForceAggro starts a boss or lets it give up; only the engaged flag
    // counts.
    if (!target || !_bossEngaged) return intent;
    intent.HasLos = QueryLos(selfPos, *target);
    if (isInReachOrContact) {
        intent.State = EnemyAiState::Attack;
    } else {
        SetChase(intent);
    }
    return intent;
}

EnemyAiIntent EnemyCombatBrain::TickBossRangedKite(Vector2 selfPos, BattleUnit* target, float preferredDist,
                                                   float distToTarget) {
    EnemyAiIntent intent = BuildBase(target, distToTarget);
    if (!target || !_bossEngaged) return intent;
    intent.HasLos = QueryLos(selfPos, *target);
    // Without a line of sight it comes closer, or it would circle behind a corner for ever without a shot.
    if (intent.HasLos) KeepDistance(intent, selfPos, preferredDist - BossTooClose, preferredDist + BossTooFar);
    else SetChase(intent);
    return intent;
}

EnemyAiIntent EnemyCombatBrain::TickCharmChase(BattleUnit* target, float distToTarget, bool isInReachOrContact) {
    EnemyAiIntent intent = BuildBase(target, distToTarget);
    if (!target) return intent;
    if (isInReachOrContact) {
        intent.State = EnemyAiState::Attack;
    } else {
        SetChase(intent, EnemyAiState::CharmChase);
    }
    return intent;
}

// --- Keeping a distance ---

void EnemyCombatBrain::KeepDistance(EnemyAiIntent& intent, Vector2 selfPos, float tooClose, float tooFar) {
    const float distance = intent.DistToTarget;
    // The limits shift with the current behaviour. A boss with a preferred distance of 8 has
    // limits of 5.5 and 11: it starts to back away below 5.5 and goes on up to 6.5, and it starts
    // to chase beyond 11 and goes on down to 10.
    const bool wasBackingAway = _spacing == Spacing::BackAway, wasChasing = _spacing == Spacing::Chase;
    if (distance < tooClose + (wasBackingAway ? PastTheLimit : 0.0f)) {
        _spacing = Spacing::BackAway;
    } else if (distance > tooFar - (wasChasing ? PastTheLimit : 0.0f)) {
        _spacing = Spacing::Chase;
    } else {
        _spacing = Spacing::Strafe;
    }

    if (_spacing == Spacing::Chase) return SetChase(intent);
    const Vector2 toTarget = (Vector2(intent.Target->Node().Position()) - selfPos).Normalized();
    if (_spacing == Spacing::Strafe) return SetKite(intent, ResolveStrafeDir(toTarget));

    // Runs down only while the unit backs away. While cornered it keeps its direction but doesn't
    // want to move, so Judge can't restart the timer, and after half a second it tries to retreat
    // again.
    _standTimer -= Clock::FixedDelta;
    SetKite(intent, -toTarget);
    intent.IsCornered = _standTimer > 0.0f;
    intent.WantsMove = !intent.IsCornered;
}

Vector2 EnemyCombatBrain::ResolveStrafeDir(Vector2 toTarget) {
    _strafeHoldTimer -= Clock::FixedDelta;
    // The side is held for 1.6 to 2.6 seconds, since a new draw every step would make the unit
    // tremble. The draw may give the same side again.
    if (_strafeHoldTimer <= 0.0f) {
        _strafeSign = Random::Value() < 0.5f ? -1.0f : 1.0f;
        DrawStrafeHold();
    }
    return toTarget.Perpendicular() * _strafeSign;
}

void EnemyCombatBrain::DrawStrafeHold() { _strafeHoldTimer = Random::Range(1.6f, 2.6f); }

EnemyLocomotion::MoveResult EnemyCombatBrain::Judge(const EnemyAiIntent& intent,
                                                    const EnemyLocomotion::MoveResult& move, float maxStep) {
    // Blocked means that less than half a full step went the wanted way: with a maxStep of 0.1, a
    // slide that gains 0.04 along the direction counts as blocked, however far it went sideways.
    // This relies on Direction having length 1.
    const bool isBlocked = intent.WantsMove && intent.MoveMode == EnemyLocomotion::Mode::Kite &&
                           Dot(move.MoveDelta, intent.Direction) < 0.5f * maxStep;
    if (!isBlocked) return move;
    if (_spacing == Spacing::BackAway) {
        _standTimer = StandAfterBlockedRetreat;
    } else {
        _strafeSign = -_strafeSign;
        // Starts a full hold for the new side, or a draw due in the next step could send the unit
        // back to the wall.
        DrawStrafeHold();
    }
    // Position less MoveDelta is where the unit stood, so the whole move is taken back. That works
    // only before it is applied to the body.
    return EnemyLocomotion::IdleAt(move.Position - move.MoveDelta);
}
