/*
 * Steps a melee monster: the brain gives an intent, what is in reach gets struck, and walk, recoil
 * and leap are committed as one move. IsStrikeDue keeps the rhythm of both the normal and the
 * charmed step through _wasInMeleeContact and _attackTimer, so a fresh contact hits at once and a
 * lasting one waits. Strike may start the routine for a second blow, which runs on between steps
 * and pushes the monster through the same recoil. Striking has to come before Commit, so that the
 * lunge moves the body in the same step.
 */
#include "Battle/Enemies/LetterMonsterBehaviour.h"

#include <algorithm>

#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Enemies/LetterTraitDashVfx.h"
#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Enemies/MonsterHitPlayer.h"
#include "Battle/Enemies/MonsterMoveGait.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Physics/Collider.h"

namespace {

constexpr float MeleeContactSlack = 0.02f;
constexpr float IdleSkipDistMul = 2.25f;
constexpr float LungeForce = 10.0f;
constexpr float CharmedDamageMul = 0.85f;

constexpr float BurstChance = 0.42f, BurstDelay = 0.22f, BurstDamageMul = 0.62f;
// The first blow throws the player back, so the monster follows the player before its second blow.
constexpr float PursuitSeconds = 0.12f, FarthestPursuit = 2.5f;  // between the two bodies
constexpr float PursuitForce = 14.0f;                            // that carries a monster one unit further in this time

constexpr float DashNearest = 1.35f, DashFarthest = 18.0f;

bool IsInvulnerable(const BattleUnit& target) {
    // A target without this component counts as vulnerable.
    const auto* buffs = target.Get<PlayerCombatBuffs>();
    return buffs && buffs->IsInvulnerable();
}

}  // namespace

const LetterMonster::Build& LetterMonsterBehaviour::GetBuild() const {
    static constexpr Build s_build = {.hitboxSize = 1.0f,
                                      .swarmHp = 0.4f,
                                      .swarmDamage = 0.52f,
                                      .swarmSpeed = 0.82f,
                                      .swarmBodyScale = 0.93f,
                                      .gaitAmplitude = MonsterMoveGait::AmpMelee,
                                      .gaitTilt = MonsterMoveGait::TiltMeleeDeg,
                                      .firstDashMin = 0.15f,
                                      .firstDashMax = 0.85f,
                                      .escortSpeedMul = 1.08f,
                                      .escortChaseRange = 32.0f,
                                      .expOffset = 92,
                                      .goldOffset = 95};
    return s_build;
}

LetterMonsterCoreStats LetterMonsterBehaviour::CoreStats() const {
    return LetterMonsterStatFormula::ComputeMelee(_order.letter, _order.vocabLevel, _order.qualityTier);
}

void LetterMonsterBehaviour::SetUpReach(const LetterMonsterProfile::Profile& profile) {
    // At speed tier 2 and a multiplier of 1 this gives (2.38 + 0.84) × 1.2 = 3.864 units a second,
    // before Setup's bonus and tier factor.
    _moveSpeed = (2.38f + 0.42f * static_cast<float>(_order.moveSpeedQualityTier)) * profile.MoveSpeedMul * 1.2f;
    // Quick letters notice from further away: a multiplier of 1.4 gives a range of 21.
    _chaseRange = Math::Clamp(19.0f + 5.0f * (profile.MoveSpeedMul - 1.0f), 15.0f, 28.0f);
    _attackRange *= 1.0f + _letterStats.AttackRangePct;
    if (_trait == LetterTraitId::LongRange) {
        _attackRange *= LetterTraitTuning::LongRangeMeleeReachMul(_order.qualityTier);
    }
}

void LetterMonsterBehaviour::MakeBodyWithoutPicture(SceneNode& visual) {
    const Color color = LetterMonsterArt::GetQualityTintMesh(_order.qualityTier, false);
    LetterMonsterArt::ApplyBodyRendererSorting(Pictures::FlatQuad(visual, 0.5f, 0.5f, color));
}

// --- One step ---

bool LetterMonsterBehaviour::IsInReach(const BattleUnit& target) const { return IsMeleeContact(target, _attackRange); }

