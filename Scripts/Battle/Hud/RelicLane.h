// The lane at the left edge that lists the relics worn. Its words would give answers away: it is hidden while a spelling
// challenge is open.
#pragma once

#include "Battle/Hud/HudPanel.h"

class RelicLane : public HudPanel {
public:
    void Build() override;
    void OnFrame() override;

private:
    Ref<UiRect> _lane;
};
