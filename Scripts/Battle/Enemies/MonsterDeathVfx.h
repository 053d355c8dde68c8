// The stars into which a word boss dissolves, behind its bursting letters. Runs on real time.
#pragma once

#include "Battle/Feedback/FramePlayer.h"
#include "Engine/Scene/SceneNode.h"

class MonsterDeathVfx : public Component {
public:
    static constexpr int FrameCount = 7;
    static constexpr float FramesPerSecond = 12.0f;
    static constexpr float DissolveAnimationDuration = static_cast<float>(FrameCount) / FramesPerSecond;

    // About twice as wide as the boss.
    static void PlayBossDissolve(Vector2 worldPos, const SceneNode* sizeReference);

    static int ActiveDissolveCount();

    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    FramePlayer _player{FramesPerSecond};
};
