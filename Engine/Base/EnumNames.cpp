#include "Engine/Base/EnumNames.h"

#include "Engine/Base/Text.h"

namespace EnumNames::detail {

// "… Values = {ItemType::None, (ItemType)1, ItemType::Apple, …}]": a value without a member is a cast number.
std::vector<Member> Read(std::string_view description) {
    constexpr std::string_view Start = "Values = {", End = "}]";
    std::vector<Member> members;
    const size_t start = description.find(Start);
    if (start == description.npos) return members;
    description.remove_prefix(start + Start.size());
    description.remove_suffix(End.size());

    for (int value = Lowest; value < Lowest + Count; ++value) {
        const size_t end = description.find(", ");
        const std::string_view entry = description.substr(0, end);
        const std::string_view name = entry.substr(entry.find_last_of(":)") + 1);
        const bool isNumber = name.starts_with('-') || (name.front() >= '0' && name.front() <= '9');
        if (!isNumber) members.push_back({value, name});
        if (end == description.npos) break;
        description.remove_prefix(end + 2);
    }
    return members;
}

std::string NameOf(const std::vector<Member>& members, int value) {
    for (const Member& member : members) {
        if (member.value == value) return std::string(member.name);
    }
    return std::to_string(value);
}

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
