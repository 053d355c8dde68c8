// Brings saved progress onto the word ids of the books in use. A word's id is its row, and rows move whenever a book is
// edited; its English stays.
#pragma once

#include <string_view>

#include "Data/Words/WordRecords.h"

class DictService;

namespace VocabIdentityMigration {

// They tell whether anything changed. Words that a book no longer has keep their records.
bool RemapProgress(WordRecords<VocabProgressRecord>& progress, DictService* dict);
bool RemapWrongs(WordRecords<WrongWordRecord>& wrongs, DictService* dict);

// The row in which the book has the word today, or the stored one.
int MapWordId(DictService* dict, int vocabId, int storedWordId, std::string_view storedEnglish,
              std::string_view identity);

}  // namespace VocabIdentityMigration
