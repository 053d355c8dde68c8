// A glaring cut across a monster that is executed. Gone after a quarter of a second of real time.
#pragma once

#include "Engine/Scene/SceneNode.h"

class LineView;

class ExecuteSlashVfx : public Component {
public:
    static void PlayOn(const SceneNode& unit);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    LineView& AddLine(const char* name, int sortingOrder);
    void Draw();

    Ref<LineView> _glow, _core;
    float _elapsed = 0.0f;
};
