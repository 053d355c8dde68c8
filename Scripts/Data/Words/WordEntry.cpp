/*
 * Reads the part-of-speech text of a word by cutting it into pieces and looking each one up in a
 * table of abbreviations.
 */
#include "Data/Words/WordEntry.h"

#include <algorithm>

#include "Engine/Base/Text.h"

namespace {

struct Abbreviation {
    std::string_view key;
    PartOfSpeech value;
};
// Keys are in lower case and without dots, because Parse lowers each piece and cuts at the dots.
// Several keys may share a value: "abbr" and "title" count as nouns, "det" as an adjective.
constexpr Abbreviation Map[] = {
    {"n", PartOfSpeech::Noun},           {"noun", PartOfSpeech::Noun},        {"abbr", PartOfSpeech::Noun},
    {"title", PartOfSpeech::Noun},       {"v", PartOfSpeech::Verb},           {"verb", PartOfSpeech::Verb},
    {"vt", PartOfSpeech::Verb},          {"vi", PartOfSpeech::Verb},          {"aux", PartOfSpeech::Verb},
    {"modal", PartOfSpeech::Verb},       {"adj", PartOfSpeech::Adj},          {"adjective", PartOfSpeech::Adj},
    {"det", PartOfSpeech::Adj},          {"adv", PartOfSpeech::Adv},          {"adverb", PartOfSpeech::Adv},
    {"prep", PartOfSpeech::Prep},        {"preposition", PartOfSpeech::Prep}, {"conj", PartOfSpeech::Conj},
    {"conjunction", PartOfSpeech::Conj}, {"pron", PartOfSpeech::Pron},        {"pronoun", PartOfSpeech::Pron},
    {"num", PartOfSpeech::Num},          {"number", PartOfSpeech::Num},       {"art", PartOfSpeech::Art},
    {"article", PartOfSpeech::Art},      {"int", PartOfSpeech::Int},          {"interjection", PartOfSpeech::Int},
};

}  // namespace

std::vector<PartOfSpeech> PartOfSpeechParser::Parse(std::string_view raw) {
    std::vector<PartOfSpeech> parts;
    // "n./v." gives the pieces "n" and "v", so Noun and Verb. A slash, a dot, a space or a
    // semicolon all separate, in any mix.
    for (const std::string& piece : Text::SplitClean(raw, "./、 ;")) {
        const auto found = std::ranges::find(Map, Text::Lower(piece), &Abbreviation::key);
        // Duplicates are checked by value and not by text: "vt./vi." gives Verb once. A text with
        // no known piece gives an empty list.
        if (found == std::end(Map) || std::ranges::count(parts, found->value)) continue;
        parts.push_back(found->value);
    }
    return parts;
}
