// A word's identity: its English, trimmed and lower-cased. Saves and books are matched by it, because a word's numeric
// id is only its row in the present book. An empty text means that a record has none.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_set>

#include "Engine/Base/Text.h"

class DictService;
struct VocabProgressRecord;
struct WordEntry;

namespace WordIdentity {

using Set = std::unordered_set<std::string, Text::Hash, std::equal_to<>>;
// For thousands of identities without copying them. Valid as long as the records and books that they point into.
using Views = std::unordered_set<std::string_view, Text::Hash>;

std::string Normalize(std::string_view english);
bool EqualsEnglish(std::string_view a, std::string_view b);  // false when either is blank

// The identity of the stored English or, when a record has none, of the word that the book has in its row.
std::string_view Resolve(const VocabProgressRecord& record, DictService* dict);  // valid until the next change
std::string Resolve(int vocabId, int wordId, std::string_view storedEnglish, DictService* dict);

// The book's word; null without a dictionary. Doesn't ask the dictionary about books without words: it would log a
// warning for each of the thousands of records that a damaged save may have for them.
const WordEntry* FindWord(DictService* dict, int vocabId, int wordId);

}  // namespace WordIdentity
