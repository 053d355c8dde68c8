// Shows where loot goes: it flies into the backpack's button, which swells while a line below tells what came. What waits
// for that line adds up with more of its kind, so that nothing is told long after it came.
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
        LootVacuumKind kind;
        std::string item;
        int amount;  // money, or how many items
        std::string Text() const;
        Color TextColor() const;
    };
    Routine CoFly(LootFlight flight);
    void Arrive(LootVacuumKind kind, int amount, const std::string& itemLabel);
    void ShowHints();

    float _pulse = 1.0f;  // of the button: how far it is; 1 = over
    std::deque<Hint> _waiting;
    Ref<UiText> _hint;  // one at a time
    float _hintAge = 0.0f;
};
