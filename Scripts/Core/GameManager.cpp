/*
 * Keeps the one GameManager of the process, made through a factory, and clears what belongs to a
 * single run.
 */
#include "Core/GameManager.h"

#include <algorithm>

#include "Engine/Base/SharedState.h"

GameManager& GameManager::Instance() {
    // The constructor is private, so the lambda, which stands inside a member, has to call it.
    static ProcessState<GameManager> s_instance{[] { return GameManager(); }};
    return *s_instance;
}

void GameManager::ResetRunState() {
    IsRunLive = false;
    RunTaskWordIds.clear();
    CurrentTaskIndex = 0;
    RunVerifiedWordIds.clear();
    BossCompletedWordIds.clear();
    RunWrongWordIds.clear();
    EquippedRelicWordIds.clear();
    EquippedRelicSourceVocabId = 0;
    StarterRelicEnglish.clear();
    PrepRelicPicks.clear();
    PrepSkillPicks.clear();
    RelicQualityByWordId.clear();
    EquippedSkills.clear();
    StarterItemStacks.clear();
    StarterQuickBar.reset();
    MetaCarriedFromWarehouse.reset();
    RunGold = 0;
    RunDiamonds = 0;
    PlayerLevel = 1;
    RunExp = 0;
    RunSessionUnlockedSkills.clear();
    PrepSessionUnlockedSkills.clear();
    PrepSessionSkillSlots = 0;
}

int GameManager::ResolveEquippedRelicLookupVocabId() const {
    // A source book of 3 wins over a current book of 5. With neither chosen (0 and 0) the result
    // is 1, never 0.
    return EquippedRelicSourceVocabId > 0 ? EquippedRelicSourceVocabId : std::max(CurrentVocabId, 1);
}