void LetterMonsterBehaviour::Act(BattleUnit& target) {
    // Touching some other threat counts too, so a monster blocked on its way to the target stops
    // and fights. TryMeleeAttack then picks whom to hit.
    const bool isInContact =
        IsMeleeContact(target, MeleeContactSlack) ||
        BattlePlayerSideThreatQueries::FindNearestThreatInContact(_hitbox.Get(), _player.Get(), MeleeContactSlack);
    const bool isInReach = IsInReach(target);
    const bool reaches = isInContact || isInReach;
    Regenerate();

    const EnemyAiIntent intent =
        _brain.TickMelee(Node().Position(), &target, _chaseRange, DistanceTo(target), reaches, IdleSkipDistMul);
    if (reaches) {
        _brain.ForceAggro = true;
        TryMeleeAttack(target, isInReach);
    } else {
        LoseContact();
    }

    // A trait can hold the monster in place while it still wants to move. Navigation is then kept,
    // and it is reset only when the wish to move is gone.
    const bool stands = !intent.WantsMove || (_traitPart && _traitPart->BlocksLocomotion());
    if (!intent.WantsMove) _locomotion.ResetNavigation();
    const auto move = stands ? EnemyLocomotion::IdleAt(Node().Position()) : PlanWalk(intent);
    // Commits even while standing, so that lunges, pushes and leaps still take effect.
    Commit(move, ConsumeMeleeDashDelta(intent), target.Node().Position());
}

void LetterMonsterBehaviour::ActCharmed() {
    BattleUnit* target = MonsterCombatState::FindCharmAttackTarget(*this);
    if (!target) return;
    const bool reaches = IsMeleeContact(*target, MeleeContactSlack) || IsInReach(*target);
    const EnemyAiIntent intent = EnemyCombatBrain::TickCharmChase(target, DistanceTo(*target), reaches);
    // Clears the contact directly, without LoseContact's wait for a second blow, since that blow
    // is called off for a charmed monster anyway.
    if (!reaches) {
        _wasInMeleeContact = false;
    } else if (IsStrikeDue()) {
        // Uses the plain damage without a critical roll or an aura's bonus: 20 becomes 17.
        target->TakeDamage(CharmedDamageMul * _damage, DamageType::Physical, false);
    }
    Commit(PlanWalk(intent), {}, target->Node().Position());
}

// --- Striking ---

// The contact lasts while a second blow is due: following the player for it isn't a new one, which would hit at once.
void LetterMonsterBehaviour::LoseContact() {
    if (!_secondBlow.IsRunning()) _wasInMeleeContact = false;
}

bool LetterMonsterBehaviour::IsStrikeDue() {
    if (!_wasInMeleeContact) {
        _wasInMeleeContact = true;
        // A new contact starts at zero, so its first blow falls in this same step.
        _attackTimer = 0.0f;
    }
    // The timer runs only in steps that ask for a strike. Attack speed makes it run faster: at 2,
    // an interval of 1 second passes in half a second.
    _attackTimer -= Status()->GetAttackSpeedMultiplier() * Clock::FixedDelta;
    if (_attackTimer > 0.0f) return false;
    _attackTimer = LetterTraitTuning::TrackA_MeleeHitInterval(_order.qualityTier);
    return true;
}

void LetterMonsterBehaviour::TryMeleeAttack(BattleUnit& preferred, bool isInReach) {
    BattleUnit* target = &preferred;
    // The preferred target may be dead or out of reach while something else touches the monster. A
    // touching threat is then taken first, and after it the nearest within attack range.
    if (preferred.IsDead() || (!isInReach && !IsMeleeContact(preferred, MeleeContactSlack))) {
        target = BattlePlayerSideThreatQueries::FindNearestThreatInContact(_hitbox.Get(), _player.Get(), _attackRange);
        if (!target) target = NearestThreatWithin(_attackRange);
    }
    if (!target || !IsInReach(*target)) return LoseContact();

    const auto permission = _traitPart ? _traitPart->TryStrike() : LetterTrait::Strike::Allowed;
    // Returns before IsStrikeDue, so the timer stands still while the trait forbids striking.
    if (permission == LetterTrait::Strike::NotNow) return;
    if (permission == LetterTrait::Strike::AtOnce) _attackTimer = 0.0f;
    if (IsStrikeDue()) Strike(*target);
}

