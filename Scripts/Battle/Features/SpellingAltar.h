// Asks for all of the run's task words, one after the other, and gives a relic of each length when all are spelled.
// Solved or not, it rests for a while afterwards.
#pragma once

#include <vector>

#include "Battle/Features/PromptedFeature.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"

class SpellingAltarArt;
struct WordEntry;

class SpellingAltar : public PromptedFeature {
public:
    static constexpr float CooldownSeconds = 60.0f;

    bool IsLit() const { return _isLit; }

    void OnCreate() override;
    void OnFrame() override;

protected:
    bool IsUsable() const override { return _isLit; }
    void OnAccepted() override;

private:
    void AskNext();
    void OnAnswered(SpellingChallengeOverlay::Outcome outcome);
    void Reward() const;
    void GoDark();
    void SetLit(bool lit);

    bool _isLit = false;
    double _reactivateAt = 0.0;  // game clock

    // --- While it asks ---
    std::vector<const WordEntry*> _words;
    size_t _solved = 0;
    Ref<Component> _challenge;

    Ref<SpellingAltarArt> _art;
};
