// Heals a game clock that stands still although nobody asked for a pause, and notes a heartbeat each second, so that a
// frozen game on somebody's phone can be understood later.
#pragma once

#include "Engine/Scene/Component.h"

class FreezeWatchdog : public Component {
public:
    static void Ensure();  // one for the whole process

    void OnFrame() override;

private:
    void HealOrphanPause();
    void WriteHeartbeat();

    double _nextLog = 0.0;            // real time
    double _orphanPauseSince = -1.0;  // real time; negative = the clock is as it should be
};
