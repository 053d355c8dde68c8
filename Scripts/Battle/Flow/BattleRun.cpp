/*
 * Looks up the run's words in its current book and passes focus requests to the camera; a missing
 * dictionary or camera yields null or no action.
 */
#include "Battle/Flow/BattleRun.h"

#include "Data/DataServiceLocator.h"

const WordEntry* BattleRun::Word(int wordId) const {
    DictService* dict = DataServiceLocator::Dict();
    const WordEntry* word = dict ? dict->GetWord(Game().CurrentVocabId, wordId) : nullptr;
    return word && !word->English.empty() ? word : nullptr;
}

const WordEntry* BattleRun::CurrentWord() const {
    // HasTask keeps the index below the word count: with three words, index 3 means no word.
    return HasTask() ? Word(Game().RunTaskWordIds[static_cast<size_t>(Game().CurrentTaskIndex)]) : nullptr;
}

void BattleRun::FocusOnPlayer(float orthoMul, float speed) const {
    // Scales the default size, not the current one, so repeated calls don't add up.
    if (camera) camera->BeginCinematicFocus(camera->DefaultOrthoSize() * orthoMul, speed);
}

void BattleRun::FocusOn(Vector2 place, float orthoMul, float speed) const {
    if (camera) camera->BeginCinematicFocusAtWorld(place, camera->DefaultOrthoSize() * orthoMul, speed);
}

void BattleRun::EndFocus() const {
    if (camera) camera->EndCinematicFocus();
}
