// Turns a word into a puzzle with missing letters, and judges what a player made of it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Battle/Spelling/SpellingRival.h"

namespace SpellingPuzzleGenerator {

struct Puzzle {
    std::string Answer;    // the word without blanks around it
    std::string Template;  // the answer with "_" for each missing letter
    // Where the missing letters are, from left to right: an underscore of the word itself is none.
    std::vector<size_t> Blanks;
    std::vector<std::string> AlsoRight;  // other words that fit and mean what is asked; hardly ever any

    int BlankCount() const { return static_cast<int>(Blanks.size()); }
    bool IsBlank(size_t position) const;
    bool IsSolvedBy(std::string_view built) const;
    // What solves it, with the capitals of the word that it is: "tv" becomes "TV".
    std::string AsWritten(std::string_view built) const;
};

// Only letters from A to Z are ever missing: no other can be typed. The fraction is the share of missing letters in
// words of five and more; the extra blank makes words of four harder. What is left of the word fits none of its rivals,
// unless all its letters are missing.
Puzzle Build(std::string_view english, float longWordBlankFraction, bool shortWordExtraBlank,
             const std::vector<SpellingRival>& rivals = {});

// Capitals don't count, and of two common spellings either is right.
bool MatchesAnswer(std::string_view built, std::string_view answer);

}  // namespace SpellingPuzzleGenerator
