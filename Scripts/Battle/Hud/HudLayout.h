// Where the battle's widgets lie: tablets, ordinary screens and long phones hold them in different places, so that thumbs
// reach what they need and the fight stays in view. Fractions of the screen.
#pragma once

#include <functional>

#include "Engine/UI/Ui.h"

// The cluster at the lower edge, from left to right: the bars of life and mana, then the quick slots, with equal gaps.
// Fractions of its width, but for the first line.
struct BottomCluster {
    static constexpr float Width = 632.0f, Height = 175.0f;  // canvas units
    static constexpr float BarWidth = 0.0949f, SlotWidth = 0.1725f;
    static constexpr int SlotCount = 4;
    static constexpr float Border = 2.0f / Width;
    static constexpr float Gap = (1.0f - 2.0f * Border - 2.0f * BarWidth - SlotCount * SlotWidth) / 7.0f;
    static constexpr float HpLeft = Border + Gap, MpLeft = HpLeft + BarWidth + Gap;
    static constexpr float BarsCentre = (HpLeft + MpLeft + BarWidth) / 2.0f;  // lies in the middle of the screen
    static constexpr float SlotLeft(int slot) {
        return MpLeft + BarWidth + Gap + static_cast<float>(slot) * (SlotWidth + Gap);
    }
};

struct HudLayout {
    float taskCardLeft, taskCardRight;
    float bottomClusterY;
    float quitButtonLeft, quitButtonRight;
    float padRight, padTop;  // of the stick's touch pad
    Vector2 skillsCentre;

    static const HudLayout& OfScreen();
    static const HudLayout& ForAspect(float widthByHeight);

    // Places the element anew whenever the game's window changes its size: that can happen in the middle of a fight.
    static void Follow(UiRect& element, std::function<Ui::Place()> place);

    static float RelicLaneWidth(const UiRect& canvas);  // canvas units
};
