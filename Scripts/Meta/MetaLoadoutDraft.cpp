#include "Meta/MetaLoadoutDraft.h"

#include <algorithm>

#include "Battle/Player/PlayerInventory.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/EnumNames.h"

void MetaLoadoutDraft::ReturnCarriedToWarehouse(const PlayerInventory* inventory) {
    auto& carried = GameManager::Instance().MetaCarriedFromWarehouse;
    IDataService* data = DataServiceLocator::Data();
    if (!carried || !data) return;
    data->SaveTogether([&] {
        for (const auto& [type, packed] : *carried) {
            const int left = inventory ? std::min(packed, inventory->GetCount(type)) : packed;
            if (left > 0) data->AddMetaInventoryCount(EnumNames::Of(type), left);
        }
    });
    carried.reset();
}
