#include "Meta/MetaLoadoutDraft.h"

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/EnumNames.h"

void MetaLoadoutDraft::ReturnCarriedToWarehouse() {
    auto& carried = GameManager::Instance().MetaCarriedFromWarehouse;
    IDataService* data = DataServiceLocator::Data();
    if (!carried || !data) return;
    data->SaveTogether([&] {
        for (const auto& [type, count] : *carried) data->AddMetaInventoryCount(EnumNames::Of(type), count);
    });
    carried.reset();
}
