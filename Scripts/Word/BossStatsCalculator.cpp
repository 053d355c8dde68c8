/*
 * Derives a boss's health, attack, defence and resistance from its word's spelling and level. Each
 * formula sums position weights of certain letters, uses a substitute when the word has none of
 * them, and scales by word length and level difficulty. The functions keep no state and can be
 * called in any order.
 */
#include "Word/BossStatsCalculator.h"

#include <algorithm>
#include <cmath>

#include "Core/VocabEconomyProfile.h"
#include "Data/BaseValuesConfig.h"
#include "Engine/Base/Text.h"
#include "Word/LetterPartitionService.h"

namespace {

using VocabEconomyProfile::GetBossKDiff;

constexpr float BossHpMultiplier = 6.2f;
constexpr float BossAtkMultiplier = 3.2f;
constexpr float BossMinHp = 2400.0f;
constexpr float BossMinAtkBase = 14.0f;
// Must be lower-case ASCII, since SumLetterWeight lowers the word's letters before it compares
// them.
constexpr std::string_view HpWeightLetters = "cg";
constexpr std::string_view AtkWeightLetters = "a";
constexpr std::string_view DefWeightLetters = "b";
constexpr std::string_view ResWeightLetters = "d";

// Every character counts for the length, hyphens too.
int Length(std::string_view english) { return Text::Length16(english); }

}  // namespace

namespace BossStatsCalculator {

using namespace BaseValuesConfig;

float SumLetterWeight(std::string_view word, std::string_view letters) {
    float sum = 0.0f;
    LetterPartitionService::ForEachLetter(word, [&](char32_t letter, int position) {
        const char32_t lower = Text::Lower(letter);
        if (lower < 128 && letters.find(static_cast<char>(lower)) != letters.npos) {
            sum += LetterPartitionService::GetPositionWeight(position);
        }
    });
    return sum;
}

// Each character after the first adds a tenth, compounded: five characters give 1.1^4 = 1.4641.
float GetKLen(int wordLength) { return wordLength < 2 ? 1.0f : std::pow(1.1f, static_cast<float>(wordLength - 1)); }

float CalculateBossHp(std::string_view english, int vocabLevel) {
    if (english.empty()) return BossMinHp;
    const int length = Length(english);
    float weight = SumLetterWeight(english, HpWeightLetters);
    // A word without c or g would otherwise have no health beyond the minimum. Four characters
    // give a weight of 2.
    if (weight <= 0.0f) weight = 0.5f * static_cast<float>(length);
    const float tuned = K_HP_tune() * (GetBossKDiff(vocabLevel) * (GetKLen(length) * (weight * BOSS_BASE_HP())));
    return std::max(tuned * BossHpMultiplier, BossMinHp);
}

float CalculateBossAtk(std::string_view english, int vocabLevel) {
    // This minimum grows with the level's difficulty, unlike BossMinHp, which is fixed.
    const float lowest = GetBossKDiff(vocabLevel) * BossMinAtkBase;
    if (english.empty()) return lowest;
    const int length = Length(english);
    float weight = SumLetterWeight(english, AtkWeightLetters);
    // Two characters would give 0.7 and are raised to 1; four give 1.4.
    if (weight <= 0.0f) weight = std::max(0.35f * static_cast<float>(length), 1.0f);
    const float tuned = K_ATK_tune() * (GetBossKDiff(vocabLevel) * (GetKLen(length) * (weight * BOSS_BASE_ATK())));
    return std::max(tuned * BossAtkMultiplier, lowest);
}

float CalculateBossDef(std::string_view english, int vocabLevel) {
    if (english.empty()) return 8.0f;
    float weight = SumLetterWeight(english, DefWeightLetters);
    if (weight <= 0.0f) weight = 0.35f;
    return weight * BOSS_BASE_DEF() * GetKLen(Length(english)) * GetBossKDiff(vocabLevel) * 12.0f;
}

float CalculateBossResist(std::string_view english, int vocabLevel) {
    if (english.empty()) return 6.0f;
    const float weight = SumLetterWeight(english, ResWeightLetters);
    // The substitute is the finished base, not a weight: 3.5 equals a weight of 0.35 after the
    // factor of 10.
    const float base = weight > 0.0f ? 10.0f * weight : 3.5f;
    return base * GetKLen(Length(english)) * GetBossKDiff(vocabLevel);
}

}  // namespace BossStatsCalculator
