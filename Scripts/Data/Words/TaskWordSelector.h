// Chooses the words of a run's tasks: new words first, then those seen or answered wrongly, mastered ones only when
// nothing else is left. A word counts as mastered when it was mastered in any book; those that only other books have
// marked come before the rest, so that every book can be finished.
#pragma once

#include <string>
#include <vector>

#include "Data/Words/WordIdentity.h"

class DictService;
class IDataService;
struct VocabProgressRecord;
struct WordEntry;

namespace TaskWordSelector {

using Progress = std::vector<const VocabProgressRecord*>;

// `count` words in task order; none when the book has fewer.
std::vector<const WordEntry*> Select(const std::vector<WordEntry>& entries, const Progress& thisVocabProgress,
                                     const WordIdentity::Views& globallyMasteredEnglish, int count);
void PutInTaskOrder(std::vector<const WordEntry*>& words);  // the shortest first

// Another word for a task; none when every word is to be avoided.
const WordEntry* TryPickReplacement(const std::vector<WordEntry>& entries, const Progress& thisVocabProgress,
                                    const WordIdentity::Views& globallyMasteredEnglish,
                                    const WordIdentity::Set& excludeEnglish);

// The identities of all words that were mastered in any book, or of those that these records are about.
WordIdentity::Views CollectMasteredEnglish(IDataService* data, DictService* dict);
WordIdentity::Views CollectEnglish(const Progress& records, DictService* dict);

}  // namespace TaskWordSelector
