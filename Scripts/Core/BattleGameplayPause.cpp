/*
 * Keeps a mask of pause reasons and a slow-motion factor, and sets the clock from both after each
 * change. The factor survives a freeze and applies again when the last reason is popped.
 */
#include "Core/BattleGameplayPause.h"

#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/Clock.h"

namespace BattleGameplayPause {

namespace {

struct Pause {
    uint32_t mask = 0;
    float slowMoScale = 1.0f;
};
ProcessState<Pause> s_pause;

// Sets the clock even when nothing has changed here: other code may have changed its speed meanwhile.
void ApplyTimeScale() { Clock::SetScale(IsFrozen() ? 0.0f : s_pause->slowMoScale); }

}  // namespace

uint32_t CurrentMask() { return s_pause->mask; }
bool HasReason(uint32_t reasons) { return (s_pause->mask & reasons) != 0; }
bool IsFrozen() { return s_pause->mask != 0; }
bool IsCombatHitStopOnly() { return s_pause->mask == CombatHitStop; }
// A hit stop alone (1024) leaves aiming alone; together with Shop (1024 + 16 = 1040) it aborts it.
bool ShouldAbortSkillAim() { return IsFrozen() && !IsCombatHitStopOnly(); }

void Push(uint32_t reasons) {
    s_pause->mask |= reasons;
    ApplyTimeScale();
}

void Pop(uint32_t reasons) {
    s_pause->mask &= ~reasons;
    ApplyTimeScale();
}

void SetSlowMo(float scale) {
    // The lower limit keeps slow motion from stopping the clock, which is left to the reasons.
    s_pause->slowMoScale = Math::Clamp(scale, 0.05f, 1.0f);
    ApplyTimeScale();
}

void ClearSlowMo() { SetSlowMo(1.0f); }

void ClearAll(std::string_view reason) {
    s_pause->slowMoScale = 1.0f;
    if (IsFrozen()) {
        // Logged before the mask is cleared, while it still shows what was set.
        Log::Info("[BattleGameplayPause] ClearAll mask={} reason={}", s_pause->mask, reason.empty() ? "?" : reason);
    }
    s_pause->mask = 0;
    ApplyTimeScale();
}

}  // namespace BattleGameplayPause
