// The balance values that depend on the chosen book. A book's level is its id, 1 to 9; other levels are clamped to
// that. Monster quality tiers run from 0 (ordinary) to 3 (chief).
#pragma once

namespace VocabEconomyProfile {

inline constexpr int MinLevel = 1;
inline constexpr int MaxLevel = 9;
inline constexpr int FreeVocabMaxId = 4;
inline constexpr float LetterCapReachMastery = 0.25f;

int ClampLevel(int vocabLevel);

float GetKDiff(int vocabLevel);
float GetMonsterAtkMul(int vocabLevel);
float GetBossKDiff(int vocabLevel);
const char* GetDifficultyLabel(int vocabLevel);
float GetTierAmp(int qualityTier0to3);
float GetRemoteRatio(int vocabLevel);
float GetSwarmProfileMul(int vocabLevel);
float GetPackCountMul(int vocabLevel);
float GetPackSizeMul(int vocabLevel);
float GetCapMul(int vocabLevel);
float GetIntervalMul(int vocabLevel);
float GetGuardMul(int vocabLevel);
float GetTaskSeconds(int vocabLevel, int taskIndex0);  // until the boss escapes
float GetTempRelicDropChance(int qualityTier0to3);

struct LetterBand {
    int minInclusive, maxInclusive;
};
// How long the words of relics dropped by a monster of this tier are. The tier is not clamped.
LetterBand GetTempRelicLetterBand(int qualityTier0to3);

float GetCurrencyDropScale(int vocabLevel, float progress01);
// More letters appear as monsters while the player learns: 0 = the fewest, 1 = the most, with a quarter of the book
// mastered.
float GetLetterUnlockT(float masteryProgress01);

// Uses Random. With a low map risk the two best tiers become the next lower one.
int RollQualityTier(int vocabLevel, int taskIndex0, float risk01);
int ApplyMapRiskToQualityTier(int tier, float risk01);

int GetUnlockDiamondCost(int vocabId);
bool IsFreeVocab(int vocabId);

}  // namespace VocabEconomyProfile
