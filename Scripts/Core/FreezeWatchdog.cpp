/*
 * Runs two independent checks in each frame: one clears the pause state when the game clock stands
 * still without a reason, the other writes a heartbeat. Both measure with Clock::RealNow, because
 * scaled time would stand still together with the fault they look for.
 */
#include "Core/FreezeWatchdog.h"

#include <fmt/format.h>

#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"

namespace {

constexpr double HealAfter = 1.5;  // seconds
constexpr double HeartbeatInterval = 1.0;

}  // namespace

void FreezeWatchdog::Ensure() {
    static Ref<FreezeWatchdog> s_instance;
    if (s_instance) return;
    SceneNode& node = SceneNode::Create("FreezeWatchdog");
    node.KeepAcrossScenes();
    s_instance = node.Add<FreezeWatchdog>();
    DebugSessionLog::Write("FZ3", "FreezeWatchdog", "watchdog started");
}

void FreezeWatchdog::OnFrame() {
    HealOrphanPause();
    WriteHeartbeat();
}

void FreezeWatchdog::HealOrphanPause() {
    // A set pause reason or a running clock starts the wait afresh, so separate short stops never
    // add up to HealAfter.
    if (BattleGameplayPause::IsFrozen() || Clock::Scale() >= 0.001f) {
        _orphanPauseSince = -1.0;
    } else if (_orphanPauseSince < 0.0) {
        _orphanPauseSince = Clock::RealNow();
    } else if (Clock::RealNow() - _orphanPauseSince >= HealAfter) {
        DebugSessionLog::Write("FZ3", "FreezeWatchdog", "orphan timeScale=0 heal -> ClearAll");
        BattleGameplayPause::ClearAll("FreezeWatchdog.orphanTimeScale");
        _orphanPauseSince = -1.0;
    }
}

void FreezeWatchdog::WriteHeartbeat() {
    if (Clock::RealNow() < _nextLog) return;
    // Counted from now, not from the missed time: due at 10.0 but reached at 14.2, the next comes
    // at 15.2, without a burst to catch up.
    _nextLog = Clock::RealNow() + HeartbeatInterval;
    DebugSessionLog::Write(
        "FZ3", "FreezeWatchdog", "heartbeat",
        fmt::format(R"({{"scene":"{}","unscaled":{},"timeScale":{},"pauseMask":{},"frame":{}}})", Scenes::ActiveName(),
                    Numbers::Fixed(static_cast<float>(Clock::RealNow()), 1), Numbers::Fixed(Clock::Scale(), 2),
                    BattleGameplayPause::CurrentMask(), Clock::FrameCount()));
}
