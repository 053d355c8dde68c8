// What the rest of the player knows of the automatic attack: when and where it fired last. The attack itself lives with
// the weapons.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerAttackRecord : public Component {
public:
    double LastFireGameTime = -999.0;
    Vector2 LastFireAimDirection{1.0f, 0.0f};
    float IntervalSeconds = 1.0f;  // between two volleys
    bool SwingsBlade = false;      // the body swings a blade instead of firing
};
