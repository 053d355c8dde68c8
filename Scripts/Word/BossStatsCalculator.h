// A word boss's strength, computed from its word and the book's level: certain letters feed certain stats, weighted by
// where they stand, and long words are stronger.
#pragma once

#include <string_view>

namespace BossStatsCalculator {

// Position-weighted count of the word's letters that are among `letters`.
float SumLetterWeight(std::string_view word, std::string_view letters);
float GetKLen(int wordLength);

float CalculateBossHp(std::string_view english, int vocabLevel);
float CalculateBossAtk(std::string_view english, int vocabLevel);
float CalculateBossDef(std::string_view english, int vocabLevel);
float CalculateBossResist(std::string_view english, int vocabLevel);

}  // namespace BossStatsCalculator
