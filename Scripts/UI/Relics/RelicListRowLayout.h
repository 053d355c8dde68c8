// The rows in which lists show a relic: what the dictionary says above, its stats with the weapon's badge below them,
// buttons at the right. One for each list, so that all look alike.
#pragma once

#include "Engine/UI/Ui.h"

struct RelicListRowLayout {
    float height;  // canvas units
    Ui::Place info, stats, buttons;
    float infoFont, statFont, buttonFont;

    // For the texts of a row. What long words have to tell is shown in smaller letters, so that nothing is missing.
    static Ui::LabelLook TextLook(float size, Color color);

    // Canvas units. Fingers miss smaller buttons, and hit the wrong one of two that are closer to each other.
    static constexpr float MinTouchTarget = 48.0f, MinAdjacentHitGap = 8.0f;

    static const RelicListRowLayout Backpack, Shop, Cabinet;
    static const RelicListRowLayout Preview;  // on the load screen, whose rows grow with the space
};
