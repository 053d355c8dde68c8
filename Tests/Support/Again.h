// Does something at once and every two seconds: how a gallery goes on showing effects that pass.
#pragma once

#include <functional>

#include "Engine/Scene/SceneNode.h"

class Again : public Component {
public:
    std::function<void()> action;

    void OnFrame() override {
        if (Clock::Now() < _next) return;
        _next = Clock::Now() + Period;
        action();
    }

private:
    static constexpr double Period = 2.0;
    double _next = 0.0;
};
