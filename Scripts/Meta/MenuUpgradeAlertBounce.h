// The red ball that bounces on a menu button as long as something waits behind it.
#pragma once

#include "Engine/Scene/Component.h"

class Button;

class MenuUpgradeAlertBounce : public Component {
public:
    static constexpr const char* ObjectName = "UpgradeAlertBall";

    static void Bind(Button* button, bool visible);  // makes the ball or takes it away

    void OnLateFrame() override;
};
