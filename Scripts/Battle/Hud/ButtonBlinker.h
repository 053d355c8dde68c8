// Makes the button on its node call for attention: it turns yellow and back.
#pragma once

#include "Engine/Scene/Component.h"

class Image;

class ButtonBlinker : public Component {
public:
    float PeriodSeconds = 0.7f;  // of real time

    void SetBlinking(bool blinking);
    void OnFrame() override;

private:
    Ref<Image> _highlight;  // over the button, under its text; only while it blinks
};
