/*
 * Runs a letter that keeps its distance and shoots. In each step Decide asks the brain for an
 * intent, Walk carries out its movement, and TryShoot fires once cooldown, sight and range allow
 * it. Act does so against the player's side, ActCharmed against the target that a charmed monster
 * finds. Single shots, bursts and fans differ in timing and aim, but all of them leave through
 * FireProjectile.
 */
#include "Battle/Enemies/RangedMonsterBehaviour.h"

#include <algorithm>

#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/LetterTraitDashVfx.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Enemies/MonsterMoveGait.h"
#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Enemies/MonsterProjectileArt.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/MeshView.h"

namespace {

constexpr float PreferredDist = 12.0f;
constexpr float TooCloseDist = 8.0f;
constexpr float ProjectileSpeed = 11.2f;
constexpr float ShortestCooldown = 0.4f;
constexpr float CharmedBlindShotRange = 15.0f;  // this near it shoots even without a clear line
constexpr float SideDashNearest = 6.0f;

}  // namespace

const LetterMonster::Build& RangedMonsterBehaviour::GetBuild() const {
    // Static, because the caller gets a reference to it.
    static constexpr Build s_build = {.hitboxSize = 0.9f,
                                      .swarmHp = 0.42f,
                                      .swarmDamage = 0.5f,
                                      .swarmSpeed = 0.8f,
                                      .swarmBodyScale = 0.9f,
                                      .gaitAmplitude = MonsterMoveGait::AmpRanged,
                                      .gaitTilt = MonsterMoveGait::TiltRangedDeg,
                                      .firstDashMin = 0.2f,
                                      .firstDashMax = 0.9f,
                                      .escortSpeedMul = 1.06f,
                                      .escortChaseRange = 34.0f,
                                      .expOffset = 91,
                                      .goldOffset = 94};
    return s_build;
}

LetterMonsterCoreStats RangedMonsterBehaviour::CoreStats() const {
    return LetterMonsterStatFormula::ComputeRanged(_order.letter, _order.vocabLevel, _order.qualityTier);
}

void RangedMonsterBehaviour::SetUpReach(const LetterMonsterProfile::Profile& profile) {
    using namespace LetterTraitTuning;
    const int tier = _order.qualityTier;
    // Speed has a quality tier of its own. Tier 2 with a multiplier of 1 gives (2.05 + 0.56) × 1.2
    // = 3.132.
    _moveSpeed = (2.05f + 0.28f * static_cast<float>(_order.moveSpeedQualityTier)) * profile.MoveSpeedMul * 1.2f;
    _chaseRange = Math::Clamp(32.0f * profile.ShootRangeMul, 24.0f, 42.0f);
    // The clamp holds for the profile only; the letter's bonus comes on top. A multiplier of 1.5
    // gives 21.75, cut to 20, and a bonus of 0.1 then makes it 22.
    _shootRange = Math::Clamp(14.5f * profile.ShootRangeMul, 10.0f, 20.0f) * (1.0f + _letterStats.AttackRangePct);
    // Tier 2 with a multiplier of 1 gives 1.41 s, and an attack speed bonus of 0.5 shortens that
    // to 0.94 s. The profile can't go below 0.72 s, but the bonuses after it may go down to
    // ShortestCooldown.
    _shootCooldown = std::max(0.72f, (2.05f - 0.32f * static_cast<float>(tier)) * profile.ShootCooldownMul);
    if (_letterStats.AttackSpeedPct > 0.0f) {
        _shootCooldown = std::max(ShortestCooldown, _shootCooldown / (1.0f + _letterStats.AttackSpeedPct));
    }
    _shootCooldown = std::max(ShortestCooldown, _shootCooldown * TrackA_AtkCdMul(tier));
    // Comes last, so it lengthens the finished ranges, even past their clamps.
    if (_trait == LetterTraitId::LongRange) {
        _shootRange *= LongRangeShootMul(tier);
        _chaseRange *= LongRangeChaseMul(tier);
    }
}

void RangedMonsterBehaviour::MakeBodyWithoutPicture(SceneNode& visual) {
    auto& view = visual.Add<MeshView>();
    const Color color = LetterMonsterArt::GetQualityTintMesh(_order.qualityTier, true);
    view.SetMesh(Mesh::Disc(0.5f, 4, color));  // a diamond
    LetterMonsterArt::ApplyBodyRendererSorting(view);
}

