// A sound that can be played any number of times. Short ones lie decoded in memory; long ones, such as music, stay in
// their file, which is read and decoded while they play.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Engine/Resources/Assets.h"
#include "Engine/Scene/Pending.h"

class AudioClip {
public:
    struct Loaded {
        AudioClipPtr clip;  // none when it failed
        std::string error;
    };
    // Mono or stereo.
    static AudioClipPtr Create(std::vector<int16_t> samples, int channels, int rate, std::string name = {});
    // Reads wav, ogg or mp3, whatever the file's extension, by path or "file:///" address. A sound file without samples
    // gives a clip of length 0. A missing file is looked for in a zip archive with its folder's name; of such a file
    // only the first ten seconds are read.
    static Loaded FromFile(const std::string& path);
    static Pending<Loaded> FromFileAsync(const std::string& path);  // reads and decodes on another thread

    const std::string& Name() const { return _name; }  // of its file, without folder and extension
    float Length() const { return _length; }           // seconds
    int Channels() const { return _channels; }
    int Rate() const { return _rate; }
    float Peak() const { return _peak; }  // its loudest sample, 1 = full scale; 1 for long ones, which aren't measured
    const std::vector<int16_t>& Samples() const { return _samples; }  // none for long ones
    const std::string& File() const { return _file; }                 // long ones only

private:
    AudioClip() = default;
    std::string _name;
    std::vector<int16_t> _samples;
    std::string _file;
    int _channels = 1, _rate = 44100;
    float _length = 0.0f, _peak = 1.0f;
};
