// A soft disc of light at something in the cave, so that it is seen from afar.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class SceneNode;
class SpriteView;

namespace FeatureLight {

struct Look {
    float diameter = 3.0f;  // in the world, whatever the host's scale is
    Color tint;             // twice this is added, weighted by its alpha
    Vector3 place{};
    int sortingOrder = -8;  // on the floor
};
SpriteView& Add(SceneNode& host, const char* name, const Look& look);

MaterialPtr MaterialOf(Color tint);

}  // namespace FeatureLight
