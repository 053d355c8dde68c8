// Puts the movement stick under the left thumb.
#pragma once

#include "Battle/Hud/HudPanel.h"

class MoveStick : public HudPanel {
public:
    void Build() override;
};
