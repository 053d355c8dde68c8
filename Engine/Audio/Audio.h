// Sound: clips, sources that play them, and the one listener with its global pause. Without a sound device
// everything runs on silently. Nothing here depends on the game clock.
#pragma once

#include <string>
#include <vector>

namespace Audio {

// Opens the sound device without waiting for it. What has been started before it is there joins in; a device that is
// unplugged is looked for again.
void Start();
void Stop();
void Update();  // once per frame, real time

void SetPaused(bool paused);  // the global pause
bool IsPaused();

// The application is in the background: everything is silent and goes on where it was.
void SetSuspended(bool suspended);

// --- For tests ---
// Sound is mixed into memory, to be read by Render: stereo samples of the next stretch of time. Time passes for sounds
// only there; without any device it passes with the frames.
bool StartLoopback(int rate = 44100);
std::vector<float> Render(float seconds);

struct Played {
    std::string clip;
    float gain;  // with the source's volume
    bool loop;
};
const std::vector<Played>& History();  // what was started, oldest first; the last few hundred
void ClearHistory();

}  // namespace Audio
