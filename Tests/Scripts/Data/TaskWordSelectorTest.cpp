/*
 * Checks which words of a book are chosen for tasks, given what the player has done with them so
 * far. The fixture holds progress records and a set of words mastered elsewhere. Each test builds
 * a book, fills one or both of these, and calls the selector, which gets the records as pointers
 * and answers with pointers into the book. So the book and the records have to outlive the call
 * and the use of its result.
 */
#include <gtest/gtest.h>

#include "Data/IDataService.h"
#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/WordEntry.h"

namespace {

using Chosen = std::vector<std::string>;

// The size is read before the word is added, so ids count from 0 and equal the position in the
// list: in {"window", "cat"}, Mark(1, ...) is about "cat".
std::vector<WordEntry> Book(const std::vector<std::string>& words) {
    std::vector<WordEntry> book;
    for (const std::string& english : words) {
        book.push_back({.WordId = static_cast<int>(book.size()), .VocabId = 1, .English = english});
    }
    return book;
}

class TaskWords : public testing::Test {
protected:
    void Mark(int wordId, VocabProgressStatus status, const std::string& english = "") {
        _records.push_back({.WordId = wordId, .VocabId = 1, .English = english, .Status = status});
    }
    Chosen Select(const std::vector<WordEntry>& book, int count) {
        Chosen english;
        for (const WordEntry* word : TaskWordSelector::Select(book, Progress(), _mastered, count)) {
            english.push_back(word->English);
        }
        return english;
    }
    // The result points into _records. It is built anew for each call because a later Mark may
    // move the records in memory.
    TaskWordSelector::Progress Progress() const {
        TaskWordSelector::Progress progress;
        for (const auto& record : _records) progress.push_back(&record);
        return progress;
    }

    std::vector<VocabProgressRecord> _records;
    WordIdentity::Views _mastered;
};

TEST_F(TaskWords, NewWordsAreChosenFirstAndSortedByLength) {
    const auto book = Book({"window", "cat", "apple", "Dog", "sun"});
    Mark(1, VocabProgressStatus::Mastered);
    Mark(4, VocabProgressStatus::Wrong);
    Mark(2, VocabProgressStatus::NeverSeen);
    _mastered = {"dog"};
    // "apple" is marked NeverSeen and still counts as new, like "window" without a record. "Dog"
    // isn't new: "dog" in _mastered matches it in spite of the capital.
    EXPECT_EQ(Select(book, 2), (Chosen{"apple", "window"}));
    // Two new words aren't enough for three, so "sun", which was answered wrongly, is taken before
    // the mastered ones. Sorting by length then puts it first.
    EXPECT_EQ(Select(book, 3), (Chosen{"sun", "apple", "window"}));
    EXPECT_EQ(Select(book, 5), (Chosen{"cat", "Dog", "sun", "apple", "window"}));
    // The book has five words. Asking for six gives nothing at all, not a shorter list.
    EXPECT_EQ(Select(book, 6), Chosen{});
    EXPECT_EQ(Select(book, 0), Chosen{});
}

// Half of the words were mastered in another book already. They have to come up as well, once each.
TEST_F(TaskWords, ABookIsFinishedWhenEachOfItsWordsWasBeatenOnce) {
    std::vector<std::string> words;
    for (char c = 'a'; c <= 'x'; ++c) words.push_back(std::string("word") + c);
    const auto book = Book(words);
    for (size_t i = 0; i < words.size(); i += 2) _mastered.insert(words[i]);
    // 24 words from "worda" to "wordx" make 8 runs of 3. That is just enough if no run repeats a
    // word of an earlier one.
    for (size_t runs = 0; runs < words.size() / 3; ++runs) {
        const auto chosen = TaskWordSelector::Select(book, Progress(), _mastered, 3);
        for (const WordEntry* word : chosen) Mark(word->WordId, VocabProgressStatus::Mastered, word->English);
    }
    std::set<int> full;
    for (const auto& record : _records) full.insert(record.WordId);
    EXPECT_EQ(full.size(), words.size());
}

TEST_F(TaskWords, AWordDoesntGetTheProgressOfTheOneThatHadItsRow) {
    const auto book = Book({"window", "cat", "apple"});
    Mark(1, VocabProgressStatus::Mastered, "gone");
    Mark(2, VocabProgressStatus::Seen, "left");
    Mark(-1, VocabProgressStatus::Seen, "Window");
    // Records 1 and 2 carry the ids of "cat" and "apple" but other spellings, so both words stay
    // new. The record with id -1 finds "window" by its spelling, which makes that one the word
    // left out.
    EXPECT_EQ(Select(book, 2), (Chosen{"cat", "apple"}));
}

TEST_F(TaskWords, AReplacementIsNeverOneOfTheTasks) {
    const auto book = Book({"window", "cat", "apple"});
    Mark(1, VocabProgressStatus::Seen);
    const auto pick = [&](const WordIdentity::Set& exclude) {
        return TaskWordSelector::TryPickReplacement(book, Progress(), _mastered, exclude);
    };
    EXPECT_EQ(pick({"window"})->English, "apple");
    // Once both new words are excluded, "cat" is taken although it was seen before. Null comes
    // only when the whole book is excluded.
    EXPECT_EQ(pick({"window", "apple"})->English, "cat");
    EXPECT_EQ(pick({"window", "apple", "cat"}), nullptr);
}

}  // namespace
