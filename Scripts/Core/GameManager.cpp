#include "Core/GameManager.h"

#include <algorithm>

#include "Engine/Base/SharedState.h"

GameManager& GameManager::Instance() {
    static ProcessState<GameManager> s_instance{[] { return GameManager(); }};
    return *s_instance;
}

void GameManager::ResetRunState() {
    RunTaskWordIds = nullptr;
    CurrentTaskIndex = 0;
    EquippedRelicWordIds = NewIds();
    EquippedRelicSourceVocabId = 0;
    BossCompletedWordIds = NewIds();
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
    _runWrongWordIds->clear();
    RunSessionUnlockedSkills.clear();
    PrepSessionUnlockedSkills.clear();
    PrepSessionSkillSlots = 0;
}

int GameManager::ResolveEquippedRelicLookupVocabId() const {
    return EquippedRelicSourceVocabId > 0 ? EquippedRelicSourceVocabId : std::max(CurrentVocabId, 1);
}
