// What the dictionary says about a relic's word, in brackets: 【/kæt/】【猫】【n.】. No entry = the word isn't in it.
#pragma once

#include <string>
#include <string_view>

struct WordEntry;

namespace RelicWordInfoLine {

std::string Bracket(std::string_view text);  // "【-】" for a blank one
std::string ComposeHead(const WordEntry* entry);
std::string ComposeExample(const WordEntry* entry);
std::string Compose(const WordEntry* entry);  // both, in two lines

// --- With tags ---
// Brackets for a label: lines end between them only.
std::string Unbroken(std::string_view brackets);
std::string Unbroken(std::string_view brackets, int tier);  // in its tier's colour
// The English word, larger and bold, for texts in which its meaning follows.
std::string Headword(std::string_view english);
std::string Headword(std::string_view english, int tier);  // in a light tone of its tier's colour
// Two lines, the English first; what it means is brighter than the rest.
std::string ComposePreviewWord(const WordEntry* entry);

}  // namespace RelicWordInfoLine
