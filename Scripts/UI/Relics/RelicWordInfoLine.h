// What the dictionary says about a relic's word, in brackets: 【/kæt/】【猫】【n.】.
#pragma once

#include <string>
#include <string_view>

struct WordEntry;

namespace RelicWordInfoLine {

std::string Bracket(std::string_view text);  // "【-】" for a blank one
std::string ComposeExample(const WordEntry* entry);
std::string ComposePreviewWord(const WordEntry* entry);  // two lines, the English first

}  // namespace RelicWordInfoLine
