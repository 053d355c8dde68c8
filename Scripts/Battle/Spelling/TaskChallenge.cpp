/*
 * Turns the run's stored task ids into dictionary words, picks the one at the current task index,
 * and pays gold for a solved one. Nothing is cached: each call reads the GameManager and the
 * dictionary again, and callers get an empty list or null when there is nothing to spell.
 */
#include "Battle/Spelling/TaskChallenge.h"

#include <algorithm>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleUnit.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/WordEntry.h"

std::vector<const WordEntry*> TaskChallenge::Words() {
    const GameManager& game = GameManager::Instance();
    DictService* dict = DataServiceLocator::Dict();
    std::vector<const WordEntry*> words;
    if (!dict) return words;
    for (const int id : game.RunTaskWordIds) {
        const WordEntry* word = dict->GetWord(game.CurrentVocabId, id);
        if (word && !word->English.empty()) words.push_back(word);
    }
    return words;
}

const WordEntry* TaskChallenge::CurrentWord() {
    const std::vector<const WordEntry*> words = Words();
    if (words.empty()) return nullptr;
    // The index is clamped into the list: with three words, index 3 still gives the last one.
    const int last = static_cast<int>(words.size()) - 1;
    return words[static_cast<size_t>(Math::Clamp(GameManager::Instance().CurrentTaskIndex, 0, last))];
}

SceneNode* TaskChallenge::Canvas() { return Scene::FindNode("BattleCanvas"); }

void TaskChallenge::GrantGoldBonus() {
    const BattleUnit* player = BattleUnits::Player();
    const auto* stats = player ? player->Get<PlayerStats>() : nullptr;
    if (!stats || stats->Totals().ChallengeGoldBonus <= 0.0f) return;
    int& gold = GameManager::Instance().RunGold;
    // Stored before the event is raised, so listeners that read the gold see the new sum.
    gold = Math::AddSaturated(gold, Math::RoundToInt(stats->Totals().ChallengeGoldBonus));
    GameEvents::RaiseRunResourcesChanged();
}
