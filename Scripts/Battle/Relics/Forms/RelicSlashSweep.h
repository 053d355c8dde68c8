// The light that a swung blade draws around the hero: once around, as wide as it reaches, in the colour of its tier.
#pragma once

#include "Engine/Scene/SceneNode.h"

class MeshView;

class RelicSlashSweep : public Component {
public:
    static constexpr int Order = 100;  // after the hero has moved

    static void Spawn(SceneNode& hero, Vector2 aim, float reach, int tier);

    void OnLateFrame() override;

private:
    Ref<SceneNode> _hero;
    Ref<MeshView> _light;
    Color _color;
    float _firstDegrees = 0.0f, _radius = 0.0f;
    float _age = 0.0f;
};
