/*
 * Decodes sound files with libsndfile, from disk or from bytes in memory. Both ways of opening end
 * in Check, which lets only usable formats through; after that, Read goes on from where the last
 * Read or Seek left off. Decoding yields floats of all channels, of which Read keeps at most two,
 * as 16-bit samples.
 */
#include "Engine/Audio/SoundDecoder.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int FramesAtOnce = 4096;

// Lossy formats can decode to values beyond full scale, which would wrap around without the clamp.
// 0.5 becomes 16384, and 1.7 becomes 32767 like 1.0.
int16_t ToSample(float value) { return static_cast<int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767.0f)); }

}  // namespace

std::unique_ptr<SoundDecoder> SoundDecoder::Open(const std::string& path, std::string& error) {
    std::unique_ptr<SoundDecoder> decoder(new SoundDecoder);
    decoder->_file = sf_open(path.c_str(), SFM_READ, &decoder->_info);
    return Check(std::move(decoder), error);
}

std::unique_ptr<SoundDecoder> SoundDecoder::OpenInMemory(Bytes content, std::string& error) {
    std::unique_ptr<SoundDecoder> decoder(new SoundDecoder);
    decoder->_memory.content = std::move(content);
    // libsndfile keeps the pointer to _memory until the file is closed. The decoder lies on the
    // heap and can't be copied, so that address stays valid.
    decoder->_file = sf_open_virtual(&s_fromMemory, SFM_READ, &decoder->_info, &decoder->_memory);
    return Check(std::move(decoder), error);
}

std::unique_ptr<SoundDecoder> SoundDecoder::Check(std::unique_ptr<SoundDecoder> decoder, std::string& error) {
    if (!decoder->_file) {
        error = sf_strerror(nullptr);
        return nullptr;
    }
    // Lengths are divided by the rate, so 0 must not get through. A decoder refused here closes
    // its file in the destructor.
    if (decoder->_info.channels < 1 || decoder->_info.samplerate < 1000 || decoder->_info.samplerate > 384000) {
        error = "unusable sample rate or channels";
        return nullptr;
    }
    return decoder;
}

SF_VIRTUAL_IO SoundDecoder::s_fromMemory = {
    .get_filelen = [](void* memory) { return std::ssize(static_cast<Memory*>(memory)->content); },
    .seek =
        [](sf_count_t offset, int from, void* memory) {
            auto& [content, at] = *static_cast<Memory*>(memory);
            const sf_count_t length = std::ssize(content);
            const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? at : length;
            // Kept within the content, since the read below copies from this position. With 100
            // bytes, 20 before the end gives 80, and 5 beyond it gives 100, where a read returns 0
            // bytes.
            return at = std::clamp<sf_count_t>(start + offset, 0, length);
        },
    .read =
        [](void* target, sf_count_t count, void* memory) {
            auto& [content, at] = *static_cast<Memory*>(memory);
            const size_t got =
                content.copy(static_cast<char*>(target), static_cast<size_t>(count), static_cast<size_t>(at));
            at += static_cast<sf_count_t>(got);
            return static_cast<sf_count_t>(got);
        },
    .write = nullptr,
    .tell = [](void* memory) { return static_cast<Memory*>(memory)->at; },
};

SoundDecoder::~SoundDecoder() {
    if (_file) sf_close(_file);
}

int SoundDecoder::Read(std::vector<int16_t>& samples, int frames) {
    const auto stride = static_cast<size_t>(_info.channels), kept = static_cast<size_t>(Channels());
    _piece.resize(FramesAtOnce * stride);
    int done = 0;
    while (done < frames) {
        // Counted in frames, not samples: 10000 frames are read as 4096, 4096 and 1808. With six
        // channels each frame takes six floats, and the first two are kept.
        const sf_count_t got = sf_readf_float(_file, _piece.data(), std::min(frames - done, FramesAtOnce));
        if (got <= 0) break;
        for (size_t at = 0; at < static_cast<size_t>(got) * stride; at += stride) {
            for (size_t channel = 0; channel < kept; ++channel) samples.push_back(ToSample(_piece[at + channel]));
        }
        done += static_cast<int>(got);
    }
    return done;
}

void SoundDecoder::Seek(double seconds) {
    sf_seek(_file, static_cast<sf_count_t>(seconds * _info.samplerate), SEEK_SET);
}
