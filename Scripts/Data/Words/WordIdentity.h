// What a word is called across saves and dictionary updates: its English, trimmed and lower-cased. Its numeric id is
// only its row in the present book. An empty text is no identity.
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
// Thousands at once, without a copy of each: good for as long as where they were read.
using Views = std::unordered_set<std::string_view, Text::Hash>;

std::string Normalize(std::string_view english);
bool EqualsEnglish(std::string_view a, std::string_view b);  // false when either is blank

// The stored English decides; the dictionary answers for records that have none.
std::string_view Resolve(const VocabProgressRecord& record, DictService* dict);  // good until the next change
std::string Resolve(int vocabId, int wordId, std::string_view storedEnglish, DictService* dict);

// A book's word, none without a dictionary. Doesn't bother the dictionary with books that have no words: saves may
// list thousands of them, and it would complain about each.
const WordEntry* FindWord(DictService* dict, int vocabId, int wordId);

}  // namespace WordIdentity
