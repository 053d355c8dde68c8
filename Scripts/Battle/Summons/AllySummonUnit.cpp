/*
 * Runs the shared life of a summoned ally: it is built, picks a target, walks, attacks and dies
 * here, while subclasses decide the phase and the blow. Each frame OnFrame refreshes the attack
 * value, chooses the phase and counts down to the next attack; each physics step Walk reads that
 * phase and target and moves the body. All allies share one search for enemies, kept in s_sight.
 * Begin must run before the base OnFrame does, since a unit without an owner destroys itself.
 */
#include "Battle/Summons/AllySummonUnit.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/CombatImpact.h"
#include "Battle/Units/CombatKnockback.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/LetterAuraStatusPips.h"
#include "Core/DebugSessionLog.h"
#include "Core/SkillRules.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

constexpr float BodyRadius = 0.72f;
constexpr float ScreenMargin = 0.06f;     // of the viewport
constexpr float LeashFromPlayer = 19.0f;  // enemies farther away are no targets
constexpr float ReturnToPlayer = 22.0f;   // an ally farther away stops fighting,
constexpr float BackWithPlayer = 15.0f;   // and fights again when it is this near
constexpr float ThreatRadius = 12.0f;
constexpr float DefaultPlayerSpeed = 5.0f;

struct SightOfFrame {
    int64_t frame = -1;
    SummonSight sight;
    bool hadTarget = false;

    // When one ally kills the nearest enemy, or it is won over, the others look again.
    bool IsCurrent() const {
        // hadTarget tells a search that found nobody from one whose enemy is gone. Without it an
        // empty field would be searched again on every call in the frame.
        const bool isLost = hadTarget && (!sight.nearest || sight.nearest->IsDead() || sight.nearest->IsCharmAlly());
        return frame == Clock::FrameCount() && !isLost;
    }
};
SceneState<SightOfFrame> s_sight;

bool IsOnScreen(Vector2 place) {
    const Camera* camera = Camera::Main();
    if (!camera) return false;
    const Vector2 view = camera->WorldToViewport(place);
    const auto isInside = [](float v) { return v >= -ScreenMargin && v <= 1.0f + ScreenMargin; };
    return isInside(view.x) && isInside(view.y);
}

}  // namespace

// --- What there is to fight ---

bool SummonSight::IsTarget(const BattleUnit& unit, const SceneNode& player) {
    return !unit.IsDead() && !unit.IsCharmAlly() &&
           Distance(unit.Node().Position(), player.Position()) <= LeashFromPlayer && IsOnScreen(unit.Node().Position());
}

const SummonSight& SummonSight::Now(const SceneNode& player) {
    if (s_sight->IsCurrent()) return s_sight->sight;
    SummonSight sight;
    float best = 0.0f;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        if (!IsTarget(unit, player)) return;
        const float distance = Distance(unit.Node().Position(), player.Position());
        // Counted before the comparison below, so every target within ThreatRadius counts, not
        // just the nearest. At equal distance the unit found first stays.
        if (distance <= ThreatRadius) ++sight.threats;
        if (sight.nearest && distance >= best) return;
        sight.nearest = unit;
        best = distance;
    });
    *s_sight = {Clock::FrameCount(), sight, sight.nearest.Get() != nullptr};
    return s_sight->sight;
}

// --- Being made ---

SceneNode& AllySummonUnit::MakeNode(const char* name, Vector2 place, const PlayerStats& owner) {
    SceneNode& node = SceneNode::Create(name);
    node.SetPosition(WalkSlide::SnapToWalkable(BattleMapCache::Current(), place, owner.Node().Position()));
    node.Add<PhysicsBody>();
    node.Add<CircleCollider>().SetRadius(BodyRadius);
    CharacterBlockerIdentity::Ensure(&node, CharacterBlockerIdentity::Kind::Companion);
    return node;
}

// The order matters. Hit points and share are set before OnOwnerStatsChanged, whose override in
// PetUnit divides by _maxHp, and the body is made before Note, which reads its name. The floor of
// 1 keeps HpNormalized from dividing by zero.
void AllySummonUnit::Begin(PlayerStats& owner, const Build& build) {
    _owner = owner;
    _attackShare = build.attackShare;
    _hp = _maxHp = std::max(1.0f, build.maxHp);
    OnOwnerStatsChanged();
    _body = SummonBody::Create(Node(), build.bodyName, build.look);
    MonsterHpBar::Create(*this, build.hpBar);
    BattlePlayerSideThreatQueries::RegisterMinion(this);
    Note("P1", "visual_built");
}

void AllySummonUnit::Note(const char* family, const char* what) const {
    AgentDebugLog::Note(
        family, _body->Node().Name(), what,
        fmt::format(R"({{"phase":{},"hp":{}}})", static_cast<int>(_phase), Numbers::Fixed(std::max(_hp, 0.0f), 1)));
}

void AllySummonUnit::OnOwnerStatsChanged() {
    if (!_owner) return;
    _atk = SummonRules::ResolveSummonAttack(_owner->Totals().TotalAtk, _attackShare,
                                            _owner->Totals().SummonDamageBonusPercent);
}

SceneNode& AllySummonUnit::Owner() const { return _owner->Node(); }

// --- Every frame: whom to fight ---

