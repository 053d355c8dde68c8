// How loot and chests are seen in the cave: by their picture, or by a plain square where there is none.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class SceneNode;
class SpriteView;

namespace WorldDropSpriteHelper {

struct Look {
    SpritePtr sprite;
    float worldScale = 1.0f;    // of the whole node
    Color colorWithoutSprite;   // of the square
    float halfSizeWithout = 0;  // and its size
};
SpriteView* Apply(SceneNode& drop, const Look& look);  // none when the square stands in

}  // namespace WorldDropSpriteHelper
