/*
 * Stores each effect as an end time on the game clock that the getters compare with the present,
 * so most effects run out by themselves. The phase dash also switches the collider off, and
 * OnFrame has to switch it on again.
 */
#include "Battle/Player/PlayerCombatBuffs.h"

#include <algorithm>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/LetterAuraStatusPips.h"
#include "Engine/Physics/Collider.h"

void PlayerCombatBuffs::SetBurstMoveSpeed(float mul, float durationSec) {
    _burstMul = mul;
    _burstUntil = Clock::Now() + durationSec;
}

void PlayerCombatBuffs::EnablePhaseDash(float ghostSec, float invulnSec) {
    // Set before the collider is checked, so the protection holds without one too.
    _invulnerableUntil = Clock::Now() + std::max(ghostSec, invulnSec);
    if (!_collider) return;
    _ghostUntil = Clock::Now() + ghostSec;
    _isGhost = true;
    _collider->SetEnabled(false);
}

void PlayerCombatBuffs::ExtendInvulnerable(float durationSec) {
    if (durationSec > 0.0f) _invulnerableUntil = std::max(_invulnerableUntil, Clock::Now() + durationSec);
}

// Auras renew their slow all the time: a weaker one takes over only when the stronger one is no longer renewed.
void PlayerCombatBuffs::ApplyLetterAuraSlowPenalty(float rawPenalty, float refreshSec) {
    const float burden = _stats ? _stats->TotalDebuffBurdenReduction() : 0.0f;
    const float slow = Math::Clamp01(CombatMitigation::MitigateDebuffIntensity(std::max(rawPenalty, 0.0f), burden));
    // An expired slow reads as 0, so any new one is then accepted. While 0.3 runs, 0.2 is ignored,
    // but another 0.3 renews the time.
    if (slow >= LetterAuraSlowReduced()) {
        _auraSlow = slow;
        _auraSlowUntil = Clock::Now() + refreshSec;
    }
    if (slow > 0.001f) LetterAuraStatusPips::EnsureSlow(&Node());
}

float PlayerCombatBuffs::LetterAuraSlowMul() const {
    return CombatSpeedModMath::CombineIncreasedReduced(0.0f, LetterAuraSlowReduced());
}

void PlayerCombatBuffs::OnFrame() {
    if (!_isGhost || Clock::Now() < _ghostUntil) return;
    _isGhost = false;
    if (_collider) _collider->SetEnabled(true);
}
