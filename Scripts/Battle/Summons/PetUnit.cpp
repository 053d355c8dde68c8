/*
 * Runs the pet that chases one enemy and bites around its jaws. The base frame asks FindTarget and
 * Decide for target and phase, then calls Attack when the timer runs out; the physics step asks
 * StandsStill and PursueGoal whether and where to walk. Decide remembers whether the pet was in
 * biting range, which separates approach from bite. Attack, hit points and damage taken all draw
 * on the player's stats.
 */
#include "Battle/Summons/PetUnit.h"

#include <algorithm>

#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatMitigation.h"
#include "Core/SkillRules.h"

namespace {

constexpr SummonBody::Look Look{.skill = SkillId::SummonPet,
                                .directions = 4,
                                .width = 1.85f,
                                .secondsPerStep = 0.1f,
                                .secondsPerAttackFrame = 0.08f,
                                .muzzle = 0.7215f};
constexpr MonsterHpBar::Look HpBar{
    .width = 0.95f, .height = 0.085f, .offsetY = 1.25f, .fill = Color{1.0f, 0.78f, 0.28f, 0.95f}};
constexpr SkillPhase Bite{
    SkillId::SummonPet, "bite", {.tint = {1.0f, 0.78f, 0.32f, 0.94f}, .order = 82, .mostFrames = 8, .slowdown = 1.15f}};

// Gaps between the two bodies. Once it bites, it goes on up to the larger gap.
constexpr float BiteRange = 2.35f, BiteDisengageRange = 2.85f;
constexpr float BiteReach = 1.05f * BiteRange;
// About 2.0 and 1.06 units. StandOff is below BiteRange, so an approaching pet is already biting
// when it halts.
constexpr float StandOff = 0.85f * BiteRange, ApproachMargin = 0.45f * BiteRange;
constexpr float JawsAhead = 0.777f;
constexpr float SmallestBite = 0.8f;

}  // namespace

PetUnit& PetUnit::Spawn(Vector2 place, PlayerStats& owner, float biteRadius, float lifesteal) {
    for (PetUnit* old : Scene::FindAll<PetUnit>()) old->Node().Destroy();
    auto& pet = MakeNode("SummonPet", place, owner).Add<PetUnit>();
    pet.Begin(owner, {.bodyName = "PetUnit",
                      .look = Look,
                      .hpBar = HpBar,
                      .attackShare = 1.0f,
                      .maxHp = SummonRules::ResolvePetMaxHp(owner.Totals().TotalMaxHp)});
    pet._biteRadius = std::max(SmallestBite, biteRadius);
    pet._lifesteal = Math::Clamp01(lifesteal);
    return pet;
}

void PetUnit::OnFrame() {
    const Phase before = _phase;
    if (IsDead()) Note("P3", "died");
    AllySummonUnit::OnFrame();
    if (_phase != before) Note("B1", "phase");
}

// Its hit points follow the player's and keep their share.
void PetUnit::OnOwnerStatsChanged() {
    AllySummonUnit::OnOwnerStatsChanged();
    if (!_owner) return;
    const float maxHp = SummonRules::ResolvePetMaxHp(_owner->Totals().TotalMaxHp);
    if (std::abs(maxHp - _maxHp) <= 0.01f) return;
    // With 50 of 100 and a new maximum of 120 this gives 60; _maxHp must still hold the old
    // maximum here.
    _hp *= maxHp / _maxHp;
    _maxHp = maxHp;
}

void PetUnit::TakeDamage(float amount, DamageType damageType, bool isCritical) {
    if (_owner) {
        amount = CombatMitigation::MitigatePlayerIncomingDamage(amount, damageType, DamageElement::None,
                                                                _owner->EffectiveDef(), _owner->Totals().TotalResist);
    }
    AllySummonUnit::TakeDamage(amount, damageType, isCritical);
}

void PetUnit::Heal(float amount) {
    // A dead pet stays dead: hit points above zero would revive it before OnFrame removes it.
    if (amount > 0.0f && !IsDead()) _hp = std::min(_maxHp, _hp + amount);
}

// Keeps its target as long as that may be attacked.
BattleUnit* PetUnit::FindTarget() {
    // Another enemy coming nearer to the player doesn't draw the pet away. After straying, _target
    // is null and the choice starts anew.
    if (_target && SummonSight::IsTarget(*_target, Owner())) return _target.Get();
    return AllySummonUnit::FindTarget();
}

AllySummonUnit::Phase PetUnit::Decide(const BattleUnit&, float distance) {
    const bool wasInBiteRange = _isInBiteRange;
    // At a gap of 2.6 a biting pet bites on, while an approaching one keeps running until 2.35.
    _isInBiteRange = distance <= (wasInBiteRange ? BiteDisengageRange : BiteRange);
    if (_isInBiteRange && !wasInBiteRange) _untilAttack = 0.0f;  // the first bite comes at once
    return _isInBiteRange ? Phase::Engage : Phase::Pursue;
}

void PetUnit::Attack(BattleUnit& target, Vector2 direction) {
    _body->PlayAttack(direction);
    SkillAudio::PlaySummonFire(true);
    const Vector2 jaws = Place() + direction * JawsAhead;
    Bite.Play(jaws, {.degrees = Math::AngleOf(direction)});

    std::vector<BattleUnit*> bitten = BattleTargets::InCircle(jaws, _biteRadius, Spare::Charmed | Spare::Summons);
    // The circle lies ahead of the pet and can miss the enemy it faces; that one is still bitten
    // when the gap is at most about 2.47.
    if (bitten.empty() && GapTo(target) <= BiteReach) bitten.push_back(&target);
    int count = 0;
    for (BattleUnit* unit : bitten) {
        if (unit->IsDead()) continue;
        Strike(*unit, direction);
        ++count;
    }
    Note("B2", count > 0 ? "bite" : "bite_missed");
    if (count == 0) return;
    SkillAudio::PlaySummonHit(true);
    // Counts attack, not the damage that got through: attack 40, lifesteal 0.2 and three bitten
    // enemies heal 24.
    Heal(_lifesteal * CurrentAtk() * static_cast<float>(count));
}

bool PetUnit::StandsStill() const {
    // Decide measures between bodies, this between centres, so a biting pet may still walk closer,
    // as beside a large enemy.
    return _phase == Phase::Engage && _target && Distance(Place(), _target->Node().Position()) <= BiteReach;
}

Vector2 PetUnit::PursueGoal(const BattleUnit& target) const {
    if (GapTo(target) <= StandOff) return Place();
    const auto* body = target.Node().GetInChildren<Collider>();
    const Vector2 nearest = body ? body->ClosestPoint(Place()) : Vector2(target.Node().Position());
    const Vector2 way = (nearest - Place()).NormalizedOr({1.0f, 0.0f}, 0.01f);
    // Aims deeper than the halt at StandOff, so the pet doesn't stop short of it: with the enemy's
    // edge 5 units off, the goal lies about 3.94 ahead, before snapping to walkable ground.
    return WalkSlide::SnapToWalkable(BattleMapCache::Current(), nearest - way * ApproachMargin,
                                     target.Node().Position());
}

float PetUnit::PursueSpeedMul() const { return Sight().threats >= 3 ? 1.32f : 1.15f; }
