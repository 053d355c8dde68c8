// Lets the player swap a word of the coming run for a new one while the cave is made, by spelling it. Lives on the load
// screen, whose rows it fills.
#pragma once

#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/GameManager.h"
#include "Engine/Scene/Component.h"

class BattleLoadScreen;

class LoadPreviewSwaps : public Component {
public:
    void OnCreate() override { ShowWords(); }

private:
    static GameManager& Game() { return GameManager::Instance(); }
    BattleLoadScreen& Screen() const;
    const WordEntry* WordOfTask(size_t task) const;
    const WordEntry* PickReplacement() const;  // none when the book has no other word

    void ShowWords();
    void OnPreviewSwapClicked(size_t task);
    void BeginPreviewMasteryCheck(size_t task, const WordEntry& word);
    void HandlePreviewMasteryOutcome(size_t task, const WordEntry& word, SpellingChallengeOverlay::Outcome outcome);
};
