// One word of a vocabulary book, and how its part-of-speech text is read.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Data/Words/PartOfSpeech.h"

// WordId means something only together with VocabId: it is the word's row in its book's file. Across saves and
// dictionary updates a word is known by its English (see WordIdentity).
struct WordEntry {
    int WordId = 0;
    int VocabId = 0;
    std::string English;   // trimmed, never empty in a loaded word
    std::string Identity;  // the same as WordIdentity compares it; empty unless the word was read from its book
    std::string Definition;
    std::string Phonetic;
    std::string PartOfSpeechRaw;  // as written in the book: "n./v."
    std::string PhraseExample;
    std::vector<PartOfSpeech> PartOfSpeechList;
};

namespace PartOfSpeechParser {

// Each once, in order of appearance; what isn't known is left out.
std::vector<PartOfSpeech> Parse(std::string_view raw);

}  // namespace PartOfSpeechParser
