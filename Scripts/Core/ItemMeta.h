// What the items are called, what they do, cost and last. Their pictures and colours: UI/ItemWorldSpriteArt.h,
// UI/ItemUiIcon.h.
#pragma once

#include <optional>
#include <string>

#include "Core/ItemType.h"

namespace ItemMeta {

inline constexpr int GoldBagAmount = 50;  // run gold in a gold bag

std::string GetName(ItemType type);
std::string GetDesc(ItemType type);
int GetBasePrice(ItemType type);  // run gold in the teacher's shop; -1 = never sold

}  // namespace ItemMeta

namespace ConsumableBuffRules {

// Seconds that the item's effect lasts with the player's duration bonus (a fraction); 0 for those that act at once.
float ScaledDuration(ItemType type, float durationPercent);

}  // namespace ConsumableBuffRules

// The two potions that heal little by little.
namespace HpPotionHeal {

struct Spec {
    float maxHpPercent = 0.0f;  // of the largest hit points, as a fraction
    float durationSeconds = 0.0f;
};
std::optional<Spec> TryGetSpec(ItemType type);
std::string FormatDesc(ItemType type);

// What to heal now, so that `elapsed` seconds after the first sip the fitting part of `total` is healed.
float AdvanceChunk(float total, float duration, float elapsed, float healedSoFar);

}  // namespace HpPotionHeal
