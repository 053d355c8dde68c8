#include "Core/VocabEconomyProfile.h"

#include <array>
#include <climits>

#include "Engine/Base/Math.h"
#include "Engine/Base/Random.h"

namespace {

struct LevelRow {
    const char* difficultyLabel;
    float kDiff, monsterAtkMul, bossKDiff, currencyScaleFull;
    float packCountMul, packSizeMul, capMul, intervalMul, guardMul;
    float remoteRatio, swarmProfileMul, taskTimerMul;
    std::array<float, 4> qualityWeightsPct;
};

constexpr LevelRow Levels[] = {
    {"新手", 0.72f, 0.92f, 0.72f, 0.70f, 1.00f, 1.00f, 1.00f, 1.00f, 1.00f, 0.10f, 0.85f, 1.00f, {90, 7, 2.5f, 0.5f}},
    {"简单", 0.92f, 0.98f, 1.00f, 0.78f, 1.11f, 1.06f, 1.09f, 0.94f, 1.13f, 0.11f, 0.96f, 1.00f, {87, 9, 3.2f, 0.8f}},
    {"普通", 1.22f, 1.05f, 1.40f, 0.86f, 1.28f, 1.17f, 1.24f, 0.87f, 1.31f, 0.12f, 1.07f, 1.10f, {84, 11, 4, 1}},
    {"困难", 2.15f, 1.15f, 1.90f, 0.95f, 1.56f, 1.30f, 1.47f, 0.77f, 1.61f, 0.13f, 1.22f, 1.10f, {82, 12, 4.5f, 1.5f}},
    {"专家", 2.80f, 1.20f, 3.70f, 1.05f, 1.78f, 1.43f, 1.65f, 0.70f, 1.87f, 0.14f, 1.35f, 1.18f, {80, 13, 5, 2}},
    {"大师", 3.55f, 1.26f, 4.70f, 1.12f, 2.02f, 1.55f, 1.87f, 0.64f, 2.17f, 0.15f, 1.48f, 1.18f, {78, 13, 6, 3}},
    {"王者", 4.40f, 1.32f, 5.90f, 1.18f, 2.31f, 1.68f, 2.12f, 0.58f, 2.50f, 0.16f, 1.63f, 1.25f, {77, 13, 6.5f, 3.5f}},
    {"巅峰", 5.40f, 1.38f, 7.20f, 1.22f, 2.61f, 1.83f, 2.37f, 0.53f, 2.83f, 0.17f, 1.80f, 1.25f, {76, 13, 7, 4}},
    {"传说", 6.60f, 1.45f, 8.80f, 1.28f, 3.00f, 2.00f, 2.66f, 0.47f, 3.22f, 0.18f, 1.96f, 1.30f, {75, 13, 7.5f, 4.5f}},
};

constexpr float TierAmp[] = {1.00f, 1.08f, 1.16f, 1.28f};
constexpr float TempRelicDropChance[] = {0.015f, 0.011f, 0.017f, 0.022f};
constexpr int UnlockDiamondCostByVocabId[] = {0, 0, 0, 0, 0, 20000, 30000, 40000, 50000, 50000};

// Later tasks of a run bring better monsters; ordinary ones keep their weight.
constexpr std::array<float, 4> SecondTaskMul = {1.0f, 1.2f, 1.1f, 1.05f};
constexpr std::array<float, 4> LaterTaskMul = {1.0f, 1.3f, 1.2f, 1.1f};

constexpr float CurrencyFloor = 0.52f;
constexpr float LowRisk = 0.35f;

const LevelRow& Row(int vocabLevel) {
    return Levels[VocabEconomyProfile::ClampLevel(vocabLevel) - VocabEconomyProfile::MinLevel];
}
int ClampTier(int tier) { return Math::Clamp(tier, 0, 3); }

}  // namespace

namespace VocabEconomyProfile {

int ClampLevel(int vocabLevel) { return Math::Clamp(vocabLevel, MinLevel, MaxLevel); }

float GetKDiff(int vocabLevel) { return Row(vocabLevel).kDiff; }
float GetMonsterAtkMul(int vocabLevel) { return Row(vocabLevel).monsterAtkMul; }
float GetBossKDiff(int vocabLevel) { return Row(vocabLevel).bossKDiff; }
const char* GetDifficultyLabel(int vocabLevel) { return Row(vocabLevel).difficultyLabel; }
float GetTierAmp(int qualityTier0to3) { return TierAmp[ClampTier(qualityTier0to3)]; }
float GetRemoteRatio(int vocabLevel) { return Row(vocabLevel).remoteRatio; }
float GetSwarmProfileMul(int vocabLevel) { return Row(vocabLevel).swarmProfileMul; }
float GetPackCountMul(int vocabLevel) { return Row(vocabLevel).packCountMul; }
float GetPackSizeMul(int vocabLevel) { return Row(vocabLevel).packSizeMul; }
float GetCapMul(int vocabLevel) { return Row(vocabLevel).capMul; }
float GetIntervalMul(int vocabLevel) { return Row(vocabLevel).intervalMul; }
float GetGuardMul(int vocabLevel) { return Row(vocabLevel).guardMul; }
float GetTaskTimerMul(int vocabLevel) { return Row(vocabLevel).taskTimerMul; }
float GetTempRelicDropChance(int qualityTier0to3) { return TempRelicDropChance[ClampTier(qualityTier0to3)]; }

LetterBand GetTempRelicLetterBand(int qualityTier0to3) {
    if (qualityTier0to3 < 0) return {1, 5};
    if (qualityTier0to3 > 2) return {11, INT_MAX};
    constexpr int Shortest[] = {1, 6, 9};
    return {Shortest[qualityTier0to3], 3 * qualityTier0to3 + 5};
}

float GetCurrencyDropScale(int vocabLevel, float progress01) {
    const float share = Math::Clamp01(0.35f + 0.65f * Math::Clamp01(progress01));
    return CurrencyFloor + share * (Row(vocabLevel).currencyScaleFull - CurrencyFloor);
}

float GetLetterUnlockT(float masteryProgress01) { return Math::Clamp01(masteryProgress01 / LetterCapReachMastery); }

int RollQualityTier(int vocabLevel, int taskIndex0, float risk01) {
    std::array<float, 4> weights = Row(vocabLevel).qualityWeightsPct;
    float sum = 0.0f;
    for (size_t tier = 0; tier < weights.size(); ++tier) {
        if (taskIndex0 == 1) weights[tier] *= SecondTaskMul[tier];
        if (taskIndex0 >= 2) weights[tier] *= LaterTaskMul[tier];
        sum += weights[tier];
    }
    if (sum < 0.000001f) return 0;

    float rest = Random::Value() * sum;
    int rolled = 3;
    for (int tier = 0; tier < 4; ++tier) {
        rest -= weights[static_cast<size_t>(tier)];
        if (rest <= 0.0f) {
            rolled = tier;
            break;
        }
    }
    return ApplyMapRiskToQualityTier(rolled, risk01);
}

int ApplyMapRiskToQualityTier(int tier, float risk01) { return tier >= 2 && risk01 < LowRisk ? tier - 1 : tier; }

int GetUnlockDiamondCost(int vocabId) {
    return vocabId <= 0 || vocabId >= 10 ? 0 : UnlockDiamondCostByVocabId[vocabId];
}

bool IsFreeVocab(int vocabId) { return vocabId >= 1 && vocabId <= FreeVocabMaxId; }

}  // namespace VocabEconomyProfile
