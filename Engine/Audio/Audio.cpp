/*
 * Forwards each call to the one Mixer, which holds the whole state of the sound system. Update
 * hands it real time instead of game time, so sounds end and their volume recovers even while the
 * game clock stands still.
 */
#include "Engine/Audio/Audio.h"

#include "Engine/Audio/Mixer.h"
#include "Engine/Scene/Clock.h"

void Audio::Start() { Mixer::Instance().OpenDevice(); }
void Audio::Stop() { Mixer::Instance().Close(); }
void Audio::Update() { Mixer::Instance().Update(Clock::RealDelta()); }
void Audio::SetPaused(bool paused) { Mixer::Instance().SetPaused(paused); }
void Audio::SetSuspended(bool suspended) { Mixer::Instance().SetSuspended(suspended); }
bool Audio::IsPaused() { return Mixer::Instance().IsPaused(); }
bool Audio::StartLoopback(int rate) { return Mixer::Instance().OpenLoopback(rate); }
std::vector<float> Audio::Render(float seconds) { return Mixer::Instance().Render(seconds); }
const std::vector<Audio::Played>& Audio::History() { return Mixer::Instance().history; }
void Audio::ClearHistory() { Mixer::Instance().history.clear(); }
