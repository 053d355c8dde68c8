/*
 * Sets a node's scale to the wanted size divided by the picture's own, the same on both axes;
 * without a picture the node is left alone.
 */
#include "Battle/Feedback/SpriteFit.h"

#include <algorithm>
#include <cmath>

#include "Engine/Graphics/Sprite.h"
#include "Engine/Scene/SceneNode.h"

namespace {

void Fit(SceneNode& node, float pictureSize, float size, SpriteFit::Within within) {
    // Guards the division; the old scale stays.
    if (pictureSize < 0.0001f) return;
    float scale = size / pictureSize;
    if (within == SpriteFit::Within::World && node.Parent()) {
        // A picture 2 wide and wanted 3 wide gets 1.5, or 0.75 under a parent scaled by 2. The
        // absolute value keeps a mirrored parent from turning the scale negative.
        scale /= std::max(std::abs(node.Parent()->WorldScale().x), 0.0001f);
    }
    node.SetLocalScale(scale);
}

}  // namespace

void SpriteFit::ToWidth(SceneNode& node, const SpritePtr& sprite, float width, Within within) {
    if (sprite) Fit(node, sprite->Size().x, width, within);
}

void SpriteFit::ToLargerSide(SceneNode& node, const SpritePtr& sprite, float size, Within within) {
    if (sprite) Fit(node, std::max(sprite->Size().x, sprite->Size().y), size, within);
}
