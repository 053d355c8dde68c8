// A chest that opens to whoever spells the word of the present task. Who fails may try again; what is in it lies around it
// afterwards.
#pragma once

#include "Battle/Features/PromptedFeature.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/ItemType.h"

class SpriteView;

class TreasureChest : public PromptedFeature {
public:
    void Configure(ChestTier tier);
    bool IsOpened() const { return _gate.Consumed; }

    void OnFrame() override;

protected:
    void OnAccepted() override;

private:
    void OnAnswered(SpellingChallengeOverlay::Outcome outcome);
    void Open();

    ChestTier _tier = ChestTier::Simple;
    Ref<Component> _challenge;
    Ref<SpriteView> _light;  // until it is opened
};
