// Restarts a game clock that stands still although no pause reason is set. Writes a heartbeat to the session log each
// second, from which a freeze on somebody's phone can be understood later.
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
    double _orphanPauseSince = -1.0;  // real time since which the clock stands still without a reason; −1 = it doesn't
};
