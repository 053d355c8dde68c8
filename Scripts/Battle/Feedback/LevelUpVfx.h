// The burst of golden light that opens a level-up ceremony, followed by smaller ones within half a second; then the
// light gathers around the hero until the cards open. Runs on real time: the ceremony stops the clock.
#pragma once

#include "Engine/Base/Math.h"

namespace LevelUpVfx {

inline constexpr float CeremonyDuration = 1.92f;  // real seconds from Play until the upgrade panel may open

void Play(Vector2 position);

}  // namespace LevelUpVfx
