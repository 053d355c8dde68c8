// The light grey veil over a lost battle: above the map and the HUD, below panels and the settlement. Fades on real time
// and is never in the way of a touch. The defeat shows it and takes it away.
#pragma once

#include "Engine/Scene/Component.h"

class UiGroup;

class BattleScreenDesaturate : public Component {
public:
    // One that is there already goes on from the strength that it has.
    static BattleScreenDesaturate& Show(float targetAlpha, float fadeInSeconds);
    void FadeOutAndDestroy(float seconds);

private:
    static BattleScreenDesaturate& Build();
    void FadeTo(float alpha, float seconds);
    Routine CoFade(float to, float seconds);

    Ref<UiGroup> _group;
    RoutineHandle _fade;
};
