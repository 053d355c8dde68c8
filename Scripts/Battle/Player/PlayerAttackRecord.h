// What the rest of the player knows of the automatic attack: when and where it fired last, and what potions add to it.
// The attack itself lives with the weapons.
#pragma once

#include <algorithm>

#include "Engine/Scene/Component.h"

class PlayerAttackRecord : public Component {
public:
    static constexpr float SlowestTempSpeedMul = 0.2f;

    double LastFireGameTime = -999.0;
    Vector2 LastFireAimDirection{1.0f, 0.0f};
    float IntervalSeconds = 1.0f;  // between two volleys
    bool SwingsBlade = false;      // the body swings a blade instead of firing

    // Whoever adds to these takes the same away when the effect ends.
    float TempAtkBonus = 0.0f;
    float RawTempAttackSpeedMul = 1.0f;
    float TempAttackSpeedMul() const { return std::max(RawTempAttackSpeedMul, SlowestTempSpeedMul); }
};