void RangedMonsterBehaviour::OnFirstFrame() {
    LetterMonster::OnFirstFrame();
    // A random first wait keeps letters that appear together from shooting in unison.
    _shootTimer = Random::Range(0.0f, _shootCooldown);
}

// --- One step ---

EnemyAiIntent RangedMonsterBehaviour::Decide(BattleUnit& target) {
    return _brain.TickRangedKite(Node().Position(), &target, _chaseRange, PreferredDist, TooCloseDist,
                                 DistanceTo(target));
}

void RangedMonsterBehaviour::Act(BattleUnit& target) {
    Regenerate();
    const EnemyAiIntent intent = Decide(target);
    // An idle letter returns before the dash and shot timers are touched, so both stand still
    // until it has something to do.
    if (intent.State == EnemyAiState::Idle) {
        _locomotion.ResetNavigation();
        return DriftWithRecoil(target.Node().Position());
    }
    // The leap is worked out first and handed over as an extra, so that walking and leaping are
    // committed as one move.
    Walk(intent, ConsumeSideDashDelta(intent));
    TryShoot(intent, intent.HasLos);
}

void RangedMonsterBehaviour::ActCharmed() {
    _brain.ForceAggro = true;
    BattleUnit* target = MonsterCombatState::FindCharmAttackTarget(*this);
    // Without a target it neither walks nor shoots, and its shot timer waits.
    if (!target) return;
    const EnemyAiIntent intent = Decide(*target);
    // No extra here: a charmed letter makes no side dashes.
    Walk(intent, {});
    // TryShoot still checks the range, so a letter that reaches 10 units doesn't fire from 15.
    TryShoot(intent, intent.HasLos || intent.DistToTarget <= CharmedBlindShotRange);
}

void RangedMonsterBehaviour::Walk(const EnemyAiIntent& intent, Vector2 extra) {
    // A trait that holds the letter in place replaces the plan with standing still, but Commit is
    // called all the same and still learns where the target is.
    const bool stands = _traitPart && _traitPart->BlocksLocomotion();
    Commit(stands ? EnemyLocomotion::IdleAt(Node().Position()) : PlanWalk(intent), extra,
           intent.Target->Node().Position());
}

// Jumps to the left or to the right now and then.
Vector2 RangedMonsterBehaviour::ConsumeSideDashDelta(const EnemyAiIntent& intent) {
    // Runs down in each engaged step, whether or not a dash is possible now, and faster with a
    // higher attack speed.
    _dashTimer -= Status()->GetAttackSpeedMultiplier() * Clock::FixedDelta;
    // With a chase range of 32 it dashes between 6 and 31 units from the target.
    const bool isInRange = intent.DistToTarget >= SideDashNearest && intent.DistToTarget <= _chaseRange - 1.0f;
    if (_special != LetterMonsterSpecial::Dash || _dashTimer > 0.0f || !isInRange ||
        (_traitPart && _traitPart->BlocksLocomotion())) {
        return {};
    }
    // Set before the way is checked, so a dash that finds no room also costs the full cooldown.
    _dashTimer = LetterTraitTuning::DashCooldown(_order.qualityTier);

    const Vector2 from = Node().Position();
    const Vector2 side = (Vector2(intent.Target->Node().Position()) - from).Normalized().Perpendicular();
    const Vector2 wanted =
        side * (LetterTraitTuning::DashDistance(_order.qualityTier) * (Random::Value() < 0.5f ? -1.0f : 1.0f));
    // The map answers with a place; taking off the start turns it back into a displacement, which
    // is what Commit's extra needs. Without a map the full leap is used.
    const Vector2 leap = _map ? _map->ResolveWalkablePosition(from, wanted) - from : wanted;
    if (leap.Length() <= 0.01f) return {};
    // Drawn along the leap that is left after the map's check, not along the wanted one.
    LetterTraitDashVfx::Play(from, from + leap);
    return leap;
}

// --- Shooting ---

