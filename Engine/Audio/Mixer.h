// All sounds that play, heard or not. The loudest ones get a player of the sound device; the position of the others is
// counted on, so that music ends in time even without a device. Private to Engine/Audio.
#pragma once

#include <future>
#include <memory>
#include <optional>
#include <random>
#include <vector>

#include "Engine/Audio/Audio.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Audio/SoundDevice.h"

class Mixer {
public:
    static Mixer& Instance();

    void OpenDevice();
    bool OpenLoopback(int rate);
    void Close();
    void Update(double seconds);
    std::vector<float> Render(float seconds);

    void Play(const AudioSource& source);
    void PlayOneShot(const AudioSource& source, AudioClipPtr clip, float gain);
    void Stop(const AudioSource& source);
    bool IsPlaying(const AudioSource& source) const;
    void HasChanged(const AudioSource& source);

    void SetPaused(bool paused);
    bool IsPaused() const { return _paused; }
    void SetSuspended(bool suspended) {
        if (_device) _device->SetSuspended(suspended);
    }

    std::vector<Audio::Played> history;  // what was started, oldest first

private:
    struct Sound {
        uint32_t source;  // id of the AudioSource
        AudioClipPtr clip;
        bool oneShot;
        float gain, volume;  // of the one-shot, of its source
        bool loop, ignoresPause, neverCut, leads;
        float pitch = 1.0f;
        int copies = 1;
        float share = 1.0f;     // of its loudness: below 1 when it started among many others (FitTogether)
        int64_t startedIn;      // which update
        double position = 0.0;  // seconds
        std::unique_ptr<SoundDevice::Player> player;  // none: not heard

        float Loudness() const { return gain * volume * share; }
        float Peak() const;  // of what is left of it
        // Whether it gets a player again after it lost its own to a louder sound.
        bool ComesBack() const { return loop || neverCut; }
    };

    void Note(const AudioClip& clip, float gain, bool loop);
    void Add(const AudioSource& source, AudioClipPtr clip, bool oneShot, float gain);
    bool JoinCopy(const AudioSource& source, const AudioClipPtr& clip, float gain);
    bool MakeRoomFor(const Sound& sound);
    void GiveVoice(Sound& sound);
    void FitTogether();
    void StepBackForSpeech(double seconds);
    float GainOf(const Sound& sound) const { return sound.Loudness() * (sound.leads ? 1.0f : _backdrop); }
    float Vary(float variety);
    void Advance(double seconds);
    void WatchDevice(double seconds);
    bool IsHalted(const Sound& sound) const { return _paused && !sound.ignoresPause; }

    std::unique_ptr<SoundDevice> _device;
    std::future<std::unique_ptr<SoundDevice>> _opening;
    std::optional<double> _untilRetry;  // seconds; after a device was unplugged
    std::vector<Sound> _sounds;         // after the device: their players must be destroyed before it
    bool _paused = false;
    int64_t _updates = 0;
    float _backdrop = 1.0f;     // volume of everything else while somebody speaks
    std::minstd_rand _variety;  // not Random: sounds must not change what happens in the game
};
