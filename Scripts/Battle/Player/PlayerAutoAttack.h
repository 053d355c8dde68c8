// Fires the equipped relics at the nearest enemy. There are neither relics nor enemies yet, so it never fires.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerAutoAttack : public Component {
public:
    double LastFireGameTime() const { return -999.0; }
    Vector2 LastFireAimDirection() const { return {1.0f, 0.0f}; }  // of the latest volley
    float GetAttackIntervalSeconds() const { return 1.0f; }
};
