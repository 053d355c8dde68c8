// One word of a vocabulary book, and how its part-of-speech text is read.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Data/Words/PartOfSpeech.h"

// WordId is the word's row in the file of book VocabId. It changes when the book is edited, so saves find a word by its
// English (see WordIdentity).
struct WordEntry {
    int WordId = 0;
    int VocabId = 0;
    std::string English;   // trimmed, never empty in a loaded word
    std::string Identity;  // WordIdentity::Normalize(English), set by the loader
    std::string Definition;
    std::string Phonetic;
    std::string PartOfSpeechRaw;  // as written in the book: "n./v."
    std::string PhraseExample;
    std::vector<PartOfSpeech> PartOfSpeechList;
};

namespace PartOfSpeechParser {

// Each part of speech once, in order of appearance. Unknown ones are left out.
std::vector<PartOfSpeech> Parse(std::string_view raw);

}  // namespace PartOfSpeechParser
