/*
 * Chooses which letters of a word are missing and compares what was filled in with the words that
 * count as right. Build draws random blanks until no rival fits into the rest, and gives up after
 * a fixed number of tries. The rivals that still fit then become further answers if they are right
 * too. Judging goes through FindWord, which both IsSolvedBy and AsWritten use, so they agree on
 * the word that was meant.
 */
#include "Battle/Spelling/SpellingPuzzleGenerator.h"

#include <algorithm>

#include "Core/Letters.h"
#include "Data/Words/SpellingVariants.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"

namespace {

constexpr char BlankMark = '_';
constexpr int AllMissingUpTo = 2;  // letters
constexpr int ShortUpTo = 4;
constexpr float LeastFraction = 0.2f, LargestFraction = 0.8f;
constexpr int Tries = 100;  // to find blanks that fit no rival; if there are any, at least every sixth choice has them

// Bytes of letters beyond plain A to Z fail both ranges, so a blank is always exactly one byte of
// the word.
bool CanBeTyped(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// Counts typeable letters only: "ice cream" has 8, and a fraction of 0.35 gives 2.8, so 3 are
// missing. With the extra blank a word of four loses 2 letters instead of 1. The upper bound of
// the fraction leaves at least one letter standing in long words.
int CountMissing(int letters, float longWordFraction, bool shortWordExtra) {
    if (letters <= AllMissingUpTo) return letters;
    if (letters <= ShortUpTo) return shortWordExtra && letters == ShortUpTo ? 2 : 1;
    const float fraction = Math::Clamp(longWordFraction, LeastFraction, LargestFraction);
    return std::max(1, Math::RoundToInt(fraction * static_cast<float>(letters)));
}

// Whether another word could be written into the puzzle.
bool Fits(const SpellingPuzzleGenerator::Puzzle& puzzle, const SpellingRival& rival) {
    // Equal sizes also keep the index below within both words. With "run" as the answer, "ran"
    // fits r_n but not _un, where the u is given.
    if (rival.English.size() != puzzle.Answer.size()) return false;
    const std::string other = Text::Lower(rival.English), answer = Text::Lower(puzzle.Answer);
    for (size_t i = 0; i < answer.size(); ++i) {
        if (other[i] != answer[i] && !puzzle.IsBlank(i)) return false;
    }
    return true;
}

// Which of the right words it is; none when it is wrong.
const std::string* FindWord(const SpellingPuzzleGenerator::Puzzle& puzzle, std::string_view built) {
    const auto matches = [built](const std::string& word) {
        return SpellingPuzzleGenerator::MatchesAnswer(built, word);
    };
    if (matches(puzzle.Answer)) return &puzzle.Answer;
    const auto also = std::ranges::find_if(puzzle.AlsoRight, matches);
    return also != puzzle.AlsoRight.end() ? &*also : nullptr;
}

}  // namespace

bool SpellingPuzzleGenerator::Puzzle::IsBlank(size_t position) const {
    return std::ranges::binary_search(Blanks, position);
}

bool SpellingPuzzleGenerator::Puzzle::IsSolvedBy(std::string_view built) const {
    return FindWord(*this, built) != nullptr;
}

std::string SpellingPuzzleGenerator::Puzzle::AsWritten(std::string_view built) const {
    // Only for an answer that IsSolvedBy accepts, since the word found is used unchecked. For
    // "April" with the first and fourth letters missing, "april" gets its capital A back and keeps
    // its i.
    const std::string& word = *FindWord(*this, built);
    std::string written(built);
    for (const size_t blank : Blanks) {
        if (word[blank] == Letters::Upper(word[blank])) written[blank] = Letters::Upper(written[blank]);
    }
    return written;
}

SpellingPuzzleGenerator::Puzzle SpellingPuzzleGenerator::Build(std::string_view english, float longWordBlankFraction,
                                                               bool shortWordExtraBlank,
                                                               const std::vector<SpellingRival>& rivals) {
    Puzzle puzzle;
    puzzle.Answer = puzzle.Template = Text::Trim(english);
    std::vector<size_t> letters;
    for (size_t i = 0; i < puzzle.Answer.size(); ++i) {
        if (CanBeTyped(puzzle.Answer[i])) letters.push_back(i);
    }

    const auto missing =
        static_cast<size_t>(CountMissing(static_cast<int>(letters.size()), longWordBlankFraction, shortWordExtraBlank));
    const auto fits = [&puzzle](const SpellingRival& rival) { return Fits(puzzle, rival); };
    for (int tries = 0; tries < Tries; ++tries) {
        Random::Shuffle(letters);
        puzzle.Blanks.assign(letters.begin(), letters.begin() + static_cast<std::ptrdiff_t>(missing));
        // Sorted before the rivals are tested, because IsBlank does a binary search.
        std::ranges::sort(puzzle.Blanks);
        if (std::ranges::none_of(rivals, fits)) break;
    }
    // Adds nothing if the loop above ended early, as no rival fits then. It matters when each try
    // failed, for instance in a word of two letters, where everything is missing and any rival
    // fits.
    for (const SpellingRival& rival : rivals) {
        if (rival.IsRightToo && fits(rival)) puzzle.AlsoRight.push_back(rival.English);
    }
    for (const size_t blank : puzzle.Blanks) puzzle.Template[blank] = BlankMark;
    return puzzle;
}

bool SpellingPuzzleGenerator::MatchesAnswer(std::string_view built, std::string_view answer) {
    // An empty text solves nothing, not even an empty answer. Spellings of different lengths never
    // match: "color" is no answer to "colour", whose row has six cells.
    if (built.empty() || Text::Length16(built) != Text::Length16(answer)) return false;
    return Text::Lower(built) == Text::Lower(answer) || SpellingVariants::AreSameWord(built, answer);
}
