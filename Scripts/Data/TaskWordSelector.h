// Chooses the words of a run's tasks.
#pragma once

#include <set>
#include <string>

class DictService;
class IDataService;

namespace TaskWordSelector {

// The identities of all words that were mastered in any book.
std::set<std::string> CollectMasteredEnglish(IDataService* data, DictService* dict);

}  // namespace TaskWordSelector
