// Makes a picture light up: a child that draws the same sprite once more, added in white, at a given strength.
#pragma once

#include <optional>

#include "Engine/Graphics/SpriteView.h"

class AdditiveSpriteFlash {
public:
    static constexpr const char* OverlayName = "AdditiveFlashOverlay";

    // The source's overlay, made when it is missing and hidden from the start; none for no source.
    static SpriteView* EnsureOverlay(SpriteView* source);
    // Shows the overlay at a strength of 0 to 1 over the source's present picture; next to nothing hides it. It lies one
    // order above the source unless another one is given.
    static void Apply(SpriteView* overlay, const SpriteView* source, float alpha, std::optional<int> sortingOrder = {});
};
