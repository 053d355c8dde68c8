// The items: one row for each tells what it is called, what it does, costs and looks like. What happens when one is used:
// Battle/Player/PlayerPotionEffects.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Core/ItemType.h"

// Which red, the interface's palette tells (UI/ItemUiIcon).
enum class ItemColor { White, Red, DarkRed, Ice, Blue, Orange, Yellow, Violet, Gold, Green };

namespace ItemMeta {

inline constexpr int GoldBagAmount = 50;  // run gold in a gold bag

struct Item {
    ItemType type;
    const char* name;
    int gold = 0, diamonds = 0;          // in the teacher's shop and in the menu's; -1 = never sold
    float seconds = -1.0f;               // that it lasts; 0 = it acts at once, and a row has to say so
    float heals = 0.0f;                  // share of the largest hit points, little by little
    const char* shortText = nullptr;     // for the shops; none = it heals, and tells its numbers
    const char* backpackText = nullptr;  // in more words; none = the short text
    const char* picture = "";            // in Resources/Art/Items/Consumables; "" = a plain shape in its colour
    float pictureScale = 0.55f;          // as it lies in the cave
    ItemColor color = ItemColor::White;
    int markerPlace = 0;  // from left to right over the player's head, while it works
};
const Item& Of(ItemType type);  // a type that isn't there, as in a damaged save, is an unknown item

inline std::string GetName(ItemType type) { return Of(type).name; }
std::string GetDesc(ItemType type);
std::string GetBackpackDesc(ItemType type);
std::string GetInventoryId(ItemType type);  // its key in the saved warehouse

// All that can be carried, sold and dropped: everything but gold bags, which turn into gold when they are picked up.
const std::vector<ItemType>& AllButGold();

}  // namespace ItemMeta

namespace ConsumableBuffRules {

// Seconds that the item's effect lasts with the player's duration bonus (a fraction); 0 for those that act at once.
float ScaledDuration(ItemType type, float durationPercent);

}  // namespace ConsumableBuffRules

namespace HpPotionHeal {

// What to heal now, so that `elapsed` seconds after the first sip the fitting part of `total` is healed.
float AdvanceChunk(float total, float duration, float elapsed, float healedSoFar);

}  // namespace HpPotionHeal
