/*
 * Gives a drop its look: with a sprite it adds a view and scales the whole node, children
 * included; without one it draws a coloured square, leaves the scale alone and returns null.
 */
#include "Battle/Loot/WorldDropSpriteHelper.h"

#include "Engine/Graphics/Pictures.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr int SortingOrder = 12;

}  // namespace

SpriteView* WorldDropSpriteHelper::Apply(SceneNode& drop, const Look& look) {
    if (!look.sprite) {
        Pictures::FlatQuad(drop, look.halfSizeWithout, look.halfSizeWithout, look.colorWithoutSprite)
            .SetSortingOrder(SortingOrder);
        return nullptr;
    }
    auto& view = drop.Add<SpriteView>();
    view.SetSprite(look.sprite);
    view.SetSortingOrder(SortingOrder);
    drop.SetLocalScale(look.worldScale);
    return &view;
}
