// Control effects that monsters put on the player: the stun, which stops all movement. Resist and a relic's burden
// reduction shorten it.
#pragma once

#include "Battle/Units/CombatTypes.h"
#include "Engine/Scene/Component.h"

class PlayerStats;

class PlayerCombatState : public Component {
public:
    // No other stun takes hold during one, nor for a second after it.
    void ApplyStun(float rawSeconds, DamageElement element);
    float ResolveControlDuration(float rawSeconds, ControlEffectKind kind, DamageElement element) const;

    bool IsStunned() const { return Clock::Now() < _stunnedUntil; }
    bool IsMovementBlocked() const { return IsStunned(); }

private:
    double _stunnedUntil = -1000.0;  // game clock
    Neighbour<PlayerStats> _stats{*this};
};
