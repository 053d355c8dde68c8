// The colours of whoever is being hit, and how they blink.
#pragma once

#include "Engine/Base/Math.h"

class PlayerBattleVisual;

namespace HitFlashTint {

inline constexpr Color PlayerRed{1.0f, 0.28f, 0.28f};
inline constexpr Color EnemyWhite{1.0f, 1.0f, 1.0f};
inline constexpr float PlayerBlinkInterval = 0.12f;  // seconds

// The flash colour first, then the resting one, and so on.
Color BlinkFromStart(Color rest, Color flash, float elapsed, float interval);

// The colour to which the hero returns after an effect; white without a hero.
Color ResolveBodyRest(const PlayerBattleVisual* visual);

}  // namespace HitFlashTint
