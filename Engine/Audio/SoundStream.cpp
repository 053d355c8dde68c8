/*
 * Keeps a short queue of decoded buffers on an OpenAL source. Fill takes a free buffer under the
 * lock, decodes without the lock, then locks again to queue the result. SetHalted, SetLoop,
 * HasEnded and Close can therefore run in the middle of a Fill, which has to check afterwards for
 * what they changed.
 */
#include "Engine/Audio/SoundStream.h"

void FillBuffer(ALuint buffer, const std::vector<int16_t>& samples, int channels, int rate) {
    const auto upload = [&](const std::vector<int16_t>& stereo) {
        alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), static_cast<ALsizei>(stereo.size() * sizeof(int16_t)),
                     rate);
    };
    if (channels == 2) return upload(samples);
    std::vector<int16_t> stereo(samples.size() * 2);
    for (size_t i = 0; i < samples.size(); ++i) stereo[2 * i] = stereo[2 * i + 1] = samples[i];
    upload(stereo);
}

SoundStream::SoundStream(ALuint source, const AudioClip& clip, double from, bool loop) : _source(source), _loop(loop) {
    std::string error;
    _decoder = SoundDecoder::Open(clip.File(), error);
    if (_decoder && from > 0.0) _decoder->Seek(from);
    alGenBuffers(Buffers, _buffers.data());
    _free.assign(_buffers.begin(), _buffers.end());
    // Without a decoder the stream counts as ended from the start. That keeps Fill away from
    // Decode, which uses _decoder unchecked.
    _atEnd = !_decoder;
}

SoundStream::~SoundStream() { Close(); }

void SoundStream::Fill() {
    ALuint buffer = 0;
    bool loop = false;
    while (TakeFreeBuffer(buffer, loop)) {
        const int frames = Decode(loop);
        const std::lock_guard lock(_mutex);
        // Close may have run during decoding; the buffer is deleted then and must not be touched.
        if (_closed) return;
        if (frames == 0) {
            _atEnd = loop == _loop;  // else SetLoop was called meanwhile
            _free.push_back(buffer);
            return;
        }
        FillBuffer(buffer, _samples, _decoder->Channels(), _decoder->Rate());
        alSourceQueueBuffers(_source, 1, &buffer);
        ALint state = 0;
        alGetSourcei(_source, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING && !_halted) alSourcePlay(_source);  // at the start, or when decoding was too slow
    }
}

bool SoundStream::TakeFreeBuffer(ALuint& buffer, bool& loop) {
    const std::lock_guard lock(_mutex);
    if (_closed || _atEnd) return false;
    ALint played = 0;
    alGetSourcei(_source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
        alSourceUnqueueBuffers(_source, 1, &buffer);
        _free.push_back(buffer);
    }
    if (_free.empty()) return false;
    buffer = _free.back();
    _free.pop_back();
    loop = _loop;
    return true;
}

int SoundStream::Decode(bool loop) {
    _samples.clear();
    const int wanted = static_cast<int>(BufferSeconds * _decoder->Rate());
    int frames = 0;
    // Two passes at most, so a file that yields nothing can't hold the loop forever. At 44100 Hz a
    // buffer wants 8820 frames; a looped clip of 3000 gives 6000 and leaves the decoder at the
    // beginning.
    for (int passes = 0; frames < wanted && passes < 2; ++passes) {
        frames += _decoder->Read(_samples, wanted - frames);
        if (frames == wanted || !loop) break;
        _decoder->Seek(0.0);
    }
    return frames;
}

void SoundStream::SetHalted(bool halted) {
    const std::lock_guard lock(_mutex);
    if (_closed || _halted == halted) return;
    _halted = halted;
    if (halted) {
        alSourcePause(_source);
    } else {
        alSourcePlay(_source);
    }
}

void SoundStream::SetLoop(bool loop) {
    const std::lock_guard lock(_mutex);
    _loop = loop;
    if (loop && _decoder) _atEnd = false;  // the next Fill goes on from the beginning
}

bool SoundStream::HasEnded() {
    const std::lock_guard lock(_mutex);
    // _atEnd only says that nothing is left to decode; queued buffers may still be heard, so the
    // source decides. A halted source isn't playing either, but hasn't ended.
    if (!_atEnd || _halted) return false;
    ALint state = 0;
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    return state != AL_PLAYING;
}

void SoundStream::Close() {
    const std::lock_guard lock(_mutex);
    if (_closed) return;
    _closed = true;
    alSourceStop(_source);
    // Takes the queue off the source: OpenAL refuses to delete buffers that are still attached.
    alSourcei(_source, AL_BUFFER, 0);
    alDeleteBuffers(Buffers, _buffers.data());
}
