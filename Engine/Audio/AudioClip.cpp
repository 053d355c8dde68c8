/*
 * Makes clips from samples or from sound files. FromFile decodes a short file into memory through
 * SoundDecoder and for a long one keeps only the path and length, so that the file can be decoded
 * while it plays. FromFileAsync runs the same work on a shared background worker.
 */
#include "Engine/Audio/AudioClip.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "Engine/Audio/SoundDecoder.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Workers.h"

namespace {

constexpr double LongestInMemory = 10.0;    // seconds; longer ones are decoded while they play
constexpr uint64_t LargestFile = 64 << 20;  // bytes

}  // namespace

AudioClipPtr AudioClip::Create(std::vector<int16_t> samples, int channels, int rate, std::string name) {
    std::shared_ptr<AudioClip> clip(new AudioClip);
    clip->_name = std::move(name);
    clip->_channels = channels;
    clip->_rate = rate;
    clip->_length = static_cast<float>(samples.size() / static_cast<size_t>(channels)) / static_cast<float>(rate);
    int peak = 0;
    // Widened to int first, because the magnitude of -32768 doesn't fit into 16 bits. That sample
    // gives a peak of exactly 1.
    for (const int16_t sample : samples) peak = std::max(peak, std::abs(int{sample}));
    if (!samples.empty()) clip->_peak = static_cast<float>(peak) / 32768.0f;
    clip->_samples = std::move(samples);
    return clip;
}

AudioClip::Loaded AudioClip::FromFile(const std::string& address) {
    const std::string path = Files::FromAddress(address).value_or(address);
    // A missing file counts as size 0 and passes, so that the archive is still tried below, with
    // the same limit.
    if (Files::Size(path).value_or(0) > LargestFile) return {nullptr, "the file is too large"};
    std::string error;
    std::optional<Bytes> packed = Files::Exists(path) ? std::nullopt : Codecs::ReadPacked(path, LargestFile);
    const auto decoder =
        packed ? SoundDecoder::OpenInMemory(std::move(*packed), error) : SoundDecoder::Open(path, error);
    if (!decoder) return {nullptr, error};

    // The length in the file's header may be wrong, so the samples that can be read decide.
    std::vector<int16_t> samples;
    const int most = static_cast<int>(LongestInMemory * decoder->Rate());
    // `packed` still counts as set here, though its content was moved out. A packed clip therefore
    // never becomes a streamed one, for which there would be no file to open.
    const bool isLong = decoder->Length() > LongestInMemory && !packed;
    if (!isLong) decoder->Read(samples, most);
    samples.shrink_to_fit();

    const AudioClipPtr clip = Create(std::move(samples), decoder->Channels(), decoder->Rate(), Files::Stem(path));
    if (!isLong) return {clip, {}};
    // Create saw no samples, so the peak is still 1 and the length 0; the header's length replaces
    // the latter.
    auto piece = std::const_pointer_cast<AudioClip>(clip);
    piece->_file = path;
    piece->_length = static_cast<float>(decoder->Length());
    return {clip, {}};
}

Pending<AudioClip::Loaded> AudioClip::FromFileAsync(const std::string& path) {
    static Workers s_readers(1);
    Pending<Loaded> pending;
    s_readers.Add([pending, path] { pending.Complete(FromFile(path)); });
    return pending;
}
