// Control effects on the player: stunned, frozen, slowed. Nothing causes one yet.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerCombatState : public Component {
public:
    bool IsMovementBlocked() const { return false; }
};
