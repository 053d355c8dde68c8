#include "Core/BattleGameplayPause.h"

#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Scene/Clock.h"

// Written even when nothing changed, so that a stray write to the clock never lasts.
void BattleGameplayPause::ApplyTimeScale() { Clock::SetScale(IsFrozen() ? 0.0f : s_slowMoScale); }

void BattleGameplayPause::Push(uint32_t reasons) {
    s_mask |= reasons;
    ApplyTimeScale();
}

void BattleGameplayPause::Pop(uint32_t reasons) {
    s_mask &= ~reasons;
    ApplyTimeScale();
}

void BattleGameplayPause::SetSlowMo(float scale) {
    s_slowMoScale = Math::Clamp(scale, 0.05f, 1.0f);
    ApplyTimeScale();
}

void BattleGameplayPause::ClearAll(std::string_view reason) {
    s_slowMoScale = 1.0f;
    if (s_mask != 0) {
        Log::Info("[BattleGameplayPause] ClearAll mask={} reason={}", s_mask, reason.empty() ? "?" : reason);
        s_mask = 0;
        Clock::SetScale(1.0f);
    } else if (Clock::Scale() < 0.999f) {
        Clock::SetScale(1.0f);
    }
}
