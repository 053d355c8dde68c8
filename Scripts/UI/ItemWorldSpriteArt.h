// The pictures of dropped items, gold, diamonds, relics and chests, and how large they lie in the cave. A picture that isn't
// there gives none: callers draw a plain shape in the item's colour then.
#pragma once

#include "Core/ItemType.h"
#include "Engine/Resources/Assets.h"

namespace ItemWorldSpriteArt {

SpritePtr GetItemDropSprite(ItemType type);  // gold bags have none
float GetItemDropWorldScale(ItemType type);

// More gold is a larger heap, and grows a little within each picture.
SpritePtr GetGoldDropSprite(int amount);
float GetGoldDropWorldScale(int amount);

SpritePtr GetDiamondDropSprite(int amount);
float GetDiamondDropWorldScale(int amount);

SpritePtr GetChestSprite(ChestTier tier);
float GetChestWorldScale(ChestTier tier);

}  // namespace ItemWorldSpriteArt

// Relics on the ground, by quality tier 1 to 8; others count as the nearest of them. Also their icons in lists.
namespace RelicWorldSpriteArt {

SpritePtr GetDropSprite(int tier1to8);
float GetDropWorldScale(int tier1to8);

}  // namespace RelicWorldSpriteArt
