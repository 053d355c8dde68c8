/*
 * Rolls a tier for every place first, then one number of diamonds for the whole zone, and splits
 * it by the tiers' weights before a crystal is made. Places, tiers and shares run in the same
 * order and are matched by index.
 */
#include "Battle/Features/MiningZone.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Battle/Features/CrystalNode.h"
#include "Battle/Features/FeatureLight.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float LightDiameter = 4.5f;
constexpr Color LightTint{0.25f, 0.6f, 1.0f, 0.25f};

}  // namespace

void MiningZone::Fill(std::span<SceneNode* const> places, int runVocabLevel) {
    std::vector<CrystalNode::CrystalTier> tiers;
    std::vector<int> weights;
    for (size_t i = 0; i < places.size(); ++i) {
        tiers.push_back(CrystalNode::RollTierForVocabLevel(runVocabLevel));
        weights.push_back(CrystalNode::GetMiningBudgetWeight(tiers.back()));
    }
    const auto range = CrystalNode::GetMiningZoneDiamondRange(runVocabLevel);
    const std::vector<int> shares = ShareDiamonds(weights, Random::RangeInclusive(range.min, range.max));
    for (size_t i = 0; i < places.size(); ++i) {
        places[i]->Add<CrystalNode>().Configure(tiers[i], shares[i]);
        FeatureLight::Add(*places[i], "CrystalLight", {.diameter = LightDiameter, .tint = LightTint});
    }
}

std::vector<int> MiningZone::ShareDiamonds(const std::vector<int>& weights, int budget) {
    if (weights.empty()) return {};
    const auto count = static_cast<int>(weights.size());
    const auto total = static_cast<float>(std::accumulate(weights.begin(), weights.end(), 0));
    // The minimum of 1 each needs this: a budget of 3 for 5 crystals becomes 5.
    budget = std::max(budget, count);

    std::vector<int> shares;
    std::vector<float> remainders;
    for (const int weight : weights) {
        const float exact = static_cast<float>(weight) / total * static_cast<float>(budget);
        shares.push_back(std::max(1, Math::FloorToInt(exact)));
        // Negative for a crystal that was raised to 1, which puts it last in line for leftovers.
        // Weights 1, 1, 10 with a budget of 6 are exactly 0.5, 0.5 and 5: the shares 1, 1, 5 make
        // 7, and the third gives one back.
        remainders.push_back(exact - static_cast<float>(shares.back()));
    }
    int sum = std::accumulate(shares.begin(), shares.end(), 0);

    // Crystals that were raised to 1 took too much: the lightest of the others give it back.
    for (; sum > budget; --sum) {
        int giver = -1;
        for (int i = 0; i < count; ++i) {
            const auto key = [&](int crystal) { return std::pair(weights[crystal], remainders[crystal]); };
            if (shares[i] > 1 && (giver < 0 || key(i) < key(giver))) giver = i;
        }
        // While the sum is above the budget, which is at least the count, some share is above 1,
        // so a giver turns up.
        if (giver < 0) break;
        --shares[giver];
    }
    // Diamonds that rounding has left over go to the crystals that lost most by it.
    for (; sum < budget; ++sum) {
        const auto taker = std::ranges::max_element(remainders);
        ++shares[static_cast<size_t>(taker - remainders.begin())];
        // Sends the next diamond elsewhere: three equal weights with a budget of 5 start at 1, 1,
        // 1 and end at 2, 2, 1.
        --*taker;
    }
    return shares;
}
