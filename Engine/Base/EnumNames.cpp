#include "Engine/Base/EnumNames.h"

#include "Engine/Base/Text.h"

namespace EnumNames::Detail {

// "… Values = {ItemType::None, (ItemType)1, ItemType::Apple, …}": a value without a member is a cast number.
std::vector<Member> Read(std::string_view description) {
    constexpr std::string_view Start = "Values = ";
    std::vector<Member> members;
    size_t at = description.find(Start);
    if (at == description.npos) return members;
    description.remove_prefix(at + Start.size() + 1);
    description = description.substr(0, description.find_first_of("}>"));

    for (int value = Lowest; value < Lowest + Count; ++value) {
        const size_t end = description.find(", ");
        const std::string_view entry = description.substr(0, end);
        if (!entry.starts_with('(')) members.push_back({value, entry.substr(entry.rfind(':') + 1)});
        if (end == description.npos) break;
        description.remove_prefix(end + 2);
    }
    return members;
}

std::string NameOf(const std::vector<Member>& members, int value) {
    for (const Member& member : members) {
        if (member.Value == value) return std::string(member.Name);
    }
    return std::to_string(value);
}

const Member* FindName(const std::vector<Member>& members, std::string_view name) {
    for (const Member& member : members) {
        if (member.Name == name) return &member;
    }
    return nullptr;
}

const Member* FindNameIgnoringCase(const std::vector<Member>& members, std::string_view name) {
    for (const Member& member : members) {
        if (Text::EqualsIgnoringCase(member.Name, name)) return &member;
    }
    return nullptr;
}

}  // namespace EnumNames::Detail
