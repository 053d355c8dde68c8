// The names of enumeration members, as they stand in the code: they are keys in the save file and in object names.
// Works for every `enum class` without a table:
//
//     EnumNames::Of(ItemType::HintScroll)            // "HintScroll"
//     EnumNames::Parse<ItemType>("HintScroll")       // ItemType::HintScroll, or none
//     for (ItemType type : EnumNames::Members<ItemType>()) …
//     static_assert(EnumNames::HasEachRow(Items, &Item::type));  // Items[i] is the row of member i
//
// The names come from the compiler, which is asked for all values from -1 to 254 at once. Members outside of that range
// have no name.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace EnumNames {

inline constexpr int Lowest = -1;
inline constexpr int Count = 256;

namespace detail {

struct Member {
    int value;
    std::string_view name;
};
// Picks the names out of the compiler's description of a list of values.
std::vector<Member> Read(std::string_view description);

// "Item::Apple" gives "Apple". A value without a member is a cast number, "(Item)12", and gives none.
constexpr std::string_view NameIn(std::string_view entry) {
    const std::string_view name = entry.substr(entry.find_last_of(":)") + 1);
    return name.front() == '-' || (name.front() >= '0' && name.front() <= '9') ? std::string_view() : name;
}
template <class E, E Value>
constexpr bool HasName() {
    std::string_view description = __PRETTY_FUNCTION__;
    description.remove_suffix(1);
    return !NameIn(description.substr(description.rfind("= ") + 2)).empty();
}

template <class E, E... Values>
const char* Describe() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... Offsets>
std::string_view DescribeAll(std::integer_sequence<int, Offsets...>) {
    return Describe<E, static_cast<E>(Lowest + Offsets)...>();
}
template <class E, class Condition, int... Values>
constexpr bool HoldsForEach(Condition holds, std::integer_sequence<int, Values...>) {
    return ((!HasName<E, static_cast<E>(Values)>() || holds(static_cast<E>(Values))) && ...);
}
// An enumeration that was only declared has no names: including the header that lists its members is easily forgotten.
template <class E>
constexpr bool HasAnyName() {
    return !HoldsForEach<E>([](E) { return false; }, std::make_integer_sequence<int, 8>());
}
template <class E>
const std::vector<Member>& MembersOf() {
    static_assert(HasAnyName<E>(), "include the header that lists the members");
    static const std::vector<Member> members = Read(DescribeAll<E>(std::make_integer_sequence<int, Count>()));
    return members;
}

std::string NameOf(const std::vector<Member>& members, int value);
const Member* FindName(const std::vector<Member>& members, std::string_view name);
const Member* FindNameIgnoringCase(const std::vector<Member>& members, std::string_view name);

}  // namespace detail

// A value without a member gives its number in decimals.
template <class E>
std::string Of(E value) {
    return detail::NameOf(detail::MembersOf<E>(), static_cast<int>(value));
}
template <class E>
bool IsMember(E value) {
    for (const detail::Member& member : detail::MembersOf<E>()) {
        if (member.value == static_cast<int>(value)) return true;
    }
    return false;
}

// Exact case.
template <class E>
std::optional<E> Parse(std::string_view name) {
    const detail::Member* member = detail::FindName(detail::MembersOf<E>(), name);
    return member ? std::optional(static_cast<E>(member->value)) : std::nullopt;
}
template <class E>
std::optional<E> ParseIgnoringCase(std::string_view name) {
    const detail::Member* member = detail::FindNameIgnoringCase(detail::MembersOf<E>(), name);
    return member ? std::optional(static_cast<E>(member->value)) : std::nullopt;
}

// Whether a table has one row for each member, in their order, which begins with 0.
template <class Row, class E, size_t Count>
constexpr bool HasEachRow(const Row (&rows)[Count], E Row::*member) {
    for (size_t i = 0; i < Count; ++i) {
        if (rows[i].*member != static_cast<E>(i)) return false;
    }
    return !detail::HasName<E, static_cast<E>(Count)>();
}

// Whether something holds for each member that isn't negative.
template <class E, class Condition>
constexpr bool HoldsForEach(Condition holds) {
    return detail::HoldsForEach<E>(holds, std::make_integer_sequence<int, Lowest + Count>());
}

// All members, by value.
template <class E>
std::vector<E> Members() {
    std::vector<E> values;
    for (const detail::Member& member : detail::MembersOf<E>()) values.push_back(static_cast<E>(member.value));
    return values;
}

}  // namespace EnumNames
