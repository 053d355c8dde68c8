/*
 * Turns the fragments that a run pays into one line of bracketed groups, and breaks such a line to
 * fit a given width. Format adds up the settlement lines by name and writes each sum as a "<…>"
 * group; Wrap cuts the text into tokens again and puts as many on a line as fit. The brackets let
 * Wrap keep a group whole although it has a space inside.
 */
#include "Battle/Hud/Windows/FragmentText.h"

#include <algorithm>

#include "Data/RunSettlementRules.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Text.h"

namespace {

constexpr std::string_view Gap = "  ";   // between two groups on a line
constexpr float CharacterWidth = 0.82f;  // of the font size
constexpr float SmallestFontSize = 8.0f;

// Groups in angle brackets stay whole, one without its closing bracket up to the text's end.
std::vector<std::string_view> ParseFragmentTokens(std::string_view text) {
    std::vector<std::string_view> tokens;
    while (true) {
        text.remove_prefix(std::min(text.find_first_not_of("\t\n\r "), text.size()));
        if (text.empty()) return tokens;
        const bool isGroup = text.front() == '<';
        // A plain word also ends at '<', so "a<b c>" gives "a" and "<b c>".
        const size_t end = isGroup ? text.find('>') : text.find_first_of(" \n\r<");
        const size_t length = end == text.npos ? text.size() : isGroup ? end + 1 : end;
        tokens.push_back(text.substr(0, length));
        text.remove_prefix(length);
    }
}

}  // namespace

std::string FragmentText::Format(const std::vector<RelicFragmentSettleLine>& lines) {
    struct Reward {
        std::string name;
        int fragments;
    };
    std::vector<Reward> rewards;
    for (const RelicFragmentSettleLine& line : lines) {
        const std::string& name = line.English.empty() ? line.RelicKey : line.English;
        if (line.Fragments <= 0 || name.empty()) continue;
        // The case of letters doesn't count, and the spelling met first is the one shown.
        const auto known = std::ranges::find_if(
            rewards, [&name](const Reward& reward) { return Text::EqualsIgnoringCase(reward.name, name); });
        if (known == rewards.end()) rewards.push_back({name, line.Fragments});
        else known->fragments += line.Fragments;
    }

    std::string text;
    for (const auto& [name, fragments] : rewards) {
        if (!text.empty()) text += Gap;
        text += "<" + name + "碎片 x" + std::to_string(fragments) + ">";
    }
    return text;
}

std::string FragmentText::Wrap(std::string_view text, float fontSize, float width) {
    // At font size 20 a character counts as 16.4 wide, so a width of 200 gives 12 characters to a
    // line.
    const float characters = width / std::max(SmallestFontSize, CharacterWidth * fontSize);
    const auto lineLength = static_cast<size_t>(std::max(1, Math::FloorToInt(characters)));
    std::string wrapped;
    size_t length = 0;  // of the present line
    for (const std::string_view token : ParseFragmentTokens(text)) {
        const size_t tokenLength = Text::Length16(token);
        // A token longer than the line isn't split. It gets a line to itself, and the check of
        // length keeps an empty line from coming before it.
        if (length > 0 && length + Gap.size() + tokenLength > lineLength) {
            wrapped += '\n';
            length = 0;
        } else if (length > 0) {
            wrapped += Gap;
            length += Gap.size();
        }
        wrapped += token;
        length += tokenLength;
    }
    return wrapped.empty() ? std::string(text) : wrapped;
}
