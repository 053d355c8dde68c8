// The consumables that are bought for diamonds and wait in the warehouse between runs.
#pragma once

#include <array>
#include <string>

#include "Core/ItemType.h"
#include "Engine/Base/EnumNames.h"

namespace MetaShopCatalog {

inline constexpr std::array ShopTypes = {
    ItemType::SmallHpPotion, ItemType::LargeHpPotion, ItemType::SmallManaPotion,   ItemType::LargeManaPotion,
    ItemType::AttackPotion,  ItemType::SpeedPotion,   ItemType::AttackSpeedPotion, ItemType::DefensivePotion,
    ItemType::HintScroll,    ItemType::RevivalPotion, ItemType::ExpScroll,
};

inline std::string ToInventoryId(ItemType type) { return std::string(EnumNames::Of(type)); }  // its warehouse key

constexpr int GetDiamondPrice(ItemType type) {
    constexpr std::array Prices = {13, 28, 10, 22, 19, 13, 22, 16, 20, 55, 0, 30};
    return Prices[static_cast<size_t>(type)];
}

}  // namespace MetaShopCatalog
