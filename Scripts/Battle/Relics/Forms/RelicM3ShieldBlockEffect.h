// A short flash with sparks on a shield that has stopped a shot.
#pragma once

#include "Engine/Scene/SceneNode.h"

class RelicM3ShieldBlockEffect : public Component {
public:
    static void Spawn(SceneNode& shield);

    void OnFrame() override;

private:
    static constexpr float LifetimeSeconds = 0.22f;
    float _life = LifetimeSeconds;
    float _scale = 1.0f;
};
