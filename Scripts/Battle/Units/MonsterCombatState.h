// What skills, relics, auras and letter traits have done to an enemy: frozen, slowed, charmed, made vulnerable. Writers
// set or extend statuses, and the unit's own behaviour only reads the combined results. A status is an end time on the
// game clock: nothing ticks, and a pause pauses it.
#pragma once

#include "Battle/Units/BattleUnit.h"

class MonsterCombatState : public Component {
public:
    static constexpr float CharmTargetSearchRange = 52.0f;

    // --- Control effects: the later end counts. Bosses shake off freezes, stuns and frost sooner. ---
    void SetFrozen(float seconds);
    void SetStunned(float seconds);
    void SetCharmed(float seconds);
    void ApplyLocalHitStop(float seconds);
    void ApplyFrostSlow(float slowPercent, float refreshSec);
    void ClearFrostSlow();
    float ScaleCcDuration(float seconds) const;

    // --- The last writer counts ---
    void ApplyDamageVulnerability(float addedPercent, float durationSec);
    void ClearDamageVulnerability();
    void ApplyAdverbSlow(float moveAndAttackMul, float refreshSec);

    // --- Auras of letters: the strongest counts while anybody renews it ---
    void ApplyLetterSpeedBonus(float increased, float refreshSec);
    void ApplyPlayerSideAuraSlow(float rawPenalty, float refreshSec);
    void ApplyLetterEmpowerBonus(float bonus, float refreshSec);

    // --- What the unit reads ---
    bool IsFrozen() const { return Lasts(_frozenUntil); }
    bool IsStunned() const { return Lasts(_stunnedUntil); }
    bool IsLocalHitStopped() const { return Lasts(_localHitStopUntil); }
    bool IsCharmed() const { return Lasts(_charmedUntil); }
    bool IsSlowedMove() const { return Lasts(_slowMoveUntil); }
    bool IsSlowedAttack() const { return Lasts(_slowAttackUntil); }
    bool IsHeld() const { return IsFrozen() || IsStunned(); }  // a push that comes meanwhile is lost
    bool IsLocomotionFrozen() const { return IsHeld() || IsLocalHitStopped(); }
    float IncomingDamageMultiplier() const { return _vulnerability.Or(1.0f); }
    float GetMoveSpeedMultiplier() const;
    float GetAttackSpeedMultiplier() const;
    float LetterEmpowerDamageMul() const { return 1.0f + _letterEmpower.Or(0.0f); }

    // Whom a charmed monster attacks: the nearest enemy of the player that isn't charmed itself.
    static BattleUnit* FindCharmAttackTarget(const BattleUnit& self);
    static bool IsHostileToCharmAllies(const BattleUnit* unit);

private:
    // A value that holds until a time.
    struct Timed {
        float value = 0.0f;
        double until = 0.0;
        float Or(float otherwise) const { return Lasts(until) ? value : otherwise; }
        void Replace(float newValue, float seconds) { *this = {newValue, Clock::Now() + seconds}; }
        // While it lasts, a weaker value keeps the stronger one alive.
        void Renew(float newValue, float seconds);
    };
    static bool Lasts(double until) { return Clock::Now() < until; }
    static void Extend(double& until, float seconds);
    float SlowReduction() const;

    double _frozenUntil = 0.0, _stunnedUntil = 0.0, _localHitStopUntil = 0.0, _charmedUntil = 0.0;
    double _slowMoveUntil = 0.0, _slowAttackUntil = 0.0;
    float _frostSlowMul = 1.0f;
    Timed _vulnerability, _adverbSlow;
    Timed _letterSpeed, _playerSideSlow, _letterEmpower;
    Neighbour<BattleUnit> _unit{*this};
};
