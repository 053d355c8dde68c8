// The red ball that bounces on a menu button as long as there is something to do on its screen.
#pragma once

#include "Engine/Scene/Component.h"

class Button;

class MenuUpgradeAlertBounce : public Component {
public:
    static constexpr const char* ObjectName = "UpgradeAlertBall";

    static void Bind(Button* button, bool visible);  // makes the ball or takes it away

    void OnLateFrame() override;
};
