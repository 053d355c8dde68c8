// The player's hit points. Nothing can hurt the player yet.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerHealth : public Component {
public:
    bool IsDead() const { return false; }
};
