// Makes the button on its node call for attention: its colours swing towards yellow and white, and back.
#pragma once

#include <vector>

#include "Engine/Scene/Component.h"

class Graphic;

class ButtonBlinker : public Component {
public:
    float PeriodSeconds = 0.7f;  // of real time

    void SetBlinking(bool blinking);
    void OnFrame() override;

private:
    struct Part {
        Ref<Graphic> graphic;
        Color rest, highlight;
    };
    std::vector<Part> _parts;  // none while it rests
};
