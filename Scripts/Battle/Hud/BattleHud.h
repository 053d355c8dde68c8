// The interface of a battle. The director adds it to itself when the scene has none; the widgets are built with the
// first task and go with the scene. So far they are the movement stick.
#pragma once

#include "Engine/Scene/SceneNode.h"

class BattleHud : public Component {
public:
    static BattleHud* Instance() { return s_instance.Get(); }  // the one that is switched on, if any

    void EnsureCanvas();  // builds the widgets, once

    void OnEnable() override;
    void OnDisable() override;

private:
    // --- BattleHudLayout.cpp ---
    void CreateVirtualJoystick();
    void ApplyResolutionLayoutTuning();  // moves widgets to where thumbs reach them on this screen
    float ResolveHudRelicLaneWidthPx() const;
    float ResolveJoystickPadLeftFrac() const;

    static inline Ref<BattleHud> s_instance;

    Ref<SceneNode> _canvasGo;  // absent until the widgets are built
};
