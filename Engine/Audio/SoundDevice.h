// The sound device, and the players that it mixes. Private to Engine/Audio.
#pragma once

#include <AL/al.h>
#include <AL/alc.h>

#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/SoundStream.h"

class SoundDevice {
public:
    static constexpr int Sources = 48;  // heard at once

    static std::unique_ptr<SoundDevice> Open();                  // none when there is none
    static std::unique_ptr<SoundDevice> OpenLoopback(int rate);  // mixes only when asked to Render
    ~SoundDevice();

    bool IsLoopback() const { return _loopback; }
    bool IsConnected() const;
    void SetSuspended(bool suspended);  // stops mixing altogether
    void Render(std::vector<float>& stereo, int frames);
    int Rate() const { return _rate; }

    // One sound being heard. Fades out once it is gone.
    class Player {
    public:
        Player(SoundDevice& device, AudioClipPtr clip, double from, bool loop, bool halted, float gain, float pitch);
        ~Player();
        void SetGain(float gain);
        void SetLoop(bool loop);
        void SetHalted(bool halted);
        bool HasEnded() const;

    private:
        SoundDevice& _device;
        AudioClipPtr _clip;
        std::shared_ptr<SoundStream> _stream;  // long pieces only
        ALuint _source;
        bool _halted = false;
    };
    bool HasFreeSource() const { return _free.size() + _fading.size() > Spare; }
    void FreeFadedSources();
    void ForgetUnusedClips();

private:
    // A sound that breaks off in the middle of a wave clicks. So its source plays on at volume 0 until the device has
    // mixed the next samples, in which it brings the volume down bit by bit.
    struct Fading {
        ALuint source;
        AudioClipPtr clip;  // its buffer is still in use
        std::shared_ptr<SoundStream> stream;
        ALint position;  // in samples, when the volume was set to 0
    };
    static constexpr int Spare = 32;  // sources for what fades out, so that others can begin meanwhile

    SoundDevice() = default;
    bool Prepare(ALCdevice* device, const ALCint* attributes);
    ALuint BufferOf(const AudioClipPtr& clip);
    ALuint TakeSource();
    void Free(Fading& fading);
    void Feed();

    ALCdevice* _device = nullptr;
    ALCcontext* _context = nullptr;
    bool _loopback = false;
    int _rate = 44100;
    std::vector<ALuint> _sources, _free;
    std::vector<Fading> _fading;  // oldest first

    struct Uploaded {
        std::weak_ptr<const AudioClip> clip;
        ALuint buffer;
    };
    std::unordered_map<const AudioClip*, Uploaded> _uploaded;

    std::mutex _streamsMutex;
    std::vector<std::weak_ptr<SoundStream>> _streams;
    std::jthread _feeder;  // with a real device only
};
