/*
 * Works out whose place a weapon would take if the player made it the main or secondary one. It
 * only returns indices; the list stays as it is.
 */
#include "Word/RelicWeaponSlotAssign.h"

#include "Word/RelicDeliveryRules.h"

namespace {

using RelicWeaponSlotAssign::Words;

// Empty if nobody holds that place, if the weapon holds it already, or if fromIndex isn't a
// weapon. With weapons at 0, 2 and 3, asking for 3 gives 0 as main and 2 as secondary.
std::optional<int> HolderToReplace(const Words& englishes, int fromIndex, int ordinal) {
    const int holder = RelicDeliveryRules::IndexOfNthDelivery(englishes, ordinal);
    if (holder < 0 || holder == fromIndex) return {};
    if (!RelicWeaponSlotAssign::ShowsAssignButtons(fromIndex, englishes)) return {};
    return holder;
}

}  // namespace

namespace RelicWeaponSlotAssign {

bool ShowsAssignButtons(int equippedIndex, const Words& englishes) {
    return equippedIndex >= 0 && equippedIndex < static_cast<int>(englishes.size()) &&
           RelicDeliveryRules::IsDeliveryWord(englishes[static_cast<size_t>(equippedIndex)]);
}

std::optional<int> TryResolveSetAsMain(const Words& englishes, int fromIndex) {
    return HolderToReplace(englishes, fromIndex, 1);
}

std::optional<int> TryResolveSetAsSecondary(const Words& englishes, int fromIndex) {
    return HolderToReplace(englishes, fromIndex, 2);
}

bool ShouldTeachSetMain(const Words& englishes) { return PreferTeachChipIndex(englishes) >= 0; }
// The second weapon is the nearest one that isn't main yet. With fewer than two weapons this is
// -1, which also turns the lesson off.
int PreferTeachChipIndex(const Words& englishes) { return RelicDeliveryRules::IndexOfNthDelivery(englishes, 2); }

}  // namespace RelicWeaponSlotAssign
