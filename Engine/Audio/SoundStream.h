// Plays a long file, such as music, while it is being decoded. Another thread decodes a second ahead, so that no frame
// waits for it and slow frames don't interrupt the music. Private to Engine/Audio.
#pragma once

#include <AL/al.h>

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/SoundDecoder.h"

class SoundStream {
public:
    SoundStream(ALuint source, const AudioClip& clip, double from, bool loop);
    ~SoundStream();

    void Fill();  // one thread at a time
    void SetHalted(bool halted);
    void SetLoop(bool loop);
    bool HasEnded();
    void Close();  // stops it and gives the source back

private:
    static constexpr int Buffers = 5;
    static constexpr double BufferSeconds = 0.2;

    bool TakeFreeBuffer(ALuint& buffer, bool& loop);
    int Decode(bool loop);

    std::unique_ptr<SoundDecoder> _decoder;
    std::vector<int16_t> _samples;  // decoded by Fill for the next buffer

    std::mutex _mutex;  // guards what follows; never held while decoding
    ALuint _source;
    std::array<ALuint, Buffers> _buffers{};
    std::vector<ALuint> _free;
    bool _loop, _halted = false, _atEnd = false, _closed = false;
};

// Mono samples are doubled to stereo, because the device plays mono at another volume.
void FillBuffer(ALuint buffer, const std::vector<int16_t>& samples, int channels, int rate);
