/*
 * Turns a book's level, and for some values a monster tier, a task index or the player's progress,
 * into balance numbers. The getters by level read their tables through Of, which clamps first, so
 * a level out of range gets the nearest book's value. RollQualityTier is the one function with
 * chance in it: it takes the book's weights, scales them by the task, draws a tier and lets a low
 * map risk reduce it.
 */
#include "Core/VocabEconomyProfile.h"

#include <algorithm>
#include <array>
#include <climits>

#include "Engine/Base/Math.h"
#include "Engine/Base/Random.h"

namespace {

// One value for each book, from the first to the last.
constexpr std::array DifficultyLabels = {"新手", "简单", "普通", "困难", "专家", "大师", "王者", "巅峰", "传说"};
// Each of these tables needs exactly nine values. Their sizes are deduced, but Of accepts only
// arrays of MaxLevel elements, so a table with one too few or too many doesn't compile in its
// getter.
constexpr std::array KDiff = {0.72f, 0.92f, 1.22f, 2.15f, 2.80f, 3.55f, 4.40f, 5.40f, 6.60f};
constexpr std::array MonsterAtkMul = {0.92f, 0.98f, 1.05f, 1.15f, 1.20f, 1.26f, 1.32f, 1.38f, 1.45f};
constexpr std::array BossKDiff = {0.72f, 1.00f, 1.40f, 1.90f, 3.70f, 4.70f, 5.90f, 7.20f, 8.80f};
constexpr std::array FullCurrencyScale = {0.70f, 0.78f, 0.86f, 0.95f, 1.05f, 1.12f, 1.18f, 1.22f, 1.28f};
constexpr std::array PackCountMul = {1.00f, 1.11f, 1.28f, 1.56f, 1.78f, 2.02f, 2.31f, 2.61f, 3.00f};
constexpr std::array PackSizeMul = {1.00f, 1.06f, 1.17f, 1.30f, 1.43f, 1.55f, 1.68f, 1.83f, 2.00f};
constexpr std::array CapMul = {1.00f, 1.09f, 1.24f, 1.47f, 1.65f, 1.87f, 2.12f, 2.37f, 2.66f};
constexpr std::array IntervalMul = {1.00f, 0.94f, 0.87f, 0.77f, 0.70f, 0.64f, 0.58f, 0.53f, 0.47f};
constexpr std::array GuardMul = {1.00f, 1.13f, 1.31f, 1.61f, 1.87f, 2.17f, 2.50f, 2.83f, 3.22f};
constexpr std::array RemoteRatio = {0.10f, 0.11f, 0.12f, 0.13f, 0.14f, 0.15f, 0.16f, 0.17f, 0.18f};
constexpr std::array SwarmProfileMul = {0.85f, 0.96f, 1.07f, 1.22f, 1.35f, 1.48f, 1.63f, 1.80f, 1.96f};
constexpr std::array TaskTimerMul = {1.00f, 1.00f, 1.10f, 1.10f, 1.18f, 1.18f, 1.25f, 1.25f, 1.30f};
constexpr std::array UnlockDiamondCost = {0, 0, 0, 0, 20000, 30000, 40000, 50000, 50000};
using TierWeights = std::array<float, 4>;  // ordinary monsters to chiefs
// These work as weights, because RollQualityTier scales its random number by their sum. A row
// would still work if it didn't add up to 100, and after the task factors it no longer does.
constexpr std::array QualityPercent = {
    TierWeights{90, 7, 2.5f, 0.5f},  TierWeights{87, 9, 3.2f, 0.8f}, TierWeights{84, 11, 4, 1},
    TierWeights{82, 12, 4.5f, 1.5f}, TierWeights{80, 13, 5, 2},      TierWeights{78, 13, 6, 3},
    TierWeights{77, 13, 6.5f, 3.5f}, TierWeights{76, 13, 7, 4},      TierWeights{75, 13, 7.5f, 4.5f}};

constexpr float FirstTaskSeconds = 220.0f;
constexpr float MoreForEveryLaterTask = 40.0f;

constexpr float TierAmp[] = {1.00f, 1.08f, 1.16f, 1.28f};
constexpr float TempRelicDropChance[] = {0.015f, 0.011f, 0.017f, 0.022f};

// Factors on the weights above: later tasks of a run bring more monsters of the better tiers.
constexpr TierWeights SecondTaskMul = {1.0f, 1.2f, 1.1f, 1.05f};
// Used from the third task on, in place of the factors above and not on top of them.
constexpr TierWeights LaterTaskMul = {1.0f, 1.3f, 1.2f, 1.1f};

constexpr float CurrencyFloor = 0.52f;
constexpr float LowRisk = 0.35f;

template <class T>
const T& Of(const std::array<T, VocabEconomyProfile::MaxLevel>& byLevel, int vocabLevel) {
    return byLevel[static_cast<size_t>(VocabEconomyProfile::ClampLevel(vocabLevel) - VocabEconomyProfile::MinLevel)];
}
int ClampTier(int tier) { return Math::Clamp(tier, 0, 3); }

}  // namespace

