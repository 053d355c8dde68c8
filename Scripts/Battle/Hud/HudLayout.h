// Where the battle's widgets lie: tablets, ordinary screens and long phones hold them in different places, so that thumbs
// reach what they need and the fight stays in view. Fractions of the screen, which is made once for a battle.
#pragma once

#include "Engine/UI/Ui.h"

struct HudLayout {
    float taskCardLeft, taskCardRight;
    float bottomClusterY;
    float quitButtonLeft, quitButtonRight;
    float padRight, padTop;  // of the stick's touch pad
    Vector2 skillsCentre;

    static const HudLayout& OfScreen();
    static const HudLayout& ForAspect(float widthByHeight);

    static float RelicLaneWidth(const UiRect& canvas);  // canvas units
};
