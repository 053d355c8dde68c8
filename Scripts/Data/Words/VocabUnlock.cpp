/*
 * A book without a file stays closed even if unlocked; free books open without a data service,
 * others don't.
 */
#include "Data/Words/VocabUnlock.h"

#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"

bool VocabUnlock::IsOpen(int vocabId) {
    IDataService* data = DataServiceLocator::Data();
    return VocabRegistry::IsPlayable(vocabId) &&
           (VocabEconomyProfile::IsFreeVocab(vocabId) || (data && data->IsVocabUnlocked(vocabId)));
}
