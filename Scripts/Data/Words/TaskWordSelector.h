// Chooses the words of a run's tasks: new words first, then words that were seen or answered wrongly, then words that
// were mastered in another book only, so that this book can be finished as well, and last the ones mastered in this
// book.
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

// `count` words in task order; empty when the book has fewer.
std::vector<const WordEntry*> Select(const std::vector<WordEntry>& entries, const Progress& thisVocabProgress,
                                     const WordIdentity::Views& globallyMasteredEnglish, int count);
void PutInTaskOrder(std::vector<const WordEntry*>& words);  // the shortest first

// Another word for a task; null when all words are excluded.
const WordEntry* TryPickReplacement(const std::vector<WordEntry>& entries, const Progress& thisVocabProgress,
                                    const WordIdentity::Views& globallyMasteredEnglish,
                                    const WordIdentity::Set& excludeEnglish);

// The identities of all words that were mastered in any book, or of the words of these records.
WordIdentity::Views CollectMasteredEnglish(IDataService* data, DictService* dict);
WordIdentity::Views CollectEnglish(const Progress& records, DictService* dict);

}  // namespace TaskWordSelector
