// Brings a dead player back when a revival potion is in the backpack: the death's animation plays to its end, light
// rises, and half of the hit points are back, with some seconds of invulnerability. Only these run on game time.
#pragma once

#include "Battle/Player/PlayerHealth.h"

class PlayerDurationBuffIndicators;
class PlayerInventory;

class PlayerRevival : public Component, public IPlayerReviver {
public:
    bool TryBeginRevivalSequence() override;

private:
    Routine CoRevive();
    Routine CoShowInvulnerable(float seconds);
    void Restore();

    RoutineHandle _sequence;  // runs until the hit points are back; a death after that needs another potion
    RoutineHandle _marker;
    Neighbour<PlayerInventory> _inventory{*this};
    Neighbour<PlayerDurationBuffIndicators> _indicators{*this};
};
