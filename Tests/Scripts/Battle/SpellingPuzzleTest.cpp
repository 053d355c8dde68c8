/*
 * Checks how spelling puzzles hide letters and which answers they take. Build turns a word, a
 * share and a list of rivals into a puzzle with an answer, a template and blank positions;
 * MatchesAnswer, IsSolvedBy and AsWritten then deal with what was typed. As the choice of letters
 * varies, the tests repeat Build many times and check rules that must hold in every round. Some
 * tests use small tables, others go through the entries of the real dictionary.
 */
#include "Battle/Spelling/SpellingPuzzleGenerator.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <regex>
#include <set>

#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"

namespace {

// The counts follow the number of letters: "umbrella" has 8, so 8 × 0.35 = 2.8 gives 3 blanks and
// 8 × 0.5 gives 4. Very short words are hidden whole, as "ox" shows with 2 rather than 1. Digits
// and spaces do not count, so "123" has no blanks.
TEST(SpellingPuzzleTest, TheLengthOfAWordDecidesHowManyLettersAreHidden) {
    const struct {
        const char* english;
        int usual, mastery;
    } words[] = {
        {"", 0, 0},         {"123", 0, 0},       {"a", 1, 1},          {"ox", 2, 2},
        {"cat", 1, 1},      {"bird", 1, 2},      {"  apple ", 2, 2},   {"teacher", 2, 4},
        {"umbrella", 3, 4}, {"ice cream", 3, 4}, {"basketball", 4, 5}, {"Dragon Boat Festival", 6, 9},
        {"café", 1, 1},  // of the three letters that can be typed
    };
    for (const auto& word : words) {
        // Gathers the hidden positions of all rounds. A position missing after 200 rounds is taken
        // as one that can never be hidden.
        std::set<size_t> hidden;
        for (int round = 0; round < 200; ++round) {
            const auto usual = SpellingPuzzleGenerator::Build(word.english, 0.35f, false);
            const auto mastery = SpellingPuzzleGenerator::Build(word.english, 0.5f, true);
            EXPECT_EQ(usual.BlankCount(), word.usual) << word.english;
            EXPECT_EQ(mastery.BlankCount(), word.mastery) << word.english;
            EXPECT_EQ(usual.Answer, Text::Trim(word.english));
            // Stops the test on a mismatch, because the loop below reads both strings with the
            // same index.
            ASSERT_EQ(usual.Template.size(), usual.Answer.size());
            for (size_t i = 0; i < usual.Template.size(); ++i) {
                EXPECT_EQ(usual.Template[i], usual.IsBlank(i) ? '_' : usual.Answer[i]);
            }
            hidden.insert(usual.Blanks.begin(), usual.Blanks.end());
        }
        size_t letters = 0;
        // Setting the bit 0x20 folds capitals into small letters, so 'D' counts like 'd'. Spaces,
        // digits and the two bytes of 'é' stay outside a to z, which leaves 3 for "café".
        for (const char c : Text::Trim(word.english)) letters += (c | 0x20) >= 'a' && (c | 0x20) <= 'z';
        EXPECT_EQ(hidden.size(), letters) << word.english << ": each letter's turn comes, and nothing else's";
    }
}

// Case and regional spellings are forgiven, but an empty answer, a missing letter or a hyphen for
// a space is not. An s may stand for the z of "Organize", yet "surprize" for "surprise" shows that
// it does not work the other way round, and "sise" that not every z may be replaced.
TEST(SpellingPuzzleTest, AcceptsEveryCommonSpelling) {
    const struct {
        const char* built;
        const char* answer;
        bool matches;
    } cases[] = {
        {"APPLE", "apple", true},
        {"ice cream", "ice cream", true},
        {"ice-cream", "ice cream", false},
        {"", "", false},
        {"appl", "apple", false},
        {"gray", "grey", true},
        {"pyjamas", "pajamas", true},
        {"organise", "Organize", true},
        {"center", "centre", true},
        {"civilisation", "civilization", true},
        {"surprize", "surprise", false},
        {"size", "sise", false},
        {"kerb", "curb", true},
        {"advice", "advise", false},
        {"theatre", "theater", true},
        {"tap", "top", false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(SpellingPuzzleGenerator::MatchesAnswer(c.built, c.answer), c.matches) << c.built;
    }
}

// A word with a similar meaning must be ruled out by at least one visible letter. For "run" the
// template "r_n" would also fit "ran", so the "u" has to stay visible.
TEST(SpellingPuzzleTest, ThePuzzleFitsNoOtherWordOfTheSameMeaning) {
    // Both words of a pair need the same length, since the rival is read at every index of the
    // answer. The first one must also be in the book, as the result of its lookup is dereferenced.
    const struct {
        const char* english;
        const char* rival;
    } words[] = {{"run", "ran"},         {"ran", "run"},         {"them", "they"},
                 {"sent", "send"},       {"women", "woman"},     {"farther", "further"},
                 {"luggage", "baggage"}, {"enquiry", "inquiry"}, {"weekday", "workday"}};
    constexpr int College = 4;
    DictService dict;
    const std::vector<WordEntry>& book = dict.GetVocabEntries(College);
    for (const auto& word : words) {
        const auto rivals = SpellingRival::Of(*dict.FindByEnglish(College, word.english), book);
        const bool isAccepted = SpellingPuzzleGenerator::MatchesAnswer(word.rival, word.english);
        // A rival that does not pass as another spelling must be in the list, so its count may not
        // be 0. One that passes must not be listed once, because typing it is right anyway.
        EXPECT_NE(std::ranges::count(rivals, word.rival, &SpellingRival::English), isAccepted) << word.english;
        for (int round = 0; round < 200; ++round) {
            for (const float fraction : {0.35f, 0.5f}) {
                const auto puzzle = SpellingPuzzleGenerator::Build(word.english, fraction, fraction == 0.5f, rivals);
                bool fits = true;
                for (size_t i = 0; i < puzzle.Answer.size(); ++i) {
                    // The rival fits when it agrees with the answer at every visible position;
                    // blanks say nothing against it.
                    fits = fits && (puzzle.IsBlank(i) || puzzle.Answer[i] == word.rival[i]);
                }
                ASSERT_FALSE(fits && !isAccepted) << puzzle.Template << " is " << word.rival << ", too";
            }
        }
    }
}

// All letters of the shortest words are missing, so that only what is asked can tell them apart.
TEST(SpellingPuzzleTest, AnotherWordIsRightWhereNothingRulesItOut) {
    const struct {
        const char* asked;
        const char* written;
        // Being right is not mutual: "us" is taken for "we", but "we" is not taken for "us". The
        // two-letter words are hidden whole, so their templates cannot decide this.
        bool isRight;
    } cases[] = {
        {"we", "us", true},  {"us", "we", false}, {"be", "is", true},
        {"am", "is", false}, {"my", "me", false}, {"run", "ran", false},
    };
    DictService dict;
    for (const auto& c : cases) {
        const auto puzzle = SpellingPuzzleGenerator::Build(
            c.asked, 0.35f, false, SpellingRival::Of(*dict.FindByEnglish(1, c.asked), dict.GetVocabEntries(1)));
        // Whatever the rivals are, the word that was asked must solve its own puzzle.
        EXPECT_TRUE(puzzle.IsSolvedBy(c.asked)) << c.asked;
        EXPECT_EQ(puzzle.IsSolvedBy(c.written), c.isRight) << c.written << " for " << c.asked;
    }
}

TEST(SpellingPuzzleTest, ARightAnswerHasTheCapitalsOfItsWord) {
    const struct {
        const char* answer;
        const char* built;
        const char* written;
    } cases[] = {
        {"New Year", "new Year", "New Year"},
        {"T-shirt", "t-shirt", "T-shirt"},
        {"Organize", "organise", "Organise"},
        {"OK", "no", "No"},  // another word that is right, too
    };
    for (const auto& c : cases) {
        SpellingPuzzleGenerator::Puzzle puzzle = SpellingPuzzleGenerator::Build(c.answer, 0.35f, false);
        // Fixed blanks and a fixed alternative replace what Build chose, so the result does not
        // depend on chance. The first two letters count as typed: "organise" becomes "Organise"
        // and keeps its s, while "no" takes the capitals of the alternative "No" and not those of
        // "OK".
        puzzle.Blanks = {0, 1};
        puzzle.AlsoRight = {"No"};
        EXPECT_EQ(puzzle.AsWritten(c.built), c.written);
    }
}

// British English writes organise for organize.
TEST(SpellingPuzzleTest, AcceptsAnSForTheZOfEveryBooksWords) {
    // The whole word has to match. "organize" splits into "organi" and "e", which are joined again
    // with an s between them.
    const std::regex ending("(.+i)z(e|ed|er|ing|ation)");
    // Here the z belongs to the word itself. A book that gains another word of this sort needs it
    // added to the set, or the test fails.
    const std::set<std::string> onlyWithZ = {"downsize", "prize", "seize", "size"};
    DictService dict;
    int tested = 0;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        if (!VocabRegistry::IsPlayable(book.VocabId)) continue;
        for (const WordEntry& word : dict.GetVocabEntries(book.VocabId)) {
            std::smatch parts;
            if (!std::regex_match(word.English, parts, ending)) continue;
            const std::string withS = parts[1].str() + "s" + parts[2].str();
            EXPECT_EQ(SpellingPuzzleGenerator::MatchesAnswer(withS, word.English), !onlyWithZ.contains(word.English))
                << withS;
            ++tested;
        }
    }
    // Without this the test would also pass if the books were empty or the pattern matched
    // nothing.
    EXPECT_GT(tested, 30);
}

}  // namespace
