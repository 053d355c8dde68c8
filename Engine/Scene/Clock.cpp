/*
 * Answers all questions about time from one shared ClockState, made at first use. While inStep is
 * set, game time and its delta are those of the fixed step; real time takes no notice of it.
 */
#include "Engine/Scene/Clock.h"

#include "Engine/Scene/WorldState.h"

detail::ClockState& detail::Time() {
    static ClockState s_time;
    return s_time;
}

double Clock::Now() { return detail::Time().inStep ? detail::Time().stepTime : detail::Time().now; }
float Clock::Delta() { return detail::Time().inStep ? FixedDelta : detail::Time().delta; }
double Clock::RealNow() { return detail::Time().realNow; }
float Clock::RealDelta() { return detail::Time().realDelta; }
float Clock::Scale() { return detail::Time().scale; }
// A negative scale becomes 0, so it pauses the game.
void Clock::SetScale(float scale) { detail::Time().scale = std::max(scale, 0.0f); }
void Clock::SetMaxDelta(float seconds) { detail::Time().maxDelta = seconds; }
int64_t Clock::FrameCount() { return detail::Time().frames; }
int64_t Clock::StepCount() { return detail::Time().steps; }
