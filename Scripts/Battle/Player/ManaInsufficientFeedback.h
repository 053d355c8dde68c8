// What the player sees and hears when the mana is too short: for extra shots, for a skill. The HUD lets its mana bar
// flash and shake by the two functions below.
#pragma once

namespace ManaInsufficientFeedback {

inline constexpr float PulseSeconds = 0.55f;
inline constexpr float ShakeAmplitudePx = 5.0f;

void Notify();                             // the automatic attack can't pay; the sound comes now and then only
void NotifyFromSkillInput(int skillSlot);  // the player wanted this skill: always heard

float Pulse01(float remainSeconds, float durationSeconds);  // three beats over the duration
float ShakeOffsetPx(float pulse01, float amplitudePx);

}  // namespace ManaInsufficientFeedback
