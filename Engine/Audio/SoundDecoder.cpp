#include "Engine/Audio/SoundDecoder.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr int FramesAtOnce = 4096;

}  // namespace

std::unique_ptr<SoundDecoder> SoundDecoder::Open(std::shared_ptr<const std::string> encoded, std::string& error) {
    std::unique_ptr<SoundDecoder> decoder(new SoundDecoder(std::move(encoded)));
    static SF_VIRTUAL_IO s_memory{
        .get_filelen =
            [](void* user) { return static_cast<sf_count_t>(static_cast<SoundDecoder*>(user)->_encoded->size()); },
        .seek =
            [](sf_count_t offset, int whence, void* user) {
                auto& self = *static_cast<SoundDecoder*>(user);
                const auto size = static_cast<sf_count_t>(self._encoded->size());
                const sf_count_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? self._at : size;
                self._at = std::clamp<sf_count_t>(base + offset, 0, size);
                return self._at;
            },
        .read =
            [](void* target, sf_count_t count, void* user) {
                auto& self = *static_cast<SoundDecoder*>(user);
                const auto left = static_cast<sf_count_t>(self._encoded->size()) - self._at;
                count = std::clamp<sf_count_t>(count, 0, left);
                std::memcpy(target, self._encoded->data() + self._at, static_cast<size_t>(count));
                self._at += count;
                return count;
            },
        .write = [](const void*, sf_count_t, void*) -> sf_count_t { return 0; },
        .tell = [](void* user) { return static_cast<SoundDecoder*>(user)->_at; },
    };
    decoder->_file = sf_open_virtual(&s_memory, SFM_READ, &decoder->_info, decoder.get());
    if (!decoder->_file) {
        error = sf_strerror(nullptr);
        return nullptr;
    }
    if (decoder->_info.channels < 1 || decoder->_info.samplerate < 1000 || decoder->_info.samplerate > 384000) {
        error = "unusable sample rate or channels";
        return nullptr;
    }
    return decoder;
}

SoundDecoder::~SoundDecoder() {
    if (_file) sf_close(_file);
}

int SoundDecoder::Read(std::vector<float>& samples, int frames) {
    const auto stride = static_cast<size_t>(_info.channels), kept = static_cast<size_t>(Channels());
    _piece.resize(FramesAtOnce * stride);
    int done = 0;
    while (done < frames) {
        const sf_count_t got = sf_readf_float(_file, _piece.data(), std::min(frames - done, FramesAtOnce));
        if (got <= 0) break;
        for (size_t at = 0; at < static_cast<size_t>(got) * stride; at += stride) {
            for (size_t channel = 0; channel < kept; ++channel) samples.push_back(_piece[at + channel]);
        }
        done += static_cast<int>(got);
    }
    return done;
}

void SoundDecoder::Seek(double seconds) {
    sf_seek(_file, static_cast<sf_count_t>(seconds * _info.samplerate), SEEK_SET);
}
