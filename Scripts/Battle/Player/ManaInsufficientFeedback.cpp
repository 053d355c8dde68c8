/*
 * Sends a notice and a sound when mana is short, and turns the time left of a pulse into a
 * strength that scales the shake.
 */
#include "Battle/Player/ManaInsufficientFeedback.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Units/BattleNotices.h"

void ManaInsufficientFeedback::Notify() {
    BattleNotices::ManaInsufficient(BattleNotices::NoSkillSlot);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayManaEmpty();
}

void ManaInsufficientFeedback::NotifyFromSkillInput(int skillSlot) {
    BattleNotices::ManaInsufficient(skillSlot);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayManaEmptyImmediate();
}

float ManaInsufficientFeedback::Pulse01(float remainSeconds, float durationSeconds) {
    constexpr float Beats = 3.0f;
    if (remainSeconds <= 0.0f || durationSeconds <= 0.0001f) return 0.0f;
    const float elapsed = Math::Clamp(durationSeconds - remainSeconds, 0.0f, durationSeconds);
    // The absolute value folds the sine's negative half upwards, so three half waves make three
    // beats: the strength is 1 at a sixth of the duration and 0 at a third.
    return std::min(1.0f, std::abs(std::sin(elapsed / durationSeconds * Math::Pi * Beats)));
}

float ManaInsufficientFeedback::ShakeOffsetPx(float pulse01, float amplitudePx) {
    return std::max(0.0f, pulse01) * std::max(0.0f, amplitudePx);
}