void LetterMonsterBehaviour::Strike(BattleUnit& target) {
    if (IsInvulnerable(target)) return;  // the strike counts as done
    const Vector2 toTarget = target.Node().Position() - Node().Position();
    // Recoil towards the target serves as a lunge. Bodies on the same spot give no direction, so
    // they are left out.
    if (toTarget.Length() > 0.01f) ApplyRecoil(toTarget, LungeForce);

    // The stun depends on the damage having been accepted, so a blow that is turned away doesn't
    // stun.
    if (BattlePlayerSideThreatQueries::TryApplyThreatDamage(&target, RollDamage(), DamageType::Physical, &Node(),
                                                            DamageElement::None)) {
        Stun(target);
    }
    // Rolled for the player alone, and whether or not the first blow did damage.
    if (_special == LetterMonsterSpecial::Burst && target.IsPlayer() && Random::Value() < BurstChance) {
        _secondBlow = Start(BurstFollowUp(target));
    }
}

void LetterMonsterBehaviour::Stun(BattleUnit& target) const {
    if (_trait != LetterTraitId::StunOnHit) return;
    MonsterHitPlayer::ApplyStun(target, LetterTraitTuning::StunOnHitSec(_order.qualityTier));
}

void LetterMonsterBehaviour::Pursue(const BattleUnit& target) {
    const Vector2 way = target.Node().Position() - Node().Position();
    // ApplyRecoil normalises the direction, so the distance has to go into the force: 1.5 units
    // need 14 × 1.5 = 21. A player further than 2.5 from body to body isn't followed.
    if (IsMeleeContact(target, FarthestPursuit)) ApplyRecoil(way, PursuitForce * way.Length());
}

// A second, weaker blow right after the first, if it gets at the player. Auras add nothing to it.
Routine LetterMonsterBehaviour::BurstFollowUp(Ref<BattleUnit> player) {
    ApplyRecoil({}, 0.0f);  // it doesn't bounce off its first blow
    // Waits 0.22 - 0.12 = 0.1 seconds, follows for 0.12, and so strikes 0.22 seconds after the
    // start.
    co_await Seconds(BurstDelay - PursuitSeconds);
    if (player && !IsDead()) Pursue(*player);
    co_await Seconds(PursuitSeconds);
    // Everything is asked again, because either side may have died, or the monster been charmed or
    // held, during the waits. The player is kept as a Ref by value, so the routine owns its handle
    // and can test it.
    if (!player || player->IsDead() || IsDead() || IsCharmAlly() || Status()->IsHeld()) co_return;
    if (!IsInReach(*player) || IsInvulnerable(*player)) co_return;
    if (player->TakeThreatDamage(BurstDamageMul * _letterStats.RollAttackDamage(_damage), DamageType::Physical,
                                 DamageElement::None, &Node())) {
        Stun(*player);
    }
}

// --- Leaping ---

Vector2 LetterMonsterBehaviour::ConsumeMeleeDashDelta(const EnemyAiIntent& intent) {
    // The wait for a leap passes only while chasing, so standing in a fight doesn't use it up.
    if (intent.State != EnemyAiState::Chase) return {};
    _dashTimer -= Status()->GetAttackSpeedMultiplier() * Clock::FixedDelta;
    const float distance = intent.DistToTarget;
    // A timer that has run out stays so until the distance lies between 1.35 and 18, and the leap
    // then comes at once.
    if (_special != LetterMonsterSpecial::Dash || _dashTimer > 0.0f || distance <= DashNearest ||
        distance >= DashFarthest) {
        return {};
    }
    // Set before the leap is worked out, so one cut to nothing by the map still costs the full
    // wait instead of being tried again each step.
    _dashTimer = LetterTraitTuning::DashCooldown(_order.qualityTier);

    const Vector2 from = Node().Position();
    const Vector2 wanted = (intent.Goal - from).Normalized() * LetterTraitTuning::DashDistance(_order.qualityTier);
    // The map may shorten the leap to ground that can be walked on. It returns a place, so the
    // start is taken off again to get the offset that Commit adds.
    const Vector2 leap = _map ? _map->ResolveWalkablePosition(from, wanted) - from : wanted;
    if (leap.Length() <= 0.01f) return {};
    LetterTraitDashVfx::Play(from, from + leap);
    return leap;
}
