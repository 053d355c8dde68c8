// The two clocks of a game. Game time stands still while the game is paused and runs slower in slow motion; real
// time never stops. Inside a fixed step, Now() and Delta() are those of the step.
#pragma once

#include <cstdint>

namespace Clock {

inline constexpr float FixedDelta = 0.02f;  // seconds of game time a fixed step covers

double Now();      // game seconds
float Delta();     // game seconds since the last frame (or step)
double RealNow();  // real seconds; one frame adds at most 0.25
float RealDelta();

float Scale();               // 0 = paused, 1 = normal
void SetScale(float scale);  // counts from the next frame on

void SetMaxDelta(float seconds);  // longest game time of one frame, before the scale (0.1 unless set)

int64_t FrameCount();
int64_t StepCount();  // fixed steps so far

}  // namespace Clock
