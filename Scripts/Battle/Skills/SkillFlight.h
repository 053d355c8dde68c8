// Carries its node straight to a point in a given time, tells that it is there, and goes.
#pragma once

#include <functional>

#include "Engine/Scene/SceneNode.h"

class SkillFlight : public Component {
public:
    static SceneNode& Launch(const char* name, Vector2 from, Vector2 to, float seconds,
                             std::function<void()> onArrived);

    void OnFrame() override;

private:
    Vector2 _from, _to;
    float _seconds = 0.0f, _elapsed = 0.0f;
    std::function<void()> _onArrived;
};
