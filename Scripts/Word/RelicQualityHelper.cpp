/*
 * Converts quality tiers into multipliers and rolls the tier of a dropped relic. The multipliers
 * all start at 1 for the lowest tier and grow with the steps above it. The roll gives every tier a
 * weight, draws one in proportion, and then lifts the result to the floor.
 */
#include "Word/RelicQualityHelper.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Core/RelicUpgradeEconomy.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/GameConfig.h"
#include "Data/Words/VocabMastery.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Random.h"

namespace {

using namespace RelicUpgradeEconomy;

float StepsAboveFirst(int qualityTier) { return static_cast<float>(ClampTier(qualityTier) - MinTier); }

}  // namespace

namespace RelicQualityHelper {

float GetMultiplier(int qualityTier) { return std::pow(1.3f, StepsAboveFirst(qualityTier)); }

float GetMechanismMultiplier(int qualityTier) { return 1.0f + 0.08f * StepsAboveFirst(qualityTier); }

float GetPosSoftMultiplier(int qualityTier) {
    const float configured = GameConfig::Data().relicPos.posSoftTierMul;
    // A configured factor below 1.0001 is replaced by 1.1, so that a higher tier is worth more.
    return std::pow(configured < 1.0001f ? 1.1f : configured, StepsAboveFirst(qualityTier));
}

float QueryVocabUnlockProgress01(int vocabId) { return VocabMastery::Of(vocabId).Share(); }

int RollBossRelicQuality(int vocabLevel, float vocabUnlockProgress01, int metagameTierFloor) {
    const int floor = ClampTier(metagameTierFloor);
    const int level = VocabEconomyProfile::ClampLevel(vocabLevel);
    const float progress = Math::Clamp01(vocabUnlockProgress01);

    // A bell around the tier that level and progress suggest, damped above a soft cap.
    const float reach = 0.28f + 0.72f * progress;
    // At level 1 the centre stays at tier 1 whatever the progress. Level 5 with full progress
    // gives 1 + 6 * 0.5 * 1 = 4, with a spread of 2.2 and a soft cap of 6.2.
    const float centre = 1.0f + 6.0f * (static_cast<float>(level - 1) * 0.125f) * reach;
    const float spread = 0.65f + 1.55f * reach;
    const float softCap = centre + 0.6f + 1.6f * reach;

    std::array<float, MaxTier> weights{};
    float sum = 0.0f;
    for (int tier = 1; tier <= MaxTier; ++tier) {
        const float offset = static_cast<float>(tier) - centre;
        float weight = std::exp(-(offset * offset) / (2.0f * spread * spread));
        // The farther band must be tested first, since its tiers also pass the second test. With a
        // soft cap of 6.2, tier 7 lies above 6.7 and keeps 4 % of its weight.
        if (static_cast<float>(tier) > softCap + 0.5f) {
            weight *= 0.04f;
        } else if (static_cast<float>(tier) > softCap) {
            weight *= 0.12f;
        }
        // Beginners in the first two books rarely see better relics.
        if (level <= 2 && progress < 0.45f && tier >= 4) weight *= 0.02f;
        // Adds to the line before: below a progress of 0.25, tiers from 4 up are multiplied by
        // 0.02 and by 0.08.
        if (level <= 2 && progress < 0.25f && tier >= 3) weight *= 0.08f;
        weights[static_cast<size_t>(tier - 1)] = weight;
        sum += weight;
    }
    if (sum < 0.000001f) return floor;

    float rest = Random::Value() * sum;
    for (int tier = 1; tier <= MaxTier; ++tier) {
        rest -= weights[static_cast<size_t>(tier - 1)];
        // The floor raises the result without a new roll, so the chances of all lower tiers fall
        // to the floor tier.
        if (rest <= 0.0f) return std::max(floor, tier);
    }
    // Rounding can leave a tiny rest after the last tier.
    return MaxTier;
}

}  // namespace RelicQualityHelper