void AllySummonUnit::OnFrame() {
    // Death takes effect here: TakeDamage only lowers the hit points, and the next call removes
    // the node.
    if (IsDead() || !_owner) return Node().Destroy();
    OnOwnerStatsChanged();
    ChoosePhase();
    if (_phase == Phase::Engage && _target) {
        const Vector2 to = Vector2(_target->Node().Position()) - Place();
        _facing = to.NormalizedOr(_facing, 0.001f);
        _untilAttack -= Clock::Delta();
        // With time stopped nothing is subtracted, yet the timer may already be zero; the second
        // test prevents an attack in every such frame. With an interval of 0.14, a timer of 0.01
        // and a frame of 0.016 leave -0.006, so the next wait is 0.134.
        if (_untilAttack <= 0.0f && Clock::Delta() > 0.0f) {
            _untilAttack += AttackInterval();  // += keeps the rate equal at every frame rate
            Attack(*_target, _facing);
        }
    }
    if (_body) _body->Face(_facing, _isMoving);
}

void AllySummonUnit::ChoosePhase() {
    BattleUnit* target = FindTarget();
    // Two limits keep it from wavering at the border: at 18 units a fighting ally fights on, while
    // one that strayed beyond 22 keeps returning until it is within 15.
    _hasStrayed = Distance(Place(), Owner().Position()) > (_hasStrayed ? BackWithPlayer : ReturnToPlayer);
    if (!target || _hasStrayed) {
        _target = nullptr;
        _phase = Phase::Follow;
        _locomotion.ResetNavigation();
        return;
    }
    _target = target;
    _phase = Decide(*target, GapTo(*target));
}

float AllySummonUnit::GapTo(const BattleUnit& target) const {
    // The target's collider may sit on a child node. Without both colliders the distance runs
    // between the centres, which ignores the size of the bodies.
    const auto* own = Get<Collider>();
    const auto* other = target.Node().GetInChildren<Collider>();
    return own && other ? own->DistanceTo(*other) : Distance(Place(), target.Node().Position());
}

// Stops at rock, so in a corridor the allies stand closer together.
Vector2 AllySummonUnit::Beside(Vector2 place) const {
    const Vector2 way = place - Vector2(Owner().Position());
    // Arc length over radius gives the angle, so the place moves about _aside units round the
    // player and keeps its distance: 1 unit aside at 4 units away is 0.25 rad, about 14 degrees.
    // Below 1 unit the divisor stays 1, which limits the turn.
    const float turn = _aside / std::max(way.Length(), 1.0f) * Math::RadToDeg;
    return place + CombatKnockback::ClipWalkable(place, Math::Rotate(way, turn) - way);
}

void AllySummonUnit::Strike(BattleUnit& target, Vector2 direction) const {
    CombatImpact::Strike(target, _atk, DamageType::Physical, false,
                         {.ImpactDir = direction, .Skill = CombatImpactSkillKind::Summon});
}

// --- Every step: where to go ---

void AllySummonUnit::OnFixedStep() {
    // Cleared first, so that standing still or a blocked move shows as resting.
    _isMoving = false;
    if (!IsDead() && _owner && !StandsStill()) Walk();
}

void AllySummonUnit::Walk() {
    const BattleMap* map = BattleMapCache::Current();
    const Vector2 leader = Owner().Position();
    const auto* controller = Owner().Get<PlayerController>();
    _locomotion.TrackLeader(leader, controller ? controller->LastFacingDirection : Vector2{0.0f, -1.0f});

    Vector2 goal;
    float speed = OwnerSpeed() * CombatSpeedModMath::CombineIncreasedReduced(0.0f, SlowReduced());
    // The target can vanish between the frame that chose the phase and this step; the ally then
    // walks in formation.
    const bool pursues = _phase != Phase::Follow && _target;
    if (pursues) {
        goal = PursueGoal(*_target);
        speed *= PursueSpeedMul();
    } else {
        const Vector2 place = Beside(_locomotion.ResolveFormationGoal(leader, _slot, _slots, map, leader));
        goal = _locomotion.ResolveFollowGoal(Place(), leader, place, _slot, _slots, map);
    }
    const auto move = _locomotion.Move(
        Place(), goal, speed, Distance(Place(), leader),
        pursues ? CompanionLocomotion::Intent::PursueTarget : CompanionLocomotion::Intent::FollowFormation, map);
    if (!move.Moved) return;
    Get<PhysicsBody>()->MoveTo(move.Position);
    _facing = move.Facing.NormalizedOr(_facing, 0.1f);
    _isMoving = true;
}

float AllySummonUnit::OwnerSpeed() const {
    return _owner->Totals().TotalMoveSpeed > 0.1f ? _owner->Totals().TotalMoveSpeed : DefaultPlayerSpeed;
}

// --- Being hit ---

void AllySummonUnit::TakeDamage(float amount, DamageType, bool) {
    if (amount > 0.0f) _hp -= amount;
}

// A weaker aura renews a running slow without weakening it.
void AllySummonUnit::ApplyAuraSlow(float penalty, float refreshSec) {
    const float burden = _owner ? _owner->TotalDebuffBurdenReduction() : 0.0f;
    const float slow = Math::Clamp01(CombatMitigation::MitigateDebuffIntensity(std::max(penalty, 0.0f), burden));
    // SlowReduced is read before the end time moves; afterwards an expired slow would count again.
    // A running 0.4 met by 0.2 stays 0.4 and lasts refreshSec from now.
    _slow = std::max(slow, SlowReduced());
    _slowUntil = Clock::Now() + refreshSec;
    if (slow > 0.001f) LetterAuraStatusPips::EnsureSlow(&Node());
}
