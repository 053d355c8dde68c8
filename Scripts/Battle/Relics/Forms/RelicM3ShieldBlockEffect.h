// A short flash with sparks where a shield has stopped a shot.
#pragma once

#include "Engine/Scene/SceneNode.h"

class RelicM3ShieldBlockEffect : public Component {
public:
    static void Spawn(Vector2 worldPos);

    void OnFrame() override;

private:
    static constexpr float LifetimeSeconds = 0.22f;
    float _life = LifetimeSeconds;
    float _scale = 1.0f;
};
