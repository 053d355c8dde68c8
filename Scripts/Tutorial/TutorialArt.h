// The pictures of the coach mark, painted once each.
#pragma once

#include "Engine/Resources/Assets.h"

namespace TutorialArt {

SpritePtr Hand();   // the tip of its forefinger is in the middle of the upper edge
SpritePtr Arrow();  // points down

// Both are nine-sliced and as large as the hole.
SpritePtr HoleEdge();   // white where the screen becomes dark: rounds the hole's corners and softens its edge
SpritePtr HoleFrame();  // a shining line with a glow inwards

}  // namespace TutorialArt
