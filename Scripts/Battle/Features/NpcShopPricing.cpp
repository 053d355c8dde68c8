/*
 * Works out prices in floating point and sends them all through one helper, which rounds and then
 * raises the result to at least 1.
 */
#include "Battle/Features/NpcShopPricing.h"

#include <algorithm>
#include <cmath>

#include "Data/Words/PartOfSpeech.h"
#include "Engine/Base/Math.h"

namespace {

constexpr int FirstLetterCost = 30, LetterIncrementStep = 15;
constexpr float PosMulPer = 1.15f;
constexpr float RelicPriceMul = 0.8f;

int Price(float exact) { return std::max(1, Math::RoundToInt(exact)); }

}  // namespace

int NpcShopPricing::ApplyConsumableVariance(int basePrice, float multiplier) {
    return Price(static_cast<float>(basePrice) * multiplier);
}

int NpcShopPricing::ApplyInterjectionDiscount(int listPrice, float shopMul) {
    return Price(static_cast<float>(listPrice) * shopMul);
}

int NpcShopWordPricing::EffectivePosCount(const std::vector<PartOfSpeech>& partsOfSpeech) {
    const auto known = std::ranges::count_if(partsOfSpeech, [](PartOfSpeech p) { return p != PartOfSpeech::Unknown; });
    return std::max(1, static_cast<int>(known));
}

int NpcShopWordPricing::ComputeListPrice(int letterCount, int posCount) {
    // The sum of a rising series: letters cost 30, 45, 60 and so on, so three cost 3 * (60 + 30) /
    // 2 = 135.
    const int letters = letterCount * (2 * FirstLetterCost + (letterCount - 1) * LetterIncrementStep) / 2;
    const float uses = std::pow(PosMulPer, static_cast<float>(std::max(0, posCount)));
    // The first part of speech already counts: 135 * 1.15 * 0.8 = 124.2, so 124 gold.
    return Price(uses * static_cast<float>(letters) * RelicPriceMul);
}
