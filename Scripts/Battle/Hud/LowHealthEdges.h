// The edges of the screen pulse red while the player has little life left: that is noticed without a look at the bars.
#pragma once

#include "Battle/Hud/HudPanel.h"

class LowHealthEdges : public HudPanel {
public:
    void Build() override;
    void OnLateFrame() override;

private:
    Ref<Image> _edges;
    float _danger = 0.0f;  // 0..1, follows the player's state smoothly
    float _beat = 0.0f;    // seconds since the last pulse
};
