/*
 * Sorts a book's words into four groups by need and draws from them in that order, at random
 * within a group. Select and TryPickReplacement share Classify, so a replacement follows the same
 * priorities as the first choice. The Collect functions build the set of words mastered in any
 * book that both take as input.
 */
#include "Data/Words/TaskWordSelector.h"

#include <algorithm>
#include <array>
#include <set>

#include "Data/IDataService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"

namespace {

using Words = std::vector<const WordEntry*>;

// A book's words by how well the player knows them, each group in book order. The same word may stand in several books,
// and each book keeps its own record of it: `masteredElsewhere` are those without a mastered record in this book.
struct Groups {
    // The groups hold pointers into the book's entries, so the entries must outlive them.
    Words neverSeen, seen, masteredElsewhere, mastered;

    std::array<Words*, 4> ByNeed() { return {&neverSeen, &seen, &masteredElsewhere, &mastered}; }
};

// A set of words, made of progress records. Records are matched by their English, and by their row only when they have
// none: the book may have another word in that row now.
class KnownWords {
public:
    // A record with an English is never matched by row. If it says row 5 and "apple", but the book
    // now has "pear" there, "pear" doesn't count as known.
    void Add(const VocabProgressRecord& record) {
        std::string english = WordIdentity::Normalize(record.English);
        if (english.empty()) _rows.insert(record.WordId);
        else _english.insert(std::move(english));
    }
    // `english` must be the normalized text of `word`; the caller has it already, so it isn't
    // worked out again for each set.
    bool Has(const WordEntry& word, const std::string& english) const {
        return _english.contains(english) || _rows.contains(word.WordId);
    }

private:
    std::set<int> _rows;
    WordIdentity::Set _english;
};

Groups Classify(const std::vector<WordEntry>& entries, const TaskWordSelector::Progress& progress,
                const WordIdentity::Views& globallyMastered) {
    KnownWords seen, mastered;
    for (const VocabProgressRecord* record : progress) {
        if (record->Status == VocabProgressStatus::Mastered) mastered.Add(*record);
        else if (record->Status != VocabProgressStatus::NeverSeen) seen.Add(*record);
    }

    Groups groups;
    for (const WordEntry& word : entries) {
        const std::string english = WordIdentity::Normalize(word.English);
        if (english.empty()) continue;
        // The first match decides. This book's own mastered words are tested before the global
        // set, which may contain them too and would otherwise put them into masteredElsewhere. A
        // word that was seen here but mastered in another book goes to masteredElsewhere, behind
        // the words that are still unknown everywhere.
        Words& group = mastered.Has(word, english)          ? groups.mastered
                       : globallyMastered.contains(english) ? groups.masteredElsewhere
                       : seen.Has(word, english)            ? groups.seen
                                                            : groups.neverSeen;
        group.push_back(&word);
    }
    return groups;
}

}  // namespace

Words TaskWordSelector::Select(const std::vector<WordEntry>& entries, const Progress& thisVocabProgress,
                               const WordIdentity::Views& globallyMasteredEnglish, int count) {
    if (count <= 0) return {};
    Groups groups = Classify(entries, thisVocabProgress, globallyMasteredEnglish);
    Words chosen;
    for (Words* group : groups.ByNeed()) {
        // Shuffling each group by itself keeps the order of the groups. With groups of 4, 3, 5 and
        // 2 words and a count of 10, the first 7 are certain and 3 of the next 5 are drawn.
        Random::Shuffle(*group);
        chosen.insert(chosen.end(), group->begin(), group->end());
    }
    // This must come before the resize, which would fill a list that is too short with null
    // pointers.
    if (chosen.size() < static_cast<size_t>(count)) return {};
    chosen.resize(static_cast<size_t>(count));
    // Sorting comes after the cut; sorted earlier, the cut would favour short words instead of
    // needed ones.
    PutInTaskOrder(chosen);
    return chosen;
}

void TaskWordSelector::PutInTaskOrder(Words& words) {
    // Words of equal length are ordered by their row, so the random draw doesn't show in the order
    // of the tasks.
    std::ranges::sort(words, {},
                      [](const WordEntry* word) { return std::pair(Text::Length16(word->English), word->WordId); });
}

// Moves on to the next group only when each word of the present one is excluded. `excludeEnglish`
// must hold normalized texts, because the words are normalized before they are looked up in it.
const WordEntry* TaskWordSelector::TryPickReplacement(const std::vector<WordEntry>& entries,
                                                      const Progress& thisVocabProgress,
                                                      const WordIdentity::Views& globallyMasteredEnglish,
                                                      const WordIdentity::Set& excludeEnglish) {
    Groups groups = Classify(entries, thisVocabProgress, globallyMasteredEnglish);
    for (Words* group : groups.ByNeed()) {
        Random::Shuffle(*group);
        const auto found = std::ranges::find_if(*group, [&excludeEnglish](const WordEntry* word) {
            return !excludeEnglish.contains(WordIdentity::Normalize(word->English));
        });
        if (found != group->end()) return *found;
    }
    return nullptr;
}

WordIdentity::Views TaskWordSelector::CollectMasteredEnglish(IDataService* data, DictService* dict) {
    // The empty first argument leaves the book open, so the records of all books are asked for.
    return data ? CollectEnglish(data->QueryVocabProgress({}, VocabProgressStatus::Mastered), dict)
                : WordIdentity::Views();
}

WordIdentity::Views TaskWordSelector::CollectEnglish(const Progress& records, DictService* dict) {
    WordIdentity::Views words;
    words.reserve(records.size());
    for (const auto* record : records) {
        if (!VocabRegistry::GetMeta(record->VocabId)) continue;  // a book that only later versions have
        // A record without an English needs the dictionary to name its word. Without one, or when
        // its row has no word, the text is empty and the record is left out.
        const std::string_view english = WordIdentity::Resolve(*record, dict);
        if (!english.empty()) words.insert(english);
    }
    return words;
}
