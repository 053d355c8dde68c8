// The buttons that open the backpack and the character, and the one that leaves: the same as the keys I, C and Escape.
#pragma once

#include "Battle/Hud/HudPanel.h"

class HudButtons : public HudPanel {
public:
    void Build() override;

    Button& Backpack() const { return *_backpack; }    // loot flies into it
    Button& Character() const { return *_character; }  // blinks while points are unspent

private:
    Ref<Button> _backpack, _character;
};
