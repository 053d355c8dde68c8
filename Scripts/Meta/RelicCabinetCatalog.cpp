#include "Meta/RelicCabinetCatalog.h"

#include "Core/RelicUpgradeEconomy.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/VocabRegistry.h"
#include "Data/WordIdentity.h"

bool RelicCabinetCatalog::HasAnyUpgradeable(IDataService* data, DictService* dict) {
    if (!data) return false;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        for (const auto* record : data->QueryVocabProgress(book.VocabId, VocabProgressStatus::Mastered)) {
            const std::string key = RelicMetagameKey::ForEnglish(WordIdentity::Resolve(*record, dict));
            if (key.empty()) continue;
            // Most words have no fragments, and then their tier doesn't matter.
            const int fragments = data->GetRelicFragmentCount(key);
            if (fragments > 0 && RelicUpgradeEconomy::CanAffordUpgrade(data->GetRelicMetagameTier(key), fragments)) {
                return true;
            }
        }
    }
    return false;
}
