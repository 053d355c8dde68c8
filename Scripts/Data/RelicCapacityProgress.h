// The letters that a player may equip as relics grow with the number of words mastered, from 6 to 26.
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
inline constexpr int CapacityExcludedCount = 4;  // starter words that earn nothing
inline constexpr int LateCapStep = 261;          // from the tenth step on, each step takes more than the last
inline constexpr int LateCapStepGrowth = 60;

using Steps = std::array<int, MaxFreeCap - MinFreeCap>;

// Mastered words for each further point, and their running sums.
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
