// An item in a list, a slot or a row: its picture, or a swatch in its colour.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"

class Image;
enum class ItemType;

namespace ItemMeta {

Color GetColor(ItemType type);

}  // namespace ItemMeta

namespace ItemUiIcon {

void Apply(Image* image, std::optional<ItemType> type);  // without a type the image becomes invisible

}  // namespace ItemUiIcon
