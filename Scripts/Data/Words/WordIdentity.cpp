/*
 * Makes the text by which words are matched and finds it for saved records. The stored English
 * comes first; the book's row is only the fallback for records that have none, through FindWord.
 */
#include "Data/Words/WordIdentity.h"

#include "Data/IDataService.h"
#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"

namespace WordIdentity {

std::string Normalize(std::string_view english) { return Text::Lower(Text::Trim(english)); }

bool EqualsEnglish(std::string_view a, std::string_view b) {
    const std::string identity = Normalize(a);
    // Without the check for empty, two blank texts would count as the same word.
    return !identity.empty() && identity == Normalize(b);
}

std::string_view Resolve(const VocabProgressRecord& record, DictService* dict) {
    // Returned as stored, without normalizing, since a view can't own a new text. Records must
    // therefore hold their English already normalized.
    if (!record.English.empty()) return record.English;
    const WordEntry* word = FindWord(dict, record.VocabId, record.WordId);
    return word ? std::string_view(word->Identity) : "";
}

std::string Resolve(int vocabId, int wordId, std::string_view storedEnglish, DictService* dict) {
    // This one returns its own copy, so it can normalize any stored text; one of blanks only also
    // falls back to the row.
    std::string identity = Normalize(storedEnglish);
    if (!identity.empty()) return identity;
    const WordEntry* word = FindWord(dict, vocabId, wordId);
    return word ? word->Identity : "";
}

const WordEntry* FindWord(DictService* dict, int vocabId, int wordId) {
    if (!dict || wordId < 0 || !VocabRegistry::GetCsvFileName(vocabId)) return nullptr;
    return dict->GetWord(vocabId, wordId);
}

}  // namespace WordIdentity
