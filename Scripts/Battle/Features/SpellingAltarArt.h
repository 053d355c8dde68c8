// How the spelling altar looks: a stone book in golden light while it is lit, grey and dark while it rests.
#pragma once

#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/SceneNode.h"

class ParticleSystem;

class SpellingAltarArt : public Component {
public:
    void SetLit(bool lit);

    void OnCreate() override;
    void OnFrame() override;

private:
    // A disc of light on or around the altar.
    struct Light {
        Ref<SpriteView> view;
        Color base;
    };
    void ShowLights(float strength);

    Ref<SpriteView> _picture;
    Ref<ParticleSystem> _glow;
    Light _ground, _halo;
    bool _isLit = false;
};
