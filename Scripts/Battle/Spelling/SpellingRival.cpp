#include "Battle/Spelling/SpellingRival.h"

#include <algorithm>

#include "Data/Words/SpellingVariants.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"

namespace {

using Senses = std::vector<std::string>;

// The parts of a meaning, with a mark in place of each note in brackets: 是（用于I之后）；成为 has 是 and 成为.
Senses Split(std::string_view meaning, std::string_view noteMark) {
    constexpr std::string_view Opening = "（", Closing = "）";
    std::string plain;
    while (true) {
        const size_t opening = meaning.find(Opening), closing = meaning.find(Closing, std::min(opening, meaning.size()));
        plain += meaning.substr(0, opening);
        if (closing == meaning.npos) break;
        plain += noteMark;
        meaning.remove_prefix(closing + Closing.size());
    }
    return Text::SplitClean(plain, "；，");
}

// Without 的 and 地 at the end: 生气的 and 生气 mean the same to a player who looks for a word.
std::string_view Core(std::string_view sense) {
    for (const std::string_view ending : {"的", "地"}) {
        if (sense.size() > ending.size() && sense.ends_with(ending)) return sense.substr(0, sense.size() - ending.size());
    }
    return sense;
}

template <class Read>
bool Share(const Senses& a, const Senses& b, Read read) {
    return std::ranges::any_of(
        a, [&](const std::string& sense) { return std::ranges::find(b, read(sense), read) != b.end(); });
}

}  // namespace

std::vector<SpellingRival> SpellingRival::Of(const WordEntry& word, const std::vector<WordEntry>& book) {
    const Senses asked = Split(word.Definition, "*"), meant = Split(word.Definition, "");
    std::vector<SpellingRival> rivals;
    for (const WordEntry& other : book) {
        if (other.English.size() != word.English.size()) continue;
        const Senses senses = Split(other.Definition, "");
        if (!Share(meant, senses, Core) || SpellingVariants::AreSameWord(other.English, word.English)) continue;
        const auto whole = [](std::string_view sense) { return sense; };
        rivals.push_back({.English = other.English, .IsRightToo = Share(asked, senses, whole)});
    }
    return rivals;
}
