// Pauses the fight for a few hundredths of a second when a heavy blow lands. Real time runs on.
#pragma once

#include "Engine/Scene/Component.h"

class CombatHitStop : public Component {
public:
    // Not while something else pauses the battle, and not right after the last hit-stop. May lengthen a running one.
    static void TryBegin(float realSeconds);

    void OnFrame() override;
    void OnDisable() override;

private:
    void End();

    double _endsAt = 0.0, _nextAt = 0.0;  // real time
    bool _holds = false;
};
