// The card in the upper left that tells which word to hunt, and how long its boss stays.
#pragma once

#include "Battle/Hud/HudPanel.h"

struct HudTask;

class TaskCard : public HudPanel {
public:
    void Build() override;
    void OnFrame() override;

    void Show(const HudTask& task);
    void ShowTime(float seconds);
    void ShowFreeExploration();  // after the last task

private:
    Ref<Image> _card;
    Ref<UiText> _title, _definition, _time;
};
