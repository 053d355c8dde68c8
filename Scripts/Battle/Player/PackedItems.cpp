/*
 * Lists what remains of the packed consumables by comparing the packed numbers with what the
 * inventory holds.
 */
#include "Battle/Player/PackedItems.h"

#include <algorithm>

#include "Battle/Player/PlayerInventory.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Data/IDataService.h"

std::vector<MetaInventoryRecord> PackedItems::Left(const PlayerInventory* inventory) {
    std::vector<MetaInventoryRecord> items;
    const auto& carried = GameManager::Instance().MetaCarriedFromWarehouse;
    if (!carried) return items;
    for (const auto& [type, packed] : *carried) {
        // Finds of the same type don't count: 3 packed and 5 held give 3, 3 packed and 1 held give
        // 1.
        const int left = inventory ? std::min(packed, inventory->GetCount(type)) : packed;
        if (left > 0) items.push_back({ItemMeta::GetInventoryId(type), left});
    }
    return items;
}
