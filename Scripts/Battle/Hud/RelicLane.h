// The lane at the left edge that lists the relics worn: how much capacity they take, and a chip for each, which opens its
// details. Its words would give answers away: it is hidden while a spelling challenge is open.
#pragma once

#include "Battle/Hud/HudPanel.h"

class RelicCapacityReorderHost;

class RelicLane : public HudPanel {
public:
    void Build() override;
    void BindPlayer(SceneNode& player) override;
    void OnFrame() override;

private:
    void Refresh();
    RelicCapacityReorderHost& Chips() const;
    int FittingChips() const;

    Ref<UiRect> _lane;
};
