// The words of a book that can drop as relics during a run, chosen by length: ordinary monsters drop short words,
// chiefs long ones, an altar one of each length.
#pragma once

#include <string_view>
#include <vector>

#include "Core/VocabEconomyProfile.h"

struct WordEntry;

struct TempRelicPoolEntry {
    int WordId = 0;
    int SourceVocabId = 0;
    int LetterCount = 0;  // A to Z only: what the relic costs in capacity
};

class TempRelicPool {
public:
    TempRelicPool() = default;
    TempRelicPool(int vocabId, const std::vector<WordEntry>& words);  // each English once
    static TempRelicPool OfBook(int vocabId);                         // empty for a book without words
    static bool IsExcluded(std::string_view english);

    const std::vector<TempRelicPoolEntry>& Entries() const { return _entries; }
    // Those whose length suits a monster of this quality tier (all of them below 0).
    std::vector<TempRelicPoolEntry> ForMonsterTier(int qualityTier) const;
    // A short, a middling and a long word; fewer from a pool of less than three.
    std::vector<TempRelicPoolEntry> PickOneOfEachLength() const;

private:
    std::vector<TempRelicPoolEntry> _entries;  // in the book's order
};
