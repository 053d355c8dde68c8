// The buttons that make a weapon the main or the secondary one: it changes places with the present one, and all other
// relics stay where they are. Used by the details of an equipped relic and the lesson about them.
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace RelicWeaponSlotAssign {

using Words = std::vector<std::string>;  // the equipped ones, in their order

inline constexpr const char* SetMainButtonName = "RelicSetMainBtn";
inline constexpr const char* SetSecondaryButtonName = "RelicSetSecondaryBtn";
inline constexpr const char* SetMainLabel = "设为主武器";
inline constexpr const char* SetSecondaryLabel = "设为副武器";
inline constexpr const char* TeachOpenSecondaryChipTip = "左侧法宝条上带[副]的是副武器。点它打开详情。";
inline constexpr const char* TeachCoachTip =
    "再点「设为主武器」，把这件换成开火的主武器。所有<零件>都只对主武器起作用。";

bool ShowsAssignButtons(int equippedIndex, const Words& englishes);  // true for weapons

// The index to change places with; none for a part, and for a weapon that has this role already.
std::optional<int> TryResolveSetAsMain(const Words& englishes, int fromIndex);
std::optional<int> TryResolveSetAsSecondary(const Words& englishes, int fromIndex);
inline bool CanSetAsMain(int index, const Words& englishes) {
    return TryResolveSetAsMain(englishes, index).has_value();
}
inline bool CanSetAsSecondary(int index, const Words& englishes) {
    return TryResolveSetAsSecondary(englishes, index).has_value();
}

template <class T>
bool TrySwap(std::vector<T>& list, int a, int b) {
    const int count = static_cast<int>(list.size());
    if (a < 0 || b < 0 || a >= count || b >= count || a == b) return false;
    std::swap(list[static_cast<size_t>(a)], list[static_cast<size_t>(b)]);
    return true;
}

bool ShouldTeachSetMain(const Words& englishes);   // there are two weapons to choose from
int PreferTeachChipIndex(const Words& englishes);  // the secondary weapon, -1 without one

}  // namespace RelicWeaponSlotAssign
