// Lightning that crackles over a paralysed enemy, with a sound of its own. It is only the look: whoever paralyses an enemy
// slows or stuns it as well.
#pragma once

#include "Battle/Feedback/FramePlayer.h"
#include "Battle/Feedback/UnitEffect.h"

class RelicElectricParalysisOverlay : public UnitEffect {
public:
    // On an enemy that already has it, it starts again with the new duration.
    static void Apply(SceneNode* target, int qualityTier, float durationSeconds);

    void OnBegin() override;
    void OnRenewed() override { _player.Restart(); }
    void OnTick(float delta) override;

private:
    FramePlayer _player{1.0f / 0.3f};
    int _tier = 0;
};
