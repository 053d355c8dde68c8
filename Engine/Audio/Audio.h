// The sound device and the global pause. AudioSource plays sounds. Without a device the game goes on in silence.
// Nothing here depends on the game clock.
#pragma once

#include <string>
#include <vector>

namespace Audio {

// Opens the sound device on another thread. Sounds that were started before it is open are heard from then on. When the
// device is unplugged, another one is looked for every few seconds.
void Start();
void Stop();
void Update();  // once per frame, real time

void SetPaused(bool paused);  // halts all sources but those with SetIgnoresPause
bool IsPaused();

// For an application in the background: all sounds stop, and later go on from the same place.
void SetSuspended(bool suspended);

// --- For tests ---
// Mixes into memory instead of a device. Render returns the stereo samples of the next seconds, and only there does
// time pass for sounds; without any device it passes with the frames.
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