namespace VocabEconomyProfile {

int ClampLevel(int vocabLevel) { return Math::Clamp(vocabLevel, MinLevel, MaxLevel); }

float GetKDiff(int vocabLevel) { return Of(KDiff, vocabLevel); }
float GetMonsterAtkMul(int vocabLevel) { return Of(MonsterAtkMul, vocabLevel); }
float GetBossKDiff(int vocabLevel) { return Of(BossKDiff, vocabLevel); }
const char* GetDifficultyLabel(int vocabLevel) { return Of(DifficultyLabels, vocabLevel); }
float GetTierAmp(int qualityTier0to3) { return TierAmp[ClampTier(qualityTier0to3)]; }
float GetRemoteRatio(int vocabLevel) { return Of(RemoteRatio, vocabLevel); }
float GetSwarmProfileMul(int vocabLevel) { return Of(SwarmProfileMul, vocabLevel); }
float GetPackCountMul(int vocabLevel) { return Of(PackCountMul, vocabLevel); }
float GetPackSizeMul(int vocabLevel) { return Of(PackSizeMul, vocabLevel); }
float GetCapMul(int vocabLevel) { return Of(CapMul, vocabLevel); }
float GetIntervalMul(int vocabLevel) { return Of(IntervalMul, vocabLevel); }
float GetGuardMul(int vocabLevel) { return Of(GuardMul, vocabLevel); }
// The third task with book 3 lasts (220 + 2 × 40) × 1.10 = 330 seconds. A negative index counts as
// the first task.
float GetTaskSeconds(int vocabLevel, int taskIndex0) {
    const auto later = static_cast<float>(std::max(0, taskIndex0));
    return (FirstTaskSeconds + later * MoreForEveryLaterTask) * Of(TaskTimerMul, vocabLevel);
}
float GetTempRelicDropChance(int qualityTier0to3) { return TempRelicDropChance[ClampTier(qualityTier0to3)]; }

LetterBand GetTempRelicLetterBand(int qualityTier0to3) {
    // These two checks also keep the index into Shortest within 0 to 2. Tier 1, for example, gets
    // words of 6 to 8 letters, and INT_MAX means no upper limit.
    if (qualityTier0to3 < 0) return {1, 5};
    if (qualityTier0to3 > 2) return {11, INT_MAX};
    constexpr int Shortest[] = {1, 6, 9};
    return {Shortest[qualityTier0to3], 3 * qualityTier0to3 + 5};
}

// Progress 0 already gives 35% of the way from the floor to the book's full scale, and progress 1
// gives all of it. For book 9 that is 0.52 + 0.35 × 0.76 = 0.786 at the start and 1.28 at the end.
// Every full scale must stay above the floor, or progress would lower the drops.
float GetCurrencyDropScale(int vocabLevel, float progress01) {
    const float share = Math::Clamp01(0.35f + 0.65f * Math::Clamp01(progress01));
    return CurrencyFloor + share * (Of(FullCurrencyScale, vocabLevel) - CurrencyFloor);
}

// A mastery of 0.1 gives 0.4, and from 0.25 on the result stays 1.
float GetLetterUnlockT(float masteryProgress01) { return Math::Clamp01(masteryProgress01 / LetterCapReachMastery); }

int RollQualityTier(int vocabLevel, int taskIndex0, float risk01) {
    // A copy, since the task factors are multiplied into it.
    TierWeights weights = Of(QualityPercent, vocabLevel);
    float sum = 0.0f;
    for (size_t tier = 0; tier < weights.size(); ++tier) {
        if (taskIndex0 == 1) weights[tier] *= SecondTaskMul[tier];
        if (taskIndex0 >= 2) weights[tier] *= LaterTaskMul[tier];
        sum += weights[tier];
    }
    if (sum < 0.000001f) return 0;

    // Each tier takes its weight off the rest until nothing is left. With weights 90, 7, 2.5 and
    // 0.5 and a random value of 0.95, the rest goes from 95 to 5 to −2, so tier 1 is rolled.
    float rest = Random::Value() * sum;
    // Stands if rounding leaves a little of the rest after the last weight.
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

// Below a risk of 0.35, tier 3 becomes 2 and tier 2 becomes 1, while 0 and 1 stay. A roll on such
// a map therefore can't end in tier 3.
int ApplyMapRiskToQualityTier(int tier, float risk01) { return tier >= 2 && risk01 < LowRisk ? tier - 1 : tier; }

// Ids outside 1 to 9 cost 0 and are not clamped to a neighbour's price. A price of 0 alone thus
// doesn't show that a book is free; IsFreeVocab says no to such ids.
int GetUnlockDiamondCost(int vocabId) {
    return vocabId < MinLevel || vocabId > MaxLevel ? 0 : Of(UnlockDiamondCost, vocabId);
}

// FreeVocabMaxId has to agree with the leading zeros in UnlockDiamondCost, which cover books 1 to
// 4.
bool IsFreeVocab(int vocabId) { return vocabId >= 1 && vocabId <= FreeVocabMaxId; }

}  // namespace VocabEconomyProfile
