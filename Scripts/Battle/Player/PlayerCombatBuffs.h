// What makes the player faster or stronger for a while. Nothing grants any of it yet.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerCombatBuffs : public Component {
public:
    float BurstSpeedMultiplier() const { return 1.0f; }
    float ResolveAuraMoveAttackMul() const { return 1.0f; }
};
