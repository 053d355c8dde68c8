// What a hint scroll does: tells the word that is hunted, and leads the way to its boss for a while.
#pragma once

#include "Battle/Hud/HudPanel.h"

class HintScrollGuide : public HudPanel {
public:
    void Build() override;
    void OnFrame() override;

private:
    void Show();
    float Hide();  // returns the seconds that were left of its trail

    Ref<SceneNode> _word;            // over the player, for as long as the trail
    Ref<SceneNode> _wordInBackpack;  // where most scrolls are used; other notices leave it alone
};
