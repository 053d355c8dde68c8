// Sound: clips, sources that play them, and the one listener with its global pause. Without a sound device
// everything runs on silently. Nothing here depends on the game clock.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Scene/Component.h"
#include "Engine/Scene/Pending.h"

class AudioClip;
using AudioClipPtr = std::shared_ptr<const AudioClip>;

class AudioClip {
public:
    struct Loaded {
        AudioClipPtr clip;      // none when it failed
        std::string error;
    };
    // Mono or stereo samples between −1 and 1.
    static AudioClipPtr Create(std::vector<float> samples, int channels, int rate);
    static Loaded FromFile(const std::string& path);                 // wav, ogg, mp3
    static Pending<Loaded> FromFileAsync(const std::string& path);   // decodes on another thread

    float Length() const;       // seconds
    int Channels() const { return _channels; }
    int Rate() const { return _rate; }
    const std::vector<float>& Samples() const { return _samples; }

private:
    AudioClip() = default;
    std::vector<float> _samples;
    int _channels = 1, _rate = 44100;
};

class AudioSource : public Component {
public:
    void SetClip(AudioClipPtr clip) { _clip = std::move(clip); }
    const AudioClipPtr& Clip() const { return _clip; }
    void SetLoop(bool loop) { _loop = loop; }
    float Volume() const { return _volume; }
    void SetVolume(float volume);                  // also of what is playing; may exceed 1
    void SetIgnoresPause(bool ignores) { _ignoresPause = ignores; }   // keeps playing during the global pause
    void SetNeverCut(bool never) { _neverCut = never; }               // music: other sounds give way first

    void Play();                                   // the clip, from its start
    void PlayOneShot(AudioClipPtr clip, float gain = 1.0f);   // beside what plays already; gain × volume
    void Stop();                                   // one-shots included
    bool IsPlaying() const;                        // true also while halted by the global pause

    void OnDisable() override;
    void OnDestroy() override;

private:
    AudioClipPtr _clip;
    float _volume = 1.0f;
    bool _loop = false, _ignoresPause = false, _neverCut = false;
};

namespace Audio {

bool Start();                       // opens the device, or a silent stand-in
// For tests: sound is mixed into memory, to be read by Render.
bool StartLoopback(int rate = 44100);
std::vector<float> Render(float seconds);   // stereo samples of the next stretch of time
void Stop();
void Update();                      // once per frame, real time

void SetPaused(bool paused);        // the global pause
bool IsPaused();

}  // namespace Audio
