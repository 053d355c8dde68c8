// Moving relics along the capacity bar. Their order decides which weapons fire, so this is how a player changes them.
// Used by the loadout's bar, the backpack's and the lessons about both.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "Core/RunRecords.h"
#include "Engine/Base/Math.h"

namespace RelicCapacityReorder {

using Words = std::vector<std::string>;  // the equipped ones, in their order

// An insertion point lies before the entry with its number; the list's length means after the last. Nothing moves to
// just before or just after itself.
inline bool WouldMove(int from, int insertAt) { return from >= 0 && insertAt != from && insertAt != from + 1; }

template <class T>
bool TryMove(std::vector<T>& list, int from, int insertAt) {
    const int count = static_cast<int>(list.size());
    insertAt = Math::Clamp(insertAt, 0, count);
    if (from >= count || !WouldMove(from, insertAt)) return false;
    const auto moved = list.begin() + from, target = list.begin() + insertAt;
    if (from < insertAt) {
        std::rotate(moved, moved + 1, target);
    } else {
        std::rotate(target, moved, moved + 1);
    }
    return true;
}

// Where to insert what is dropped on an entry: after it if the point lies in its lower half in a vertical list, or in
// its right half in a horizontal one.
inline int ToInsertIndex(int hoverIndex, bool insertAfter) {
    return hoverIndex >= 0 && insertAfter ? hoverIndex + 1 : std::max(0, hoverIndex);
}
inline bool IsInsertAfter(Vector2 localPoint, const Rect& localRect, bool vertical) {
    return vertical ? localPoint.y < localRect.y + localRect.height * 0.5f : localPoint.x > 0.0f;
}

Words EnglishesOf(const std::vector<RunRelicItem>& items);

// Whether the main or the secondary weapon is another one now.
bool FiringPairChanged(const Words& before, const Words& after);

// --- The lessons about capacity ---

inline constexpr const char* ExpandButtonName = "ExpandBtn";
inline constexpr const char* ExpandConfirmRootName = "RelicCapacityExpandConfirm";
inline constexpr const char* ExpandConfirmOkName = "确认扩展";
inline constexpr const char* ExtraEmptySegmentName = "Seg_ExtraEmpty";

inline constexpr const char* CapConceptTip = "这里的长条是容量条：每个法宝按字母数占格。空余格子才能再装备新法宝。";
inline constexpr const char* CapUnequipTip = "点容量条上的色块可以把法宝卸下来、腾出容量。先把高亮这件卸下试试。";
inline constexpr const char* CapGoldExpandTip = "右侧按钮可以用本局金币解锁更多容量。点「扩展容量」，再确认花费金币。";
inline constexpr const char* CapGoldConfirmTip = "点「确认扩展」花掉本局金币，容量立刻变多。";
inline constexpr const char* CapGoldEmptyTip = "看，可扩展容量条多出了空格——现在可以装备更大、更多的法宝了。";

// The relic that the lesson lets the player take off; -1 without any, or if it is the only weapon.
int PreferredUnequipIndex(const Words& englishes);
// The gold that the lesson gives the player to buy cells.
inline int GoldShortfallForExpandTeach(int runGold, int nextCost) {
    return nextCost > 0 ? std::max(0, nextCost - std::max(0, runGold)) : 0;
}

}  // namespace RelicCapacityReorder
