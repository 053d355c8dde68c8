// The pictures of the coach mark, painted once each.
#pragma once

#include "Engine/Resources/Assets.h"

namespace TutorialArt {

SpritePtr Hand();   // its forefinger points up, from the upper edge's middle
SpritePtr Arrow();  // points down

// Both are nine-sliced and as large as the hole.
SpritePtr HoleEdge();   // white where it is dark: rounds the hole's corners and softens its edge
SpritePtr HoleFrame();  // a shining line with a glow inwards

}  // namespace TutorialArt
