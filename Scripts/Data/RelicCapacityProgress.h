// How many letters of relics a player may equip without paying for cells: 6 at first, up to 26 with more mastered
// words.
#pragma once

#include <array>
#include <string>

#include "Data/Words/WordIdentity.h"

class DictService;
class IDataService;

namespace RelicCapacityProgress {

inline constexpr int MinFreeCap = 6;
inline constexpr int MaxFreeCap = 26;
inline constexpr int GoldExtraMax = 26;
inline constexpr int CapacityExcludedCount = 4;  // so many mastered words don't count
inline constexpr int LateCapStep = 261;          // words for the tenth further cell; each later one takes more:
inline constexpr int LateCapStepGrowth = 60;

using Steps = std::array<int, MaxFreeCap - MinFreeCap>;

// Words to master for each further cell, and their running sums.
inline constexpr Steps IncrementalEffectiveForNextCap = [] {
    Steps steps = {9, 15, 30, 45, 66, 84, 102, 156, 207};
    for (size_t i = 9, words = LateCapStep; i < steps.size(); ++i, words += LateCapStepGrowth) {
        steps[i] = static_cast<int>(words);
    }
    return steps;
}();
inline constexpr Steps CumulativeEffectiveForNextCap = [] {
    Steps sums{};
    for (size_t i = 0, sum = 0; i < sums.size(); ++i) {
        sum += static_cast<size_t>(IncrementalEffectiveForNextCap[i]);
        sums[i] = static_cast<int>(sum);
    }
    return sums;
}();

int CountEffectiveMastered(const WordIdentity::Views& uniqueMasteredEnglish);
int CountEffectiveMastered(IDataService* data, DictService* dict);
int ComputeFreeCap(int effectiveMastered);
int ComputeFreeCap(IDataService* data, DictService* dict);
int RemainingToNextCap(int effectiveMastered);  // words; 0 at the largest capacity

}  // namespace RelicCapacityProgress
