// How a relic word is named in the two saved maps of permanent tiers and fragments, and how those maps are read,
// written and brought up to date. The key is the word's identity; saves from before that used "book_word" ids, which
// are still understood.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/Base/OrderedMap.h"

class DictService;

namespace RelicMetagameKey {

using Map = OrderedMap<std::string, int>;

struct Legacy {
    int VocabId = 0, WordId = 0;
};

std::string ForEnglish(std::string_view english);  // empty for a blank text
std::string ForWord(int vocabId, int wordId);      // the old form when no dictionary knows the word
std::string FormatLegacy(int vocabId, int wordId);
std::optional<Legacy> TryParseLegacy(std::string_view key);
// The key under which a value is stored; empty when there is none.
std::string CanonicalKey(std::string_view key, DictService* dict);

int LookupTier(const Map& map, std::string_view key);  // 1..8
void WriteTier(Map& map, std::string_view key, int tier, DictService* dict);
int LookupAmount(const Map& map, std::string_view key);  // never below 0
void WriteAmount(Map& map, std::string_view key, int amount, DictService* dict);

// Moves all entries to their canonical keys; where two meet the larger value stays. Tells whether anything changed.
bool MigrateTierMap(Map& map, DictService* dict);
bool MigrateAmountMap(Map& map, DictService* dict);

}  // namespace RelicMetagameKey
