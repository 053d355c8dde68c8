// The player's life, mana and experience, at the lower edge. The mana bar flashes and shakes when there is too little
// for a skill or a shot.
#pragma once

#include "Battle/Hud/HudPanel.h"

class PlayerBars : public HudPanel {
public:
    void Build() override;
    void OnLateFrame() override;

    UiRect& Cluster() const { return *_cluster; }  // the quick slots lie beside the bars

private:
    struct Bar {
        Ref<Image> track, fill;
        Ref<UiText> value;
        float shown = -1.0f;  // share, 0..1
    };
    Bar AddBar(const char* name, float left, Color color);
    void AddExpRow(UiRect& hud);
    static void Show(Bar& bar, float value, float largest, float share);
    void ShowExp();
    void FlashMana();

    Ref<UiRect> _cluster;
    Bar _hp, _mp;
    Ref<Image> _manaPulse;        // over the mana bar, under its number
    float _manaFlashLeft = 0.0f;  // seconds of real time
    Ref<UiRect> _expFill;
    Ref<UiText> _expLabel;
    float _shownExp = -1.0f;
};
