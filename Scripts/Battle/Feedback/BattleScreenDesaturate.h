// The light grey veil over a lost battle: above the map and the HUD, below panels and the settlement. It fades on real
// time and takes no taps. RunEnding shows and removes it.
#pragma once

#include "Engine/Scene/Component.h"

class UiGroup;

class BattleScreenDesaturate : public Component {
public:
    // A veil that is there already fades on from its present alpha.
    static BattleScreenDesaturate& Show(float targetAlpha, float fadeInSeconds);
    void FadeOutAndDestroy(float seconds);

private:
    static BattleScreenDesaturate& Build();
    void FadeTo(float alpha, float seconds);
    Routine CoFade(float to, float seconds);

    Ref<UiGroup> _group;
    RoutineHandle _fade;
};
