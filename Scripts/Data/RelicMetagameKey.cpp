/*
 * Finds, writes and renews relic values under keys that may be word identities or the older pairs
 * of ids. Writing and migrating go through CanonicalKey, which turns a pair into the word's
 * identity where the dictionary knows it. Reading goes through Lookup, which also tries the key as
 * given, so entries that haven't been migrated are still found. Tiers and amounts share these
 * paths and differ in how they are clamped.
 */
#include "Data/RelicMetagameKey.h"

#include <algorithm>
#include <climits>

#include "Core/RelicUpgradeEconomy.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Numbers.h"

namespace RelicMetagameKey {

namespace {

using RelicUpgradeEconomy::ClampTier;

int ClampAmount(int amount) { return std::max(amount, 0); }

// Tries the key as it stands, then its normalized form, and consults the dictionary last, for an
// older pair of ids. The result points into the map, or is null when nothing matches.
const int* Lookup(const Map& map, std::string_view key) {
    if (const int* value = map.Find(key)) return value;
    const std::string identity = ForEnglish(key);
    if (identity != key) {
        if (const int* value = map.Find(identity)) return value;
    }
    const std::optional<Legacy> legacy = TryParseLegacy(key);
    if (!legacy) return nullptr;
    const WordEntry* word = WordIdentity::FindWord(DataServiceLocator::Dict(), legacy->VocabId, legacy->WordId);
    return word ? map.Find(ForEnglish(word->English)) : nullptr;
}

bool Migrate(Map& map, DictService* dict, int (*clamp)(int)) {
    bool hasChanged = false;
    Map renewed;
    // Builds a second map, because changing keys in the map while walking through it could disturb
    // the loop.
    for (const auto& [key, value] : map) {
        const std::string canonical = CanonicalKey(key, dict);
        hasChanged |= canonical != key;
        // A blank key belongs to no word, so its entry is dropped.
        if (canonical.empty()) continue;
        // INT_MIN lets the first value for a key win over the absent one. If a pair of ids with 3
        // and its word with 5 meet, 5 stays.
        renewed.Set(canonical, std::max(renewed.Get(canonical, INT_MIN), clamp(value)));
    }
    // Replaced only when a key changed. Otherwise the map stays as it was, unclamped values
    // included, which the lookups clamp on reading.
    if (hasChanged) map = std::move(renewed);
    return hasChanged;
}

}  // namespace

std::string ForEnglish(std::string_view english) { return WordIdentity::Normalize(english); }

std::string ForWord(int vocabId, int wordId) {
    const WordEntry* word = WordIdentity::FindWord(DataServiceLocator::Dict(), vocabId, wordId);
    return word ? ForEnglish(word->English) : FormatLegacy(vocabId, wordId);
}

std::string FormatLegacy(int vocabId, int wordId) { return std::to_string(vocabId) + "_" + std::to_string(wordId); }

std::optional<Legacy> TryParseLegacy(std::string_view key) {
    const size_t underscore = key.find('_');
    if (underscore == key.npos) return {};
    const std::optional<int> vocab = Numbers::ParseInt(key.substr(0, underscore));
    const std::optional<int> word = Numbers::ParseInt(key.substr(underscore + 1));
    // "1_17" gives book 1 and word 17. A text such as "apple_pie" has no numbers around the
    // underscore and is treated as a word.
    if (!vocab || !word || *vocab < 1 || *vocab > VocabEconomyProfile::MaxLevel || *word < 0) return {};
    return Legacy{*vocab, *word};
}

std::string CanonicalKey(std::string_view key, DictService* dict) {
    const std::optional<Legacy> legacy = TryParseLegacy(key);
    if (!legacy) return ForEnglish(key);
    const WordEntry* word = WordIdentity::FindWord(dict, legacy->VocabId, legacy->WordId);
    // A pair that the dictionary can't resolve keeps its older form, so its value isn't lost and a
    // later migration can still move it.
    return word ? ForEnglish(word->English) : FormatLegacy(legacy->VocabId, legacy->WordId);
}

int LookupTier(const Map& map, std::string_view key) {
    const int* tier = Lookup(map, key);
    return tier ? ClampTier(*tier) : RelicUpgradeEconomy::MinTier;
}

void WriteTier(Map& map, std::string_view key, int tier, DictService* dict) {
    const std::string canonical = CanonicalKey(key, dict);
    if (!canonical.empty()) map.Set(canonical, ClampTier(tier));
}

int LookupAmount(const Map& map, std::string_view key) {
    const int* amount = Lookup(map, key);
    return amount ? ClampAmount(*amount) : 0;
}

void WriteAmount(Map& map, std::string_view key, int amount, DictService* dict) {
    const std::string canonical = CanonicalKey(key, dict);
    if (canonical.empty()) return;
    // An amount of 0 or less is not stored; looking it up gives 0 anyway.
    if (amount > 0) map.Set(canonical, amount);
    else map.Remove(canonical);
}

bool MigrateTierMap(Map& map, DictService* dict) { return Migrate(map, dict, ClampTier); }
bool MigrateAmountMap(Map& map, DictService* dict) { return Migrate(map, dict, ClampAmount); }

}  // namespace RelicMetagameKey
