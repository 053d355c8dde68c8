#include "Core/BattleGameplayPause.h"

#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Scene/Clock.h"

namespace BattleGameplayPause {

namespace {

uint32_t s_mask = 0;
float s_slowMoScale = 1.0f;

// Written even when nothing changed, so that a stray write to the clock never lasts.
void ApplyTimeScale() { Clock::SetScale(IsFrozen() ? 0.0f : s_slowMoScale); }

}  // namespace

uint32_t CurrentMask() { return s_mask; }
bool HasReason(uint32_t reasons) { return (s_mask & reasons) != 0; }
bool IsFrozen() { return s_mask != 0; }
bool IsCombatHitStopOnly() { return s_mask == CombatHitStop; }
bool ShouldAbortSkillAim() { return IsFrozen() && !IsCombatHitStopOnly(); }

void Push(uint32_t reasons) {
    s_mask |= reasons;
    ApplyTimeScale();
}

void Pop(uint32_t reasons) {
    s_mask &= ~reasons;
    ApplyTimeScale();
}

void Set(uint32_t reasons, bool active) { active ? Push(reasons) : Pop(reasons); }

void SetSlowMo(float scale) {
    s_slowMoScale = Math::Clamp(scale, 0.05f, 1.0f);
    ApplyTimeScale();
}

void ClearSlowMo() { SetSlowMo(1.0f); }

void ClearAll(std::string_view reason) {
    s_slowMoScale = 1.0f;
    if (IsFrozen()) {
        Log::Info("[BattleGameplayPause] ClearAll mask={} reason={}", s_mask, reason.empty() ? "?" : reason);
    }
    s_mask = 0;
    ApplyTimeScale();
}

}  // namespace BattleGameplayPause