void RangedMonsterBehaviour::TryShoot(const EnemyAiIntent& intent, bool seesTarget) {
    // The timer also runs while the target is hidden or too far away, so a waiting letter can
    // shoot as soon as it sees it.
    _shootTimer -= Status()->GetAttackSpeedMultiplier() * Clock::FixedDelta;
    if (_shootTimer > 0.0f || !seesTarget || intent.DistToTarget > _shootRange) return;
    // Asked last, when nothing else stands in the way of the shot. On NotNow the cooldown is not
    // restarted, so the letter tries again in the next step.
    if (_traitPart && _traitPart->TryStrike() == LetterTrait::Strike::NotNow) return;
    _shootTimer = _shootCooldown;
    Shoot(*intent.Target);
}

void RangedMonsterBehaviour::Shoot(BattleUnit& target) {
    // The fan goes first: a letter that has both this trait and the Burst special shoots fans.
    if (_trait == LetterTraitId::FanShot) return ShootFan(target);
    if (_trait == LetterTraitId::BurstFire || _special == LetterMonsterSpecial::Burst) {
        Start(BurstVolley(target));
        return;
    }
    FireProjectile(&target, {}, true);
}

// Runs on over several frames, in which the target may disappear; hence a Ref and not a plain
// reference.
Routine RangedMonsterBehaviour::BurstVolley(Ref<BattleUnit> target) {
    const int shots = LetterTraitTuning::BurstShotCount(_order.qualityTier);
    for (int i = 0; i < shots; ++i) {
        // The pauses lie between the shots: three shots have two.
        if (i > 0) co_await Seconds(LetterTraitTuning::BurstShotGap(_order.qualityTier));
        // Aims anew each time, so a burst follows a moving target and turns to another when the
        // first is gone.
        FireProjectile(AimTarget(target.Get()), {}, true);
    }
}

void RangedMonsterBehaviour::ShootFan(BattleUnit& target) {
    const int count = LetterTraitTuning::FanProjectileCount(_order.qualityTier);
    const float spread = LetterTraitTuning::FanSpreadDeg(_order.qualityTier);
    const Vector2 middle = Vector2(target.Node().Position() - Node().Position()).NormalizedOr({1.0f, 0.0f}, 0.01f);
    for (int i = 0; i < count; ++i) {
        // Three shots over 40 degrees get the turns 0, 20 and 40, which less half the spread
        // become −20, 0 and 20. A single shot takes the middle and avoids dividing by zero.
        const float turn = count > 1 ? spread * static_cast<float>(i) / static_cast<float>(count - 1) : spread / 2.0f;
        // No target is passed, because FireProjectile would then aim every shot straight at it and
        // close the fan.
        FireProjectile(nullptr, Math::Rotate(middle, turn - spread / 2.0f), false);
    }
}

// The wanted target, or the nearest one when that is gone.
BattleUnit* RangedMonsterBehaviour::AimTarget(BattleUnit* wanted) const {
    if (wanted) return wanted;
    BattleUnit* nearest = NearestThreatWithin(_shootRange);
    // With nobody in range the player is aimed at, however far away.
    return nearest ? nearest : _player.Get();
}

void RangedMonsterBehaviour::FireProjectile(BattleUnit* target, Vector2 direction, bool follows) {
    const Vector3 from = Node().Position();
    // A target overrides the direction passed in. One in the very same place has no direction, so
    // the shot goes right.
    if (target) direction = Vector2(target->Node().Position() - from).NormalizedOr({1.0f, 0.0f}, 0.01f);
    const int tier = _order.qualityTier;
    float homing = _letterStats.HomingDegPerSec;
    // The stronger of the two counts; they don't add up.
    if (_trait == LetterTraitId::HomingOrDeflect) homing = std::max(homing, LetterTraitTuning::HomingDegPerSec(tier));

    SceneNode& shot = SceneNode::Create(std::string("RangedProjectile_") + _order.letter);
    shot.SetPosition(from);
    MonsterProjectileArt::ApplyVisual(shot, _order.letter, MonsterProjectileArt::DefaultWorldWidth);
    // What is left out keeps its default, so the damage is physical. Damage is rolled for every
    // single shot, and the side is settled at firing: a shot already in flight keeps it when the
    // letter's own side changes.
    shot.Add<MonsterProjectile>().Init(
        {.target = target,
         .direction = direction,
         .speed = ProjectileSpeed,
         .damage = RollDamage(),
         .homingDegPerSec = follows ? homing : 0.0f,
         .isAlliedToPlayer = IsCharmAlly(),
         .stunOnHitSec = _trait == LetterTraitId::StunOnHit ? LetterTraitTuning::StunOnHitSec(tier) : 0.0f});
}
