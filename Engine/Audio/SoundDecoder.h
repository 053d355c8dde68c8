// Decodes wav, ogg and mp3 files. Private to Engine/Audio.
#pragma once

#include <sndfile.h>

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Base/Text.h"

class SoundDecoder {
public:
    // Null when the file isn't a sound; `error` says why.
    static std::unique_ptr<SoundDecoder> Open(const std::string& path, std::string& error);
    static std::unique_ptr<SoundDecoder> OpenInMemory(Bytes content, std::string& error);
    ~SoundDecoder();
    SoundDecoder(const SoundDecoder&) = delete;
    SoundDecoder& operator=(const SoundDecoder&) = delete;

    int Channels() const { return _info.channels < 2 ? 1 : 2; }  // further ones are left out
    int Rate() const { return _info.samplerate; }
    double Length() const { return static_cast<double>(_info.frames) / _info.samplerate; }  // as the file claims

    // Appends up to so many frames; fewer at the end.
    int Read(std::vector<int16_t>& samples, int frames);
    void Seek(double seconds);

private:
    SoundDecoder() = default;
    static std::unique_ptr<SoundDecoder> Check(std::unique_ptr<SoundDecoder> decoder, std::string& error);

    struct Memory {
        Bytes content;
        sf_count_t at = 0;
    };
    static SF_VIRTUAL_IO s_fromMemory;

    Memory _memory;
    SNDFILE* _file = nullptr;
    SF_INFO _info{};
    std::vector<float> _piece;  // decoded samples of all channels
};
