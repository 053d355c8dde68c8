/*
 * Chooses the picture and size of a drop from its type, amount or tier. Gold and diamonds look
 * their amount up in tables sorted by upper limit, and picture and scale use the same lookup, so
 * they can't disagree. The functions keep no state.
 */
#include "UI/ItemWorldSpriteArt.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <string>

#include <fmt/format.h>

#include "Core/ItemMeta.h"
#include "Engine/Base/Math.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr const char* ConsumableRoot = "Art/Items/Consumables/";
constexpr const char* GoldRoot = "Art/Items/Gold/";
constexpr const char* DiamondRoot = "Art/Items/Diamond/";
constexpr const char* ChestRoot = "Art/Items/Chests/";

constexpr float ChestBaseWorldScale = 0.92f;
constexpr float ChestTierScaleStep = 1.2f;
constexpr float CurrencyVisualBaseMul = 1.2f;
constexpr float GoldTierScaleStep = 1.1f;

struct Drop {
    const char* sprite;
    float scale;
};

// Up to `most` gold. The scale grows from `base` by `span` between the smallest and the largest amount.
struct GoldHeap {
    int most;
    const char* sprite;
    float base, span;
    float smallest, largest;
};
constexpr GoldHeap GoldHeaps[] = {
    {10, "fewcoin", 0.34f, 0.10f, 1, 10},
    {50, "somecoin", 0.46f, 0.12f, 11, 50},
    {200, "abagcoin", 0.60f, 0.18f, 51, 200},
    {600, "manycoins", 0.82f, 0.20f, 201, 600},
    {2000, "abighoardcoins", 1.06f, 0.22f, 601, 2000},
    {INT_MAX, "astackofgoldbars", 1.32f, 0.26f, 2001, 8000},
};
// Takes the first row whose limit isn't below the amount: 10 is still fewcoin, 11 is somecoin.
// Rows must stay in ascending order, and the last limit must be INT_MAX, or the search could run
// past the end. Zero and less get the first row.
const GoldHeap& HeapOf(int amount) { return *std::ranges::lower_bound(GoldHeaps, amount, {}, &GoldHeap::most); }

struct DiamondHeap {
    int most;
    Drop drop;
};
constexpr DiamondHeap DiamondHeaps[] = {
    {10, {"fewdiamond", 1.05f}}, {50, {"manydiamond", 1.15f}}, {INT_MAX, {"somanydiamond", 1.28f}}};
const Drop& DiamondsOf(int amount) {
    return std::ranges::lower_bound(DiamondHeaps, amount, {}, &DiamondHeap::most)->drop;
}

SpritePtr Load(const char* root, const char* name) {
    // An empty name gives null without a lookup. The name itself must not be null.
    return *name ? Resources::LoadSprite(std::string(root) + name) : nullptr;
}

}  // namespace

namespace ItemWorldSpriteArt {

SpritePtr GetItemDropSprite(ItemType type) { return Load(ConsumableRoot, ItemMeta::Of(type).picture); }
float GetItemDropWorldScale(ItemType type) { return ItemMeta::Of(type).pictureScale; }

SpritePtr GetGoldDropSprite(int amount) { return Load(GoldRoot, HeapOf(amount).sprite); }

float GetGoldDropWorldScale(int amount) {
    const GoldHeap& heap = HeapOf(amount);
    // The row's index is the tier, which works because HeapOf returns a reference into the table,
    // not a copy.
    const auto tier = static_cast<float>(&heap - GoldHeaps);
    const float filled = Math::InverseLerp(heap.smallest, heap.largest, static_cast<float>(amount));
    // 30 gold is tier 1 and about 0.49 of the way from 11 to 50, so the scale is 1.1 × 1.2 × (0.46
    // + 0.49 × 0.12), about 0.68.
    return std::pow(GoldTierScaleStep, tier) * CurrencyVisualBaseMul * (heap.base + filled * heap.span);
}

SpritePtr GetDiamondDropSprite(int amount) { return Load(DiamondRoot, DiamondsOf(amount).sprite); }
float GetDiamondDropWorldScale(int amount) { return DiamondsOf(amount).scale; }

SpritePtr GetChestSprite(ChestTier tier) {
    switch (tier) {
        case ChestTier::Advance: return Load(ChestRoot, "advancebox");
        case ChestTier::Gold: return Load(ChestRoot, "goldbox");
        case ChestTier::Diamond: return Load(ChestRoot, "diamondbox");
        default: return Load(ChestRoot, "simplebox");
    }
}

float GetChestWorldScale(ChestTier tier) {
    // The tier's number is the exponent, so the order in ChestTier sets the sizes: 0 gives 0.92, 2
    // gives about 1.32.
    return ChestBaseWorldScale * std::pow(ChestTierScaleStep, static_cast<float>(tier));
}

}  // namespace ItemWorldSpriteArt

SpritePtr RelicWorldSpriteArt::GetDropSprite(int tier1to8) {
    return Resources::LoadSprite(fmt::format("Art/Items/RelicDrop/relic_drop_t{}", std::clamp(tier1to8, 1, 8)));
}
float RelicWorldSpriteArt::GetDropWorldScale(int tier1to8) {
    // From 0.378 for tier 1 to 0.504 for tier 8.
    return 0.36f + 0.018f * static_cast<float>(std::clamp(tier1to8, 1, 8));
}
