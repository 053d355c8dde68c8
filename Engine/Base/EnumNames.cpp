/*
 * Turns the compiler's text about a list of enum values into pairs of value and name, and looks
 * them up in both directions. Read cuts the list at its commas and gives its entries the values
 * from Lowest upward; the lookups then walk that vector from the front, so the lowest value wins.
 */
#include "Engine/Base/EnumNames.h"

#include <cstdio>
#include <cstdlib>

#include "Engine/Base/Text.h"

namespace {

// Ends the program: without names, the next save would lose the player's words and skills.
[[noreturn]] void Refuse(std::string_view description) {
    std::fprintf(stderr, "EnumNames can't read this compiler's description: %.*s\n",
                 static_cast<int>(description.size()), description.data());
    std::abort();
}

}  // namespace

namespace EnumNames::detail {

// "… Values = {ItemType::None, (ItemType)1, ItemType::Apple, …}]". Clang writes <> instead of {}.
std::vector<Member> Read(std::string_view description) {
    constexpr std::string_view Start = "Values = ";
    // The list opens with one character, { or <, and the text closes with two, }] or >].
    constexpr size_t Bracket = 1, End = 2;  // characters
    const std::string_view whole = description;
    const size_t start = description.find(Start);
    if (start == description.npos) Refuse(whole);
    description.remove_prefix(start + Start.size() + Bracket);
    description.remove_suffix(End);
    std::vector<Member> members;

    // An entry's position alone gives its value, so nameless ones are counted too: "(E)-1,
    // E::None, E::Apple" gives None 0 and Apple 1.
    for (int value = Lowest; value < Lowest + Count; ++value) {
        const size_t end = description.find(", ");
        const std::string_view name = NameIn(description.substr(0, end));
        // The name is a view into the description, which must outlive the vector;
        // __PRETTY_FUNCTION__ lives as long as the program.
        if (!name.empty()) members.push_back({value, name});
        if (end == description.npos) break;
        description.remove_prefix(end + 2);
    }
    if (members.empty()) Refuse(whole);
    return members;
}

std::string NameOf(const std::vector<Member>& members, int value) {
    for (const Member& member : members) {
        if (member.value == value) return std::string(member.name);
    }
    return std::to_string(value);
}

// The result points into the vector and is valid only as long as that is unchanged.
const Member* FindName(const std::vector<Member>& members, std::string_view name) {
    for (const Member& member : members) {
        if (member.name == name) return &member;
    }
    return nullptr;
}

const Member* FindNameIgnoringCase(const std::vector<Member>& members, std::string_view name) {
    for (const Member& member : members) {
        if (Text::EqualsIgnoringCase(member.name, name)) return &member;
    }
    return nullptr;
}

}  // namespace EnumNames::detail
