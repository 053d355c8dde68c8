// The dictionary's entry for a relic's word. Ids may be from an older book: the English decides.
#pragma once

#include <string_view>
#include <vector>

#include "Data/Words/PartOfSpeech.h"

struct RunRelicItem;
struct WordEntry;

namespace RelicWordLookup {

// Looks in the relic's book, then in the current one, then in all others. A word id below 0 and an empty English are
// unknown.
const WordEntry* Resolve(int wordId, int sourceVocabId, std::string_view english, int currentVocabId);
const WordEntry* Resolve(const RunRelicItem& relic, int currentVocabId);

// A word whose parts of speech aren't known counts as a noun.
std::vector<PartOfSpeech> ResolvePos(const RunRelicItem& relic, int currentVocabId);
const std::vector<PartOfSpeech>& PosOf(const WordEntry* entry);

}  // namespace RelicWordLookup
