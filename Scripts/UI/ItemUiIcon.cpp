/*
 * Decides what an image shows for an item: its picture untinted, a solid area in its colour if it
 * has no picture, or nothing if there is no type.
 */
#include "UI/ItemUiIcon.h"

#include "Core/ItemMeta.h"
#include "Engine/UI/Image.h"
#include "UI/HudArt.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/UiPalette.h"

Color ItemMeta::GetColor(ItemType type) {
    using enum ItemColor;
    switch (Of(type).color) {
        // Leaves the switch for the white below, where a value without a case ends up too.
        case White: break;
        case Red: return UiPalette::Danger;
        case DarkRed: return UiPalette::DangerPressed;
        case Ice: return UiPalette::ElementIce;
        case Blue: return {0.35f, 0.55f, 0.95f};
        case Orange: return UiPalette::ElementFire;
        case Yellow: return UiPalette::Warning;
        case Violet: return UiPalette::Arcane;
        case Gold: return UiPalette::Relic;
        case Green: return UiPalette::Success;
    }
    return UiPalette::White;
}

void ItemUiIcon::Apply(Image* image, std::optional<ItemType> type) {
    if (!image) return;
    const SpritePtr picture = type ? ItemWorldSpriteArt::GetItemDropSprite(*type) : nullptr;
    image->SetType(Image::Type::Simple);
    // Both branches set sprite and colour anew, so an image can be reused: no tint of an earlier
    // swatch remains on the next picture.
    image->SetKeepAspect(picture != nullptr);
    if (picture || !type) {
        image->SetSprite(picture);
        image->SetColor(picture ? UiPalette::White : UiPalette::Transparent);
    } else {
        image->SetSprite(HudArt::GetSolid());
        image->SetColor(ItemMeta::GetColor(*type));
    }
}
