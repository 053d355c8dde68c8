/*
 * Maps typographic and full-width characters to single ASCII ones through a small table.
 * NormalizeForLatinFont sends each character through ReplaceChar, and those without a row pass
 * unchanged.
 */
#include "UI/TmpTextHelper.h"

#include "Engine/Base/Text.h"

namespace {

struct Replacement {
    std::u32string_view characters;
    char by;
};
constexpr Replacement Replacements[] = {
    {U"\u00A0\u3000\uFEFF⏱⏲▼", ' '},
    {U"–—", '-'},
    {U"‘’", '\''},
    {U"“”「」", '"'},
    {U"•◆◇●★☆✦✧", '*'},
    {U"…。", '.'},
    {U"■", '#'},
    {U"▲", '^'},
    {U"▶》", '>'},
    {U"◀《", '<'},
    {U"✓", 'v'},
    {U"✗", 'x'},
    {U"、，", ','},
    {U"【", '['},
    {U"】", ']'},
    {U"！", '!'},
    {U"（", '('},
    {U"）", ')'},
    {U"：", ':'},
    {U"；", ';'},
    {U"？", '?'},
};

}  // namespace

char32_t TmpTextHelper::ReplaceChar(char32_t character) {
    // ASCII needs no search, as the table has no such characters.
    if (character < 0x80) return character;
    for (const Replacement& row : Replacements) {
        if (row.characters.find(character) != row.characters.npos) return static_cast<char32_t>(row.by);
    }
    return character;
}

std::string TmpTextHelper::NormalizeForLatinFont(std::string_view text) {
    std::string normal;
    // Enough for valid UTF-8: a replacement is one byte and takes the place of a longer sequence.
    normal.reserve(text.size());
    for (const char32_t character : Text::Characters(text)) Text::Append(normal, ReplaceChar(character));
    return normal;
}
