// Loot flies into the backpack's button, which swells, and a line below it tells what was picked up.
#pragma once

#include <deque>
#include <string>

#include "Battle/Hud/HudPanel.h"
#include "Battle/Units/BattleNotices.h"

class LootArrivals : public HudPanel {
public:
    void Build() override;
    void BindPlayer(SceneNode& player) override;
    void OnLateFrame() override;

private:
    struct Hint {
        std::string text;
        Color color;
    };
    static Hint HintFor(LootVacuumKind kind, int amount, const std::string& itemLabel);
    Routine CoFly(LootFlight flight);
    void Arrive(LootVacuumKind kind, int amount, const std::string& itemLabel);
    void ShowHints();

    float _pulse = 1.0f;  // how far the button's swelling is, 0..1; 1 = over
    std::deque<Hint> _waiting;
    Ref<UiText> _hint;  // one at a time
    float _hintAge = 0.0f;
};
