// The keys of the two saved maps that hold relics' permanent tiers and fragments, and how to read and write these maps.
// The key is the word's identity. Older saves have keys of the form "book_word", made of two ids; they still work.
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
std::string ForWord(int vocabId, int wordId);      // the older form when the book has no such word
std::string FormatLegacy(int vocabId, int wordId);
std::optional<Legacy> TryParseLegacy(std::string_view key);
// The key under which a value is stored today; empty for a blank text.
std::string CanonicalKey(std::string_view key, DictService* dict);

int LookupTier(const Map& map, std::string_view key);  // 1..8
void WriteTier(Map& map, std::string_view key, int tier, DictService* dict);
int LookupAmount(const Map& map, std::string_view key);  // never below 0
void WriteAmount(Map& map, std::string_view key, int amount, DictService* dict);

// Moves all entries to their canonical keys. When two entries get the same key, the larger value stays. True when
// anything changed.
bool MigrateTierMap(Map& map, DictService* dict);
bool MigrateAmountMap(Map& map, DictService* dict);

}  // namespace RelicMetagameKey
