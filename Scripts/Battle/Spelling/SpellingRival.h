// Another word of the book that a player may write into a puzzle, because the Chinese of both says nearly the same: ran
// into r_n when run is asked.
#pragma once

#include <string>
#include <vector>

struct WordEntry;

struct SpellingRival {
    std::string English;
    bool IsRightToo = false;  // nothing that is asked tells the two apart: "us" is also 我们

    // Only words as long as this one; two spellings of one word are no rivals.
    static std::vector<SpellingRival> Of(const WordEntry& word, const std::vector<WordEntry>& book);
};
