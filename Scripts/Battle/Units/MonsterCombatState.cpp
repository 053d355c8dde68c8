/*
 * Keeps what others do to an enemy as end times and values, which the getters weigh against the
 * clock when asked, so nothing has to be switched off. Control effects go through Extend, statuses
 * of the last writer through Replace, and auras through Renew. The speed getters then merge frost,
 * the two other slows and the letters' speed bonus into one multiplier.
 */
#include "Battle/Units/MonsterCombatState.h"

#include <algorithm>

#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/LetterAuraStatusPips.h"

namespace {

constexpr float BossControlShare = 0.55f;  // of a control effect's time
constexpr float SlowestMul = 0.05f;
constexpr float LargestSpeedBonus = 1.5f;

}  // namespace

// With 0.5 still lasting, a 0.3 keeps the 0.5 but gives it a new end. That end is replaced, not
// extended, so a shorter time can bring it forward.
void MonsterCombatState::Timed::Renew(float newValue, float seconds) {
    if (!Lasts(until) || newValue > value) value = newValue;
    until = Clock::Now() + seconds;
}

// A short effect can't cut a longer one: with 3 seconds left, a new one of 1 second changes
// nothing.
void MonsterCombatState::Extend(double& until, float seconds) { until = std::max(until, Clock::Now() + seconds); }

// On a boss 2 seconds become 1.1. A time of zero or less gives 0, which ends at once and leaves a
// running effect as it is.
float MonsterCombatState::ScaleCcDuration(float seconds) const {
    if (seconds <= 0.0f) return 0.0f;
    return _unit && _unit->IsBoss() ? seconds * BossControlShare : seconds;
}

// --- Control effects ---

void MonsterCombatState::SetFrozen(float seconds) { Extend(_frozenUntil, ScaleCcDuration(seconds)); }

void MonsterCombatState::SetStunned(float seconds) { Extend(_stunnedUntil, ScaleCcDuration(seconds)); }

// Charm skips ScaleCcDuration, so it lasts its full time on bosses, too.
void MonsterCombatState::SetCharmed(float seconds) { Extend(_charmedUntil, seconds); }

void MonsterCombatState::ApplyLocalHitStop(float seconds) {
    if (seconds > 0.0f) Extend(_localHitStopUntil, seconds);
}

void MonsterCombatState::ApplyFrostSlow(float slowPercent, float refreshSec) {
    // The percent is a fraction: 0.3 gives a multiplier of 0.7, 1 is held at 0.05, and a negative
    // one slows nothing. The newest multiplier replaces the old one even if it is weaker, while
    // the end times below can only move later.
    _frostSlowMul = std::max(slowPercent >= 0.0f ? 1.0f - std::min(slowPercent, 1.0f) : 1.0f, SlowestMul);
    Extend(_slowMoveUntil, ScaleCcDuration(refreshSec));
    Extend(_slowAttackUntil, ScaleCcDuration(refreshSec));
}

void MonsterCombatState::ClearFrostSlow() {
    _slowMoveUntil = _slowAttackUntil = 0.0;
    _frostSlowMul = 1.0f;
}

// --- The last writer counts ---

void MonsterCombatState::ApplyDamageVulnerability(float addedPercent, float durationSec) {
    // An added 0.25 makes the damage multiplier 1.25.
    _vulnerability.Replace(1.0f + addedPercent, durationSec);
}
void MonsterCombatState::ClearDamageVulnerability() { _vulnerability = {}; }

void MonsterCombatState::ApplyAdverbSlow(float moveAndAttackMul, float refreshSec) {
    _adverbSlow.Replace(Math::Clamp(moveAndAttackMul, SlowestMul, 1.0f), refreshSec);
}

// --- Auras of letters ---

// In a crowd dozens of auras renew the same status in each step. Only the first of them shows its sign.
static bool IsFirstInStep(double until, float refreshSec) { return until < Clock::Now() + refreshSec; }

void MonsterCombatState::ApplyLetterSpeedBonus(float increased, float refreshSec) {
    // Has to be asked before Renew, which moves the end to just the time this test compares with.
    // A second aura with the same refresh time then finds it false within the step.
    const bool isFirst = IsFirstInStep(_letterSpeed.until, refreshSec);
    _letterSpeed.Renew(Math::Clamp(increased, 0.0f, LargestSpeedBonus), refreshSec);
    if (isFirst) LetterAuraStatusPips::EnsureSpeedUp(&Node());
}

void MonsterCombatState::ApplyPlayerSideAuraSlow(float rawPenalty, float refreshSec) {
    const bool isFirst = IsFirstInStep(_playerSideSlow.until, refreshSec);
    _playerSideSlow.Renew(Math::Clamp01(rawPenalty), refreshSec);
    if (isFirst) LetterAuraStatusPips::EnsureSlow(&Node());
}

void MonsterCombatState::ApplyLetterEmpowerBonus(float bonus, float refreshSec) {
    const bool isFirst = IsFirstInStep(_letterEmpower.until, refreshSec);
    _letterEmpower.Renew(Math::Clamp01(bonus), refreshSec);
    if (isFirst) LetterAuraStatusPips::EnsureEmpower(&Node());
}

// --- Combined ---

// Two slows never add up: the stronger one counts.
float MonsterCombatState::SlowReduction() const {
    // The adverb's slow is stored as a multiplier and the aura's as a penalty, so the first is
    // converted before they are compared.
    return std::max(CombatSpeedModMath::MulToReduced(_adverbSlow.Or(1.0f)), _playerSideSlow.Or(0.0f));
}

float MonsterCombatState::GetMoveSpeedMultiplier() const {
    // Frost stays out of that comparison and multiplies the result, so it comes on top of the
    // stronger slow.
    const float frost = IsSlowedMove() ? _frostSlowMul : 1.0f;
    return frost * CombatSpeedModMath::CombineIncreasedReduced(_letterSpeed.Or(0.0f), SlowReduction());
}

float MonsterCombatState::GetAttackSpeedMultiplier() const {
    const float frost = IsSlowedAttack() ? _frostSlowMul : 1.0f;
    // The letters' speed bonus is left out here: it quickens movement, not attacks.
    return frost * CombatSpeedModMath::CombineIncreasedReduced(0.0f, SlowReduction());
}

// --- Charm ---

bool MonsterCombatState::IsHostileToCharmAllies(const BattleUnit* unit) {
    return unit && !unit->IsPlayer() && !unit->IsPlayerSummon() && !unit->IsCharmAlly() && !unit->IsDead();
}

BattleUnit* MonsterCombatState::FindCharmAttackTarget(const BattleUnit& self) {
    BattleUnit* nearest = nullptr;
    float best = CharmTargetSearchRange * CharmTargetSearchRange;
    const Vector2 from = self.Node().Position();
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        const float distance = SqrDistance(unit.Node().Position(), from);
        // The range shrinks to the nearest one found so far. A unit at exactly the limit is not
        // taken, and of two equally near the first visited stays.
        if (distance >= best || &unit == &self || !IsHostileToCharmAllies(&unit)) return;
        best = distance;
        nearest = &unit;
    });
    return nearest;
}
