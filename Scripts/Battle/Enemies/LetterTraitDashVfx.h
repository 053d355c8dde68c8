// What is seen of a unit that jumps a few steps at once: a streak from where it was to where it is. A boss's is wider,
// with a ring at either end. Runs on real time and is gone by itself.
#pragma once

#include "Engine/Base/Math.h"

namespace LetterTraitDashVfx {

void Play(Vector2 from, Vector2 to);
void PlayBoss(Vector2 from, Vector2 to);

}  // namespace LetterTraitDashVfx
