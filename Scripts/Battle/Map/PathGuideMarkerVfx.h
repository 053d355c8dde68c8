// One arrow of the dotted trail that leads to the word boss: eight soft dots that blink and breathe, also while the
// battle is paused. The boss hint lays them along the way; neighbours blink out of step.
#pragma once

#include "Engine/Scene/Component.h"

class MeshView;

class PathGuideMarkerVfx : public Component {
public:
    // The direction of travel in degrees, and where in its blinking the arrow begins (0..1).
    void Init(float travelAngleDeg, float phaseOffset);

    void OnFrame() override;

private:
    void Blink();

    Ref<MeshView> _dots;
    float _phase = 0.0f;  // radians
};
