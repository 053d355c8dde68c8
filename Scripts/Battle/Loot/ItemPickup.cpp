/*
 * Lays a consumable on the ground and adds it to the player's inventory when the base class grants
 * it. The type is set before PutDown, which registers the piece for collection.
 */
#include "Battle/Loot/ItemPickup.h"

#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Player/PlayerInventory.h"
#include "Core/ItemMeta.h"
#include "Engine/Base/EnumNames.h"
#include "UI/ItemUiIcon.h"
#include "UI/ItemWorldSpriteArt.h"

namespace {

constexpr float HalfSizeWithoutPicture = 0.3f;

}  // namespace

void ItemPickup::Spawn(ItemType type, Vector2 position, std::optional<Vector2> scatterFrom) {
    // Returns before an item node exists, so a gold bag lies, flies and pays as currency.
    if (type == ItemType::GoldBag) return CurrencyPickup::SpawnGold(ItemMeta::GoldBagAmount, position, scatterFrom);
    auto& item = SceneNode::Create("ItemPickup_" + EnumNames::Of(type)).Add<ItemPickup>();
    item._itemType = type;
    item.PutDown({.kind = LootVacuumKind::Item, .itemLabel = ItemMeta::GetName(type)},
                 {ItemWorldSpriteArt::GetItemDropSprite(type), ItemWorldSpriteArt::GetItemDropWorldScale(type),
                  ItemMeta::GetColor(type), HalfSizeWithoutPicture},
                 position, scatterFrom);
}

void ItemPickup::Grant() {
    // Without an inventory in the scene nothing is added.
    if (auto* inventory = Scene::Find<PlayerInventory>()) inventory->Add(_itemType);
}
