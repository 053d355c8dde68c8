// What a hint scroll does: shows and speaks the English word of the task, and marks the way to its boss for a while.
#pragma once

#include "Battle/Hud/HudPanel.h"

class HintScrollGuide : public HudPanel {
public:
    void Build() override;
    void OnFrame() override;

private:
    void Show();
    float Hide();  // returns the seconds that were left of its trail

    Ref<SceneNode> _word;            // over the player; a pause stops its time, but not the trail's
    Ref<SceneNode> _wordInBackpack;  // the same at the upper edge, while the backpack covers the player
};
