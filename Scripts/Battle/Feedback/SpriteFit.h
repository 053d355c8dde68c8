// Scales a node so that its picture has a wanted size in the world.
#pragma once

#include "Engine/Resources/Assets.h"

class SceneNode;

namespace SpriteFit {

enum class Within {
    Parent,  // the size counts in the parent's space: what hangs on a large unit is large
    World,   // the parent's scale is taken out
};
void ToWidth(SceneNode& node, const SpritePtr& sprite, float width, Within within = Within::Parent);
void ToLargerSide(SceneNode& node, const SpritePtr& sprite, float size, Within within = Within::Parent);

}  // namespace SpriteFit
