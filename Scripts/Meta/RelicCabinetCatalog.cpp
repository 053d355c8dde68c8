/*
 * Gathers the mastered words of all vocabulary books as relic entries and tells whether one of
 * them can be raised. Both functions reduce each progress record to a word identity, which is also
 * the key for its tier and fragments. CollectMastered builds and sorts the full list, while
 * HasAnyUpgradeable stops at the first hit and builds none.
 */
#include "Meta/RelicCabinetCatalog.h"

#include <algorithm>

#include "Core/RelicUpgradeEconomy.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Word/RelicCapacityRules.h"

namespace {

// Sorts small keys with pointers: comparing and moving thousands of whole entries takes longer than a frame.
std::vector<RelicCabinetEntry> Sorted(std::vector<RelicCabinetEntry> entries) {
    // Tuples compare from left to right: false sorts before true, hence the negated CanUpgrade,
    // then come letter cost and key. The keys are views into the entries, which must stay
    // unchanged until the sort is done.
    std::vector<std::tuple<bool, int, std::string_view, RelicCabinetEntry*>> places;
    places.reserve(entries.size());
    for (RelicCabinetEntry& entry : entries) {
        places.emplace_back(!entry.CanUpgrade(), RelicCapacityRules::LetterCost(entry.English), entry.RelicKey, &entry);
    }
    std::ranges::sort(places);
    std::vector<RelicCabinetEntry> sorted;
    sorted.reserve(entries.size());
    for (const auto& place : places) sorted.push_back(std::move(*std::get<RelicCabinetEntry*>(place)));
    return sorted;
}

}  // namespace

// Judges by the stored figures, so call Refresh first if tier or fragments may have changed.
bool RelicCabinetEntry::CanUpgrade() const { return RelicUpgradeEconomy::CanAffordUpgrade(Tier, Fragments); }

void RelicCabinetEntry::Refresh(IDataService& data) {
    Tier = data.GetRelicMetagameTier(RelicKey);
    Fragments = data.GetRelicFragmentCount(RelicKey);
}

std::vector<RelicCabinetEntry> RelicCabinetCatalog::CollectMastered(IDataService& data, DictService* dict) {
    std::vector<RelicCabinetEntry> entries;
    WordIdentity::Views known;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        for (const auto* record : data.QueryVocabProgress(book.VocabId, VocabProgressStatus::Mastered)) {
            const std::string_view identity = WordIdentity::Resolve(*record, dict);
            // A word mastered in two books gives one entry, made from the first book. The set
            // holds views, so the text behind them has to stay in place until the loops end.
            if (identity.empty() || !known.insert(identity).second) continue;
            const WordEntry* word = WordIdentity::FindWord(dict, book.VocabId, record->WordId);
            // If the record's id finds no word, the spelling is tried in the same book. If that
            // fails too, or there is no dictionary, Word stays null and the identity serves as the
            // English text.
            if (!word && dict) word = dict->FindByEnglish(book.VocabId, identity);
            RelicCabinetEntry& entry =
                entries.emplace_back(RelicCabinetEntry{.English = word ? word->English : std::string(identity),
                                                       .RelicKey = std::string(identity),
                                                       .Word = word});
            entry.Refresh(data);
        }
    }
    return Sorted(std::move(entries));
}

// Doesn't filter out repeated words: a second look at one can't change the answer.
bool RelicCabinetCatalog::HasAnyUpgradeable(IDataService* data, DictService* dict) {
    if (!data) return false;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        for (const auto* record : data->QueryVocabProgress(book.VocabId, VocabProgressStatus::Mastered)) {
            const std::string_view key = WordIdentity::Resolve(*record, dict);
            if (key.empty()) continue;
            // The tier is only looked up for words with fragments, which are few.
            const int fragments = data->GetRelicFragmentCount(key);
            if (fragments > 0 && RelicUpgradeEconomy::CanAffordUpgrade(data->GetRelicMetagameTier(key), fragments)) {
                return true;
            }
        }
    }
    return false;
}
