// The way to the word boss, shown for a while by a trail of blinking arrows on the ground: what a hint scroll does.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

namespace BossHintArrow {

// Along the waypoints, or straight ahead where there is no path. The caller destroys an older trail.
void Init(float durationSeconds, const std::vector<Vector2>& waypoints, Vector2 from, Vector2 to);

}  // namespace BossHintArrow

// Removes a trail when its time is over, also during a pause.
class BossPathGuideLifetime : public Component {
public:
    float Remain = 0.0f;  // seconds of real time

    void OnFrame() override;
};
