// What the player carries through a battle besides relics: stacks of consumables, and a quick bar that names four kinds of
// them. RelicBag holds the relics, PlayerPotionEffects does what a consumable does. RunEnding reads and
// saves what has to return to the warehouse.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"

enum class ItemType;
class PlayerPotionEffects;
struct StarterItemStack;

class PlayerInventory : public Component {
public:
    static constexpr int BackpackSize = 30, QuickBarSize = 4;
    using QuickBar = std::array<std::optional<ItemType>, QuickBarSize>;
    struct Stack {
        ItemType type{};
        int count = 0;
    };

    Event<> OnInventoryChanged;
    Event<ItemType> OnItemPickedUp;

    // --- What is there ---
    std::optional<Stack> GetBackpackSlot(int index) const;
    std::optional<ItemType> GetQuickBarItem(int slot) const;
    int GetCount(ItemType type) const;

    // --- Getting ---
    void Add(ItemType type) { AddCount(type, 1); }
    void AddCount(ItemType type, int count);  // gold bags turn into run gold
    // Adds what was packed for the run, and raises OnInventoryChanged once, at the end.
    void ApplyStarterLoadout(const std::vector<StarterItemStack>& stacks, const std::optional<QuickBar>& quickBar);
    void AssignToQuickBar(ItemType type, int slot);  // a kind that isn't there can't be assigned

    // --- Using; false when nothing was used ---
    bool Use(ItemType type);
    bool UseQuickSlot(int slot);
    bool TryConsume(ItemType type);  // takes one away, without its effect

    void OnCreate() override;

private:
    bool AddSingle(ItemType type);  // false when there is no room
    void AddGold(int bags);
    void AssignToFreeQuickSlot(ItemType type);
    bool SetQuickSlot(ItemType type, int slot);
    bool Take(ItemType type);
    void TellChange();

    std::array<std::optional<Stack>, BackpackSize> _backpack;  // each type once
    QuickBar _quickBar;                                        // each type once
    Neighbour<PlayerPotionEffects> _effects{*this};
};
