/*
 * Reduces a book to the words that can be relics and picks among them by letter count. The
 * constructor filters the words; ForMonsterTier and PickOneOfEachLength then use CollectNear,
 * which widens a band of lengths until something fits. OfBook asks the dictionary and builds a new
 * pool at each call, and the picks are copies that leave the pool as it was.
 */
#include "Battle/Loot/TempRelicPool.h"

#include <algorithm>
#include <climits>
#include <string>
#include <unordered_set>

#include "Data/DataServiceLocator.h"
#include "Data/Words/DictService.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Word/RelicCapacityRules.h"

namespace {

using VocabEconomyProfile::LetterBand;
using Words = std::vector<TempRelicPoolEntry>;

constexpr std::string_view ExcludedEnglishes[] = {"book", "door", "long"};
constexpr int LongestWidened = 64;  // letters
// Together they cover each length from 1 up, without gap or overlap.
constexpr LetterBand AltarBands[] = {{1, 4}, {5, 9}, {10, INT_MAX}};

// When no word has a fitting length, the nearest lengths will do.
Words CollectNear(const Words& entries, LetterBand band) {
    // Each round moves both ends by one: with only 12-letter words, 5 to 9 becomes 4 to 10, 3 to
    // 11, then 2 to 12. The lower end stops at 1 and the upper at 64, so the loop ends for an
    // empty list too. An upper end of INT_MAX is not raised and can't overflow.
    while (true) {
        Words found;
        std::ranges::copy_if(entries, std::back_inserter(found), [band](const TempRelicPoolEntry& entry) {
            return entry.LetterCount >= band.minInclusive && entry.LetterCount <= band.maxInclusive;
        });
        const bool canShrink = band.minInclusive > 1, canGrow = band.maxInclusive < LongestWidened;
        if (!found.empty() || (!canShrink && !canGrow)) return found;
        if (canShrink) --band.minInclusive;
        if (canGrow) ++band.maxInclusive;
    }
}

}  // namespace

TempRelicPool::TempRelicPool(int vocabId, const std::vector<WordEntry>& words) {
    if (vocabId <= 0) return;
    std::unordered_set<std::string> taken;
    for (const WordEntry& word : words) {
        const int letters = RelicCapacityRules::LetterCost(word.English);
        if (letters <= 0 || word.WordId < 0 || IsExcluded(word.English)) continue;
        // Case is ignored: of "Apple" and "apple", the first in the book stays.
        if (taken.insert(Text::Lower(word.English)).second) _entries.push_back({word.WordId, vocabId, letters});
    }
}

TempRelicPool TempRelicPool::OfBook(int vocabId) {
    DictService* dict = DataServiceLocator::Dict();
    return dict && vocabId > 0 ? TempRelicPool(vocabId, dict->GetVocabEntries(vocabId)) : TempRelicPool();
}

bool TempRelicPool::IsExcluded(std::string_view english) {
    return english.empty() || std::ranges::any_of(ExcludedEnglishes, [english](std::string_view excluded) {
               return Text::EqualsIgnoringCase(english, excluded);
           });
}

Words TempRelicPool::ForMonsterTier(int qualityTier) const {
    if (qualityTier < 0) return _entries;
    return CollectNear(_entries, VocabEconomyProfile::GetTempRelicLetterBand(qualityTier));
}

Words TempRelicPool::PickOneOfEachLength() const {
    Words left = _entries, picks;
    for (const LetterBand& band : AltarBands) {
        const Words candidates = CollectNear(left, band);
        if (candidates.empty()) continue;
        picks.push_back(candidates[static_cast<size_t>(Random::Range(0, static_cast<int>(candidates.size())))]);
        // A chosen word leaves the list, or a widened band could pick it again. With lengths 3, 4
        // and 6, the first band may take 3, the second takes 6, and the third widens from 10 down
        // to 4.
        std::erase_if(left, [&](const TempRelicPoolEntry& entry) { return entry.WordId == picks.back().WordId; });
    }
    return picks;
}
