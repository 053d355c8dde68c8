/*
 * Compares the mastered records of a book with the words that the book has now. Of collects the
 * two counts, and Share and Percent turn them into numbers for display.
 */
#include "Data/Words/VocabMastery.h"

#include <algorithm>

#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Math.h"

VocabMastery VocabMastery::Of(int vocabId) {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict || !VocabRegistry::GetCsvFileName(vocabId)) return {};
    // A record counts only if its row still holds the same word; after an edit of the book, the
    // row may be gone or hold another one. A record without an English is judged by its row alone.
    const auto isInBook = [dict](const VocabProgressRecord* record) {
        const WordEntry* word = WordIdentity::FindWord(dict, record->VocabId, record->WordId);
        return word && (record->English.empty() || word->Identity == record->English);
    };
    const auto mastered = data->QueryVocabProgress(vocabId, VocabProgressStatus::Mastered);
    return {.Mastered = static_cast<int>(std::ranges::count_if(mastered, isInBook)),
            .Total = static_cast<int>(dict->GetVocabEntries(vocabId).size())};
}

float VocabMastery::Share() const {
    // The clamp holds the share at 1 should there be more matching records than words.
    return Total > 0 ? Math::Clamp01(static_cast<float>(Mastered) / static_cast<float>(Total)) : 0.0f;
}

int VocabMastery::Percent() const {
    if (Total == 0) return 0;
    const int rounded = Math::RoundToInt(static_cast<float>(Mastered) * 100.0f / static_cast<float>(Total));
    // 299 of 300 is 99.67, which rounds to 100, so an unfinished book is held at 99.
    return Mastered < Total ? std::min(rounded, 99) : 100;
}
