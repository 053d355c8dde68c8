// What the dictionary says about a relic's word, in brackets: 【/kæt/】【猫】【n.】. No entry = the word isn't in it.
#pragma once

#include <string>
#include <string_view>

struct WordEntry;

namespace RelicWordInfoLine {

std::string Bracket(std::string_view text);  // "【-】" for a blank one
std::string ComposeHead(const WordEntry* entry);
std::string ComposeExample(const WordEntry* entry);
std::string Compose(const WordEntry* entry);             // both, in two lines
std::string ComposePreviewWord(const WordEntry* entry);  // two lines, the English first

}  // namespace RelicWordInfoLine
