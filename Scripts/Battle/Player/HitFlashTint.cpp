/*
 * Computes hit colours from the elapsed time alone and keeps no state of its own.
 */
#include "Battle/Player/HitFlashTint.h"

#include <algorithm>

#include "Battle/Player/PlayerBattleVisual.h"

Color HitFlashTint::BlinkFromStart(Color rest, Color flash, float elapsed, float interval) {
    if (interval <= 0.0f) return flash;
    // At an interval of 0.12, 0.30 seconds make step 2, which is even: the flash colour.
    return Math::FloorToInt(std::max(0.0f, elapsed) / interval) % 2 == 0 ? flash : rest;
}

Color HitFlashTint::ResolveBodyRest(const PlayerBattleVisual* visual) {
    return visual ? visual->RestSpriteColor() : Color::White;
}
