// A chest that opens when the player spells the word of the present task. A failed attempt can be repeated. Its loot
// drops around it.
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
