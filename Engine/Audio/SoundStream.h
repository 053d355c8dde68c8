// A long piece on its way to the sound device: decoded a second ahead by another thread, so that neither a frame waits
// for it nor a slow frame makes it stumble. Private to Engine/Audio.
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
    void Close();  // silent from here on; the source is free again

private:
    static constexpr int Buffers = 5;
    static constexpr double BufferSeconds = 0.2;

    bool TakeFreeBuffer(ALuint& buffer, bool& loop);
    int Decode(bool loop);

    std::unique_ptr<SoundDecoder> _decoder;
    std::vector<int16_t> _samples;  // what Fill is working on

    std::mutex _mutex;  // guards what follows; never held while decoding
    ALuint _source;
    std::array<ALuint, Buffers> _buffers{};
    std::vector<ALuint> _free;
    bool _loop, _halted = false, _atEnd = false, _closed = false;
};

// Stereo, because only then the device plays it exactly as loud as it is told to.
void FillBuffer(ALuint buffer, const std::vector<int16_t>& samples, int channels, int rate);
