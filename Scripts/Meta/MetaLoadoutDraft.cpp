/*
 * Holds the draft of a run's quick slots and checks it against the warehouse. TryAssignToSlot
 * changes a slot only after its checks pass, WhatIsMissing repeats the stock check later, and
 * CommitToRun moves the items without checking, so ask WhatIsMissing right before it. An item type
 * lies in one slot at most, and the other methods build on that.
 */
#include "Meta/MetaLoadoutDraft.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Player/PackedItems.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"

// A slot without a type equals no type, so it adds nothing.
int MetaLoadoutDraft::GetAllocatedCount(ItemType type) const {
    int count = 0;
    for (const SlotAssignment& slot : _slots) count += slot.ItemType == type ? slot.Count : 0;
    return count;
}

// With 5 in the warehouse and 3 in the draft, 2 are left. If the stock has fallen below the draft,
// the result is 0, not negative.
int MetaLoadoutDraft::GetAvailableCount(ItemType type, IDataService& data) const {
    return std::max(0, data.GetMetaInventoryCount(ItemMeta::GetInventoryId(type)) - GetAllocatedCount(type));
}

std::string MetaLoadoutDraft::TryAssignToSlot(int slotIndex, ItemType type, int quantity, IDataService& data) {
    if (slotIndex < 0 || slotIndex >= QuickSlotCount) return "无效的快捷栏槽位。";
    SlotAssignment& slot = _slots[static_cast<size_t>(slotIndex)];
    // Zero or less empties the slot and counts as success, whatever the type.
    if (quantity <= 0) return slot = {}, "";
    for (int i = 0; i < QuickSlotCount; ++i) {
        if (i != slotIndex && !GetSlot(i).IsEmpty() && GetSlot(i).ItemType == type) {
            return fmt::format("该物品已在快捷栏第 {} 格，请先调整该格。", i + 1);
        }
    }
    // The whole stock is free for this slot: no other slot holds the type, and what this one holds
    // is replaced. With 5 in stock and 3 already here, 5 are accepted.
    const int free = data.GetMetaInventoryCount(ItemMeta::GetInventoryId(type));
    if (free <= 0) return "仓库中该物品已全部装入快捷栏。";
    if (free < quantity) return fmt::format("数量超出仓库可用数量（当前可用 {}）。", free);
    slot = {type, quantity};
    return "";
}

// Comparing slot by slot is enough, as no two slots share a type.
std::string MetaLoadoutDraft::WhatIsMissing(IDataService& data) const {
    for (const SlotAssignment& slot : _slots) {
        if (slot.IsEmpty() || data.GetMetaInventoryCount(ItemMeta::GetInventoryId(*slot.ItemType)) >= slot.Count) {
            continue;
        }
        return fmt::format("仓库中 {} 数量不足，请重新装配快捷栏。", ItemMeta::GetName(*slot.ItemType));
    }
    return "";
}

void MetaLoadoutDraft::CommitToRun(IDataService& data) const {
    GameManager& game = GameManager::Instance();
    // Both start empty, so nothing of an earlier run's slots remains; a slot left empty in the
    // draft stays empty in the run.
    game.StarterQuickBar.emplace();
    game.MetaCarriedFromWarehouse.emplace();
    for (size_t i = 0; i < _slots.size(); ++i) {
        const SlotAssignment& slot = _slots[i];
        if (slot.IsEmpty()) continue;
        data.AddMetaInventoryCount(ItemMeta::GetInventoryId(*slot.ItemType), -slot.Count);
        game.StarterItemStacks.push_back({*slot.ItemType, slot.Count});
        (*game.StarterQuickBar)[i] = slot.ItemType;
        (*game.MetaCarriedFromWarehouse)[*slot.ItemType] = slot.Count;
    }
    data.GetOrCreatePlayerData().Unfinished.Items = PackedItems::Left(nullptr);
}
