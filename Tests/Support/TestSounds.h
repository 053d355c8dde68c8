// Plain tones as sound files, and how loud what comes out of the speaker is.
#pragma once

#include <gtest/gtest.h>
#include <sndfile.h>

#include <cmath>
#include <string>
#include <vector>

#include "Engine/Audio/Audio.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Base/Files.h"

namespace TestSounds {

inline constexpr int Rate = 44100;
inline constexpr int Wav = SF_FORMAT_WAV | SF_FORMAT_PCM_16;

inline std::vector<float> Tone(float seconds, float loudness, float pitch = 441.0f, int rate = Rate) {
    std::vector<float> samples(static_cast<size_t>(seconds * static_cast<float>(rate)));
    for (size_t i = 0; i < samples.size(); ++i) {
        samples[i] = loudness * std::sin(static_cast<float>(i) * pitch * 2.0f * Math::Pi / static_cast<float>(rate));
    }
    return samples;
}

inline void Write(const std::string& path, float seconds, float loudness = 0.5f, int format = Wav, int rate = Rate) {
    Files::CreateFolder(Files::Parent(path));
    SF_INFO info{.samplerate = rate, .channels = 1, .format = format};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    ASSERT_TRUE(file) << sf_strerror(nullptr);
    const std::vector<float> tone = Tone(seconds, loudness, 441.0f, rate);
    sf_writef_float(file, tone.data(), static_cast<sf_count_t>(tone.size()));
    sf_close(file);
}

// How loud the next moment is: the highest sample of its second half, when all ramps are over.
inline float Listen(float seconds = 0.1f) {
    const std::vector<float> heard = Audio::Render(seconds);
    float peak = 0.0f;
    for (size_t i = heard.size() / 2; i < heard.size(); ++i) peak = std::max(peak, std::fabs(heard[i]));
    return peak;
}

}  // namespace TestSounds
