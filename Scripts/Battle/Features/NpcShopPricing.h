// What things cost at the teacher's, in run gold. Never less than 1.
#pragma once

#include <vector>

enum class PartOfSpeech;

namespace NpcShopPricing {

int ApplyConsumableVariance(int basePrice, float multiplier);
int ApplyInterjectionDiscount(int listPrice, float shopMul);  // by the player's stats

}  // namespace NpcShopPricing

// Each letter costs more than the one before it, and each further part of speech raises the price.
namespace NpcShopWordPricing {

int EffectivePosCount(const std::vector<PartOfSpeech>& partsOfSpeech);
int ComputeListPrice(int letterCount, int posCount);

}  // namespace NpcShopWordPricing
