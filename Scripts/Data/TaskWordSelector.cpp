/*
 * Resolves the mastered records of each registered book to their English identities and gathers
 * these in a set, so that a word mastered in two books counts once.
 */
#include "Data/TaskWordSelector.h"

#include "Data/VocabRegistry.h"
#include "Data/WordIdentity.h"

std::set<std::string> TaskWordSelector::CollectMasteredEnglish(IDataService* data, DictService* dict) {
    std::set<std::string> mastered;
    if (!data) return mastered;
    for (const VocabMeta& vocab : VocabRegistry::AllVocabs()) {
        for (const auto* record : data->QueryVocabProgress(vocab.VocabId, VocabProgressStatus::Mastered)) {
            std::string english = WordIdentity::Resolve(*record, dict);
            if (!english.empty()) mastered.insert(std::move(english));
        }
    }
    return mastered;
}
