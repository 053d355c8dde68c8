/*
 * Answers questions about a list of equipped words, leaving it to RelicDeliveryRules to say which
 * are weapons. To learn whether a move matters, take EnglishesOf before and after it and pass both
 * to FiringPairChanged.
 */
#include "Word/RelicCapacityReorder.h"

#include "Engine/Base/Text.h"
#include "Word/RelicDeliveryRules.h"

namespace RelicCapacityReorder {

Words EnglishesOf(const std::vector<RunRelicItem>& items) {
    Words englishes;
    for (const RunRelicItem& item : items) englishes.push_back(item.English);
    return englishes;
}

// Weapons are compared by word and not by index, so sliding a part past them changes nothing, but
// swapping the first two weapons does.
bool FiringPairChanged(const Words& before, const Words& after) {
    const auto weapon = [](const Words& englishes, int ordinal) {
        const int index = RelicDeliveryRules::IndexOfNthDelivery(englishes, ordinal);
        return index >= 0 ? englishes[static_cast<size_t>(index)] : "";
    };
    const auto differs = [&](int ordinal) {
        return !Text::EqualsIgnoringCase(weapon(before, ordinal), weapon(after, ordinal));
    };
    return differs(1) || differs(2);
}

int PreferredUnequipIndex(const Words& englishes) {
    const auto part =
        std::ranges::find_if(englishes, [](const auto& word) { return RelicDeliveryRules::IsPartWord(word); });
    if (part != englishes.end()) return static_cast<int>(part - englishes.begin());
    // From the third on, weapons don't fire.
    const int count = static_cast<int>(englishes.size());
    // Reached only without a part. One word gives -1, two give 0, so that the other remains, and
    // five give 4.
    return count < 2 ? -1 : count == 2 ? 0 : count - 1;
}

}  // namespace RelicCapacityReorder
