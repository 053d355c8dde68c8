#include "Data/Words/VocabMastery.h"

#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Math.h"

VocabMastery VocabMastery::Of(int vocabId) {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict || !VocabRegistry::GetCsvFileName(vocabId)) return {};
    return {.Mastered = static_cast<int>(data->QueryVocabProgress(vocabId, VocabProgressStatus::Mastered).size()),
            .Total = static_cast<int>(dict->GetVocabEntries(vocabId).size())};
}

float VocabMastery::Share() const {
    return Total > 0 ? Math::Clamp01(static_cast<float>(Mastered) / static_cast<float>(Total)) : 0.0f;
}
