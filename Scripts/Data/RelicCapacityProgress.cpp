/*
 * Turns the number of mastered words into a free capacity by finding its place in the table of
 * running sums.
 */
#include "Data/RelicCapacityProgress.h"

#include <algorithm>

#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/WordIdentity.h"

namespace RelicCapacityProgress {

int CountEffectiveMastered(const WordIdentity::Views& uniqueMasteredEnglish) {
    // The first four words don't count: 13 give 9, and 3 give 0.
    return std::max(0, static_cast<int>(uniqueMasteredEnglish.size()) - CapacityExcludedCount);
}

int CountEffectiveMastered(IDataService* data, DictService* dict) {
    return CountEffectiveMastered(TaskWordSelector::CollectMasteredEnglish(data, dict));
}

int ComputeFreeCap(int effectiveMastered) {
    // Finds the first sum above the count. The sums begin 9, 24, 54, so 8 words give capacity 6
    // and 9 give 7.
    const auto firstMissed = std::ranges::upper_bound(CumulativeEffectiveForNextCap, std::max(0, effectiveMastered));
    return MinFreeCap + static_cast<int>(firstMissed - CumulativeEffectiveForNextCap.begin());
}

int ComputeFreeCap(IDataService* data, DictService* dict) { return ComputeFreeCap(CountEffectiveMastered(data, dict)); }

int RemainingToNextCap(int effectiveMastered) {
    const int cap = ComputeFreeCap(effectiveMastered);
    // The largest capacity has no further sum, and the index below would pass the array's end.
    if (cap == MaxFreeCap) return 0;
    return CumulativeEffectiveForNextCap[static_cast<size_t>(cap - MinFreeCap)] - std::max(0, effectiveMastered);
}

}  // namespace RelicCapacityProgress
