// What makes the player faster, invulnerable or slower for a while: the cyclone's burst, the phase dash, the revival, and
// the slowing auras of letter monsters. End times are on the game clock.
#pragma once

#include "Engine/Scene/Component.h"

class Collider;
class PlayerStats;

class PlayerCombatBuffs : public Component {
public:
    void SetBurstMoveSpeed(float mul, float durationSec);   // replaces a running one
    void EnablePhaseDash(float ghostSec, float invulnSec);  // passes through monsters; cuts a longer protection
    void ExtendInvulnerable(float durationSec);             // never shortens it
    void ApplyLetterAuraSlowPenalty(float rawPenalty, float refreshSec);

    bool IsInvulnerable() const { return Clock::Now() < _invulnerableUntil; }
    bool IsBurstMoveSpeedActive() const { return _burstMul > 1.001f && Clock::Now() < _burstUntil; }
    float BurstMoveSpeedMul() const { return IsBurstMoveSpeedActive() ? _burstMul : 1.0f; }
    float LetterAuraSlowReduced() const { return Clock::Now() < _auraSlowUntil ? _auraSlow : 0.0f; }
    float LetterAuraSlowMul() const;  // on movement and attack rate

    void OnFrame() override;

private:
    float _burstMul = 1.0f;
    double _burstUntil = 0.0, _invulnerableUntil = 0.0;
    double _ghostUntil = 0.0;
    bool _isGhost = false;   // the collider is switched off
    float _auraSlow = 0.0f;  // 0..1
    double _auraSlowUntil = 0.0;

    Neighbour<Collider> _collider{*this};
    Neighbour<PlayerStats> _stats{*this};
};
