#include "UI/ItemUiIcon.h"

#include "Engine/UI/Image.h"
#include "UI/HudArt.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/UiPalette.h"

Color ItemMeta::GetColor(ItemType type) {
    using enum ItemType;
    switch (type) {
        case SmallHpPotion: return UiPalette::Danger;
        case LargeHpPotion: return UiPalette::DangerPressed;
        case SmallManaPotion:
        case SpeedPotion:
        case DefensivePotion: return UiPalette::ElementIce;
        case LargeManaPotion: return {0.35f, 0.55f, 0.95f};
        case AttackPotion:
        case AttackSpeedPotion: return UiPalette::ElementFire;
        case HintScroll: return UiPalette::Warning;
        case RevivalPotion: return UiPalette::Arcane;
        case GoldBag: return UiPalette::Relic;
        case ExpScroll: return UiPalette::Success;
        default: return UiPalette::White;
    }
}

void ItemUiIcon::Apply(Image* image, std::optional<ItemType> type) {
    if (!image) return;
    const SpritePtr picture = type ? ItemWorldSpriteArt::GetItemDropSprite(*type) : nullptr;
    image->SetType(Image::Type::Simple);
    image->SetKeepAspect(picture != nullptr);
    if (picture || !type) {
        image->SetSprite(picture);
        image->SetColor(picture ? UiPalette::White : UiPalette::Transparent);
    } else {
        image->SetSprite(HudArt::GetSolid());
        image->SetColor(ItemMeta::GetColor(*type));
    }
}
