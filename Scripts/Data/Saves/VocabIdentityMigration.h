// Gives saved records the word ids of the present books. A word's id is its row in the book, which changes when the
// book is edited, so the records are matched by their English.
#pragma once

#include <string_view>

#include "Data/Words/WordRecords.h"

class DictService;

namespace VocabIdentityMigration {

// True when anything changed. Records of words that a book no longer has are kept.
bool RemapProgress(WordRecords<VocabProgressRecord>& progress, DictService* dict);
bool RemapWrongs(WordRecords<WrongWordRecord>& wrongs, DictService* dict);

// The word's row in the present book; the stored row when the book doesn't have the word.
int MapWordId(DictService* dict, int vocabId, int storedWordId, std::string_view storedEnglish,
              std::string_view identity);

}  // namespace VocabIdentityMigration
