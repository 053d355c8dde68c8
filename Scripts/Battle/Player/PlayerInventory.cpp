/*
 * Holds counted stacks in the backpack, while the quick bar holds just item types that point at
 * them. AddSingle, SetQuickSlot and Take change the data silently; their callers finish with
 * TellChange, which tidies the quick bar and raises the event. That split lets a whole starter
 * loadout go in with one announcement. Use takes a piece out first and then hands the type to the
 * potion effects.
 */
#include "Battle/Player/PlayerInventory.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerPotionEffects.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Engine/Scene/SceneNode.h"

namespace {

// Works for the backpack and the quick bar alike, as both are arrays of optionals. Returns end()
// when all places are taken.
template <class Slots>
auto FindFree(Slots& slots) {
    return std::ranges::find_if(slots, [](const auto& slot) { return !slot; });
}

}  // namespace

void PlayerInventory::OnCreate() { Node().GetOrAdd<PlayerPotionEffects>(); }

// --- What is there ---

std::optional<PlayerInventory::Stack> PlayerInventory::GetBackpackSlot(int index) const {
    return index >= 0 && index < BackpackSize ? _backpack[static_cast<size_t>(index)] : std::nullopt;
}

std::optional<ItemType> PlayerInventory::GetQuickBarItem(int slot) const {
    return slot >= 0 && slot < QuickBarSize ? _quickBar[static_cast<size_t>(slot)] : std::nullopt;
}

int PlayerInventory::GetCount(ItemType type) const {
    for (const auto& stack : _backpack) {
        if (stack && stack->type == type) return stack->count;
    }
    return 0;
}

// Quick slots whose item has run out are emptied before the event, so listeners don't find a slot
// that names something the player no longer has.
void PlayerInventory::TellChange() {
    for (auto& item : _quickBar) {
        if (item && GetCount(*item) == 0) item.reset();
    }
    OnInventoryChanged();
}

// --- Getting ---

void PlayerInventory::AddCount(ItemType type, int count) {
    // Gold bags leave here, before AddSingle, so they don't take up a backpack slot.
    if (type == ItemType::GoldBag) return AddGold(count);
    for (int i = 0; i < count; ++i) {
        if (!AddSingle(type)) continue;
        TellChange();
        OnItemPickedUp(type);
        // Runs after the piece is in the backpack, since a type with a count of 0 is refused. If
        // it finds a free slot, OnInventoryChanged is raised a second time.
        AssignToFreeQuickSlot(type);
    }
}

void PlayerInventory::ApplyStarterLoadout(const std::vector<StarterItemStack>& stacks,
                                          const std::optional<QuickBar>& quickBar) {
    for (const StarterItemStack& stack : stacks) {
        for (int i = 0; i < stack.Count; ++i) {
            if (stack.Type == ItemType::GoldBag) {
                AddGold(1);
            } else if (AddSingle(stack.Type)) {
                OnItemPickedUp(stack.Type);
            }
        }
    }
    // Must follow the loop above: SetQuickSlot refuses a type that isn't in the backpack yet. A
    // packed type that found no room therefore stays off the bar.
    for (int slot = 0; quickBar && slot < QuickBarSize; ++slot) {
        if (const auto& type = (*quickBar)[static_cast<size_t>(slot)]) SetQuickSlot(*type, slot);
    }
    TellChange();
}

// Looks for a stack of the same type before it takes a free slot. This keeps each type in one
// stack, which GetCount and Take rely on when they stop at the first match. A stack has no upper
// limit, so a full backpack still accepts more of a type it holds.
bool PlayerInventory::AddSingle(ItemType type) {
    const auto holdsIt = [type](const auto& stack) { return stack && stack->type == type; };
    auto slot = std::ranges::find_if(_backpack, holdsIt);
    if (slot == _backpack.end()) slot = FindFree(_backpack);
    if (slot == _backpack.end()) {
        FloatingLabel::Create(&Node(), "背包已满！", {.lifetimeSeconds = 2.0f, .fontSize = 18.0f});
        return false;
    }
    if (!*slot) *slot = Stack{type, 0};
    ++(*slot)->count;
    return true;
}

void PlayerInventory::AddGold(int bags) {
    if (bags <= 0) return;
    const int gold = ItemMeta::GoldBagAmount * bags;
    GameManager::Instance().RunGold += gold;
    GameEvents::RaiseRunResourcesChanged();
    FloatingLabel::Create(&Node(), fmt::format("+{}金币", gold), {.lifetimeSeconds = 1.5f, .fontSize = 20.0f});
}

// --- The quick bar ---

void PlayerInventory::AssignToFreeQuickSlot(ItemType type) {
    // A type that is already on the bar keeps the slot the player gave it.
    if (std::ranges::find(_quickBar, type) != _quickBar.end()) return;
    const auto free = FindFree(_quickBar);
    if (free != _quickBar.end()) AssignToQuickBar(type, static_cast<int>(free - _quickBar.begin()));
}

void PlayerInventory::AssignToQuickBar(ItemType type, int slot) {
    if (SetQuickSlot(type, slot)) TellChange();
}

bool PlayerInventory::SetQuickSlot(ItemType type, int slot) {
    if (slot < 0 || slot >= QuickBarSize || GetCount(type) == 0) return false;
    // Clears the type's old slot first, so that it stays on the bar once. With A and B in slots 0
    // and 1, putting A into slot 1 leaves slot 0 empty and drops B from the bar; the two don't
    // swap.
    std::ranges::replace(_quickBar, std::optional(type), std::nullopt);
    _quickBar[static_cast<size_t>(slot)] = type;
    return true;
}

// --- Using ---

bool PlayerInventory::Use(ItemType type) {
    // A revival potion works by itself when the player falls.
    if (type == ItemType::RevivalPotion || !Take(type)) return false;
    // The effect begins before the change is announced, so listeners already see its result.
    _effects->Begin(type);
    TellChange();
    return true;
}

bool PlayerInventory::UseQuickSlot(int slot) {
    const auto type = GetQuickBarItem(slot);
    return type && Use(*type);
}

bool PlayerInventory::TryConsume(ItemType type) {
    if (!Take(type)) return false;
    TellChange();
    return true;
}

// Removes one piece and leaves the announcement to the caller. The last piece empties the slot;
// the other stacks don't move up, and the gap is filled by the next new type.
bool PlayerInventory::Take(ItemType type) {
    for (auto& stack : _backpack) {
        if (!stack || stack->type != type) continue;
        if (--stack->count == 0) stack.reset();
        return true;
    }
    return false;
}
