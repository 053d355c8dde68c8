// Makes a relic on the ground light up again and again, and plays a sound when it drops. On real time, also in a pause.
#pragma once

#include "Engine/Scene/SceneNode.h"

class SpriteView;

class RelicGroundHint : public Component {
public:
    static float PulseAlpha(float elapsed);  // how bright it is so many seconds after the drop
    static float OverlayScale(float pulseAlpha);

    void OnCreate() override;
    void OnFrame() override;

private:
    void Show(float alpha);

    Ref<SpriteView> _overlay;  // none when a plain square stands in for the picture
    Color _squareColor;
    float _elapsed = 0.0f;
    bool _dropSfxPlayed = false;
};
