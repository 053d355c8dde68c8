// The table of items: name, prices, time, strength, texts and pictures. What an item acts on when it is used stands in
// Battle/Player/PlayerPotionEffects.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Core/ItemType.h"

// UI/ItemUiIcon gives each its exact shade from the interface's palette.
enum class ItemColor { White, Red, DarkRed, Ice, Blue, Orange, Yellow, Violet, Gold, Green };

namespace ItemMeta {

inline constexpr int GoldBagAmount = 50;  // run gold in a gold bag

struct Item {
    ItemType type;
    const char* name;
    int gold = 0, diamonds = 0;  // prices in the teacher's shop and in the menu's shop; -1 = never sold
    float seconds = -1.0f;       // how long its effect lasts; 0 = it acts at once. Every row has to set it
    float share = 0.0f;          // of the player's own numbers: what it restores or adds
    int exp = 0;                 // experience that it gives in the run
    // Texts show these as {seconds}, {percent} and {exp}.
    const char* shortText = nullptr;     // in the shops
    const char* backpackText = nullptr;  // longer, in the backpack; null = the short text
    const char* picture = "";            // in Resources/Art/Items/Consumables; "" = a plain shape in its colour
    float pictureScale = 0.55f;          // on the ground
    ItemColor color = ItemColor::White;
    int markerPlace = 0;  // of its icon over the player's head, from the left; each lasting effect needs one of its own
};
const Item& Of(ItemType type);  // "未知道具" for a value without a row, as a damaged save may hold

inline std::string GetName(ItemType type) { return Of(type).name; }
std::string GetDesc(ItemType type);
std::string GetBackpackDesc(ItemType type);
std::string GetInventoryId(ItemType type);  // its key in the saved warehouse

// All items that can be carried, sold and dropped. A gold bag can't: it turns into gold when it is picked up.
const std::vector<ItemType>& AllButGold();

}  // namespace ItemMeta

namespace ConsumableBuffRules {

// Seconds that the item's effect lasts with the player's duration bonus (a fraction); 0 for an item that acts at once.
float ScaledDuration(ItemType type, float durationPercent);

}  // namespace ConsumableBuffRules

namespace HpPotionHeal {

// How much to heal now, so that `total` is spread evenly over `duration`, of which `elapsed` seconds have passed.
float AdvanceChunk(float total, float duration, float elapsed, float healedSoFar);

}  // namespace HpPotionHeal
