// The consumables that the player packs into the four quick slots of a run, out of the warehouse. Nothing leaves the
// warehouse before the run begins; what is left of it afterwards returns.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "Core/ItemType.h"

class IDataService;

class MetaLoadoutDraft {
public:
    static constexpr int QuickSlotCount = 4;

    struct SlotAssignment {
        std::optional<::ItemType> ItemType;
        int Count = 0;
        bool IsEmpty() const { return !ItemType || Count <= 0; }
    };
    const SlotAssignment& GetSlot(int index) const { return _slots[static_cast<size_t>(index)]; }
    int GetAllocatedCount(ItemType type) const;
    int GetAvailableCount(ItemType type, IDataService& data) const;
    // Replaces what the slot holds. Returns the reason when it can't; empty = done.
    std::string TryAssignToSlot(int slotIndex, ItemType type, int quantity, IDataService& data);

    std::string WhatIsMissing(IDataService& data) const;  // tells which item the warehouse lacks; empty = none
    void CommitToRun(IDataService& data) const;           // takes it out and hands it to the run

private:
    std::array<SlotAssignment, QuickSlotCount> _slots;
};
