/*
 * Plays clips through OpenAL with a fixed set of sources. A Player takes a source and plays a
 * short clip from a buffer that all its players share, or a long one through a SoundStream that
 * Feed keeps filled. When destroyed, it leaves the source in _fading at gain 0, and
 * FreeFadedSources returns it to _free once the device has mixed on, so that sounds don't break
 * off with a click. A real device feeds its streams on a thread of its own, a loopback one within
 * Render. Players refer to their device and must be destroyed before it.
 */
#include "Engine/Audio/SoundDevice.h"

#include <AL/alext.h>

#include <algorithm>
#include <chrono>

#include "Engine/Base/Threads.h"

namespace {

constexpr float LargestGain = 16.0f;
constexpr double FadedInFrom = 0.001;  // seconds
// What a stream has queued must last longer than this pause and the decoding together, or the
// sound breaks off.
constexpr auto FeedingPause = std::chrono::milliseconds(20);

}  // namespace

std::unique_ptr<SoundDevice> SoundDevice::Open() {
    std::unique_ptr<SoundDevice> opened(new SoundDevice);
    const ALCint attributes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, ALC_HRTF_SOFT, ALC_FALSE, 0};
    if (!opened->Prepare(alcOpenDevice(nullptr), attributes)) return nullptr;
    const auto feed = [device = opened.get()](std::stop_token stop) {
        while (!stop.stop_requested()) {
            device->Feed();
            std::this_thread::sleep_for(FeedingPause);
        }
    };
    return Threads::TryStart(opened->_feeder, feed) ? std::move(opened) : nullptr;
}

std::unique_ptr<SoundDevice> SoundDevice::OpenLoopback(int rate) {
    std::unique_ptr<SoundDevice> opened(new SoundDevice);
    opened->_loopback = true;
    opened->_rate = rate;
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    // No hardware dictates a format here, so it must be given. Render relies on it: two floats for
    // each frame.
    const ALCint attributes[] = {ALC_FREQUENCY,
                                 rate,
                                 ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_STEREO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT,
                                 ALC_OUTPUT_LIMITER_SOFT,
                                 ALC_TRUE,
                                 ALC_HRTF_SOFT,
                                 ALC_FALSE,
                                 0};
    return open && opened->Prepare(open(nullptr), attributes) ? std::move(opened) : nullptr;
}

bool SoundDevice::Prepare(ALCdevice* device, const ALCint* attributes) {
    // Stored before anything can fail, so that the destructor closes the device in each case.
    _device = device;
    if (!device) return false;
    _context = alcCreateContext(device, attributes);
    // The current context holds for the whole process, so the thread that opens the device, the
    // one that plays and the feeder can all use it.
    if (!_context || !alcMakeContextCurrent(_context)) return false;
    _sources.resize(Sources + Spare);
    alGenSources(Sources + Spare, _sources.data());
    if (alGetError() != AL_NO_ERROR) {
        // No sources were made, so the destructor must not delete these ids.
        _sources.clear();
        return false;
    }
    for (const ALuint source : _sources) {
        alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // left is left: no room, no distance
        // By default OpenAL caps a source's gain at 1, which would swallow volumes above that.
        alSourcef(source, AL_MAX_GAIN, LargestGain);
    }
    _free = _sources;
    return true;
}

SoundDevice::~SoundDevice() {
    // The order matters: the feeder must stand still before its streams and sources go, and a
    // buffer can't be deleted while a source still uses it.
    if (_feeder.joinable()) {
        _feeder.request_stop();
        _feeder.join();
    }
    for (Fading& fading : _fading) Free(fading);
    if (_context) {
        alDeleteSources(static_cast<ALsizei>(_sources.size()), _sources.data());
        for (const auto& [clip, uploaded] : _uploaded) alDeleteBuffers(1, &uploaded.buffer);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(_context);
    }
    if (_device) alcCloseDevice(_device);
}

bool SoundDevice::IsConnected() const {
    ALCint connected = ALC_TRUE;
    if (!_loopback) alcGetIntegerv(_device, ALC_CONNECTED, 1, &connected);
    return connected == ALC_TRUE;
}

void SoundDevice::SetSuspended(bool suspended) {
    // Without the extension the device simply plays on.
    if (_loopback || !alcIsExtensionPresent(_device, "ALC_SOFT_pause_device")) return;
    const char* const name = suspended ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(_device, name))(_device);
}

void SoundDevice::Render(std::vector<float>& stereo, int frames) {
    static const auto s_render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    // A loopback device has no feeder thread, so its streams are filled right before each piece is
    // mixed.
    Feed();
    const size_t start = stereo.size();
    // Appends to what is there: 882 frames add 1764 floats.
    stereo.resize(start + static_cast<size_t>(frames) * 2);
    s_render(_device, stereo.data() + start, frames);
}

void SoundDevice::Feed() {
    std::vector<std::shared_ptr<SoundStream>> streams;
    {
        const std::lock_guard lock(_streamsMutex);
        std::erase_if(_streams, [](const auto& stream) { return stream.expired(); });
        for (const auto& stream : _streams) {
            if (auto alive = stream.lock()) streams.push_back(std::move(alive));
        }
    }
    // Filled outside the lock, so that starting a new streamed sound doesn't wait for decoding.
    // The shared pointers keep each stream alive until its turn is over.
    for (const auto& stream : streams) stream->Fill();
}

ALuint SoundDevice::BufferOf(const AudioClipPtr& clip) {
    const auto known = _uploaded.find(clip.get());
    if (known != _uploaded.end()) {
        if (!known->second.clip.expired()) return known->second.buffer;
        alDeleteBuffers(1, &known->second.buffer);  // of an older clip that lay at the same address
        _uploaded.erase(known);
    }
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    FillBuffer(buffer, clip->Samples(), clip->Channels(), clip->Rate());
    // Holds the clip only weakly, so an upload doesn't keep it in memory.
    _uploaded[clip.get()] = {clip, buffer};
    return buffer;
}

ALuint SoundDevice::TakeSource() {
    if (_free.empty()) {
        // The oldest fade is cut short. At least one of the two lists must have an entry when this
        // is called.
        Free(_fading.front());
        _fading.erase(_fading.begin());
    }
    const ALuint source = _free.back();
    _free.pop_back();
    return source;
}

void SoundDevice::Free(Fading& fading) {
    // The feeder may hold this stream at the same moment, so letting go of the source is left to
    // the stream's Close. Otherwise the buffer is detached here, as it couldn't be deleted later
    // while attached.
    if (fading.stream) {
        fading.stream->Close();
    } else {
        alSourceStop(fading.source);
        alSourcei(fading.source, AL_BUFFER, 0);
    }
    _free.push_back(fading.source);
}

void SoundDevice::FreeFadedSources() {
    std::erase_if(_fading, [this](Fading& fading) {
        ALint state = 0, position = 0;
        alGetSourcei(fading.source, AL_SOURCE_STATE, &state);
        alGetSourcei(fading.source, AL_SAMPLE_OFFSET, &position);
        // An unchanged position means that the device hasn't mixed the source since its gain went
        // to 0. Any difference counts, not just a larger one, because a loop may have begun again.
        // Paused or stopped sources are freed at once.
        if (state == AL_PLAYING && position == fading.position) return false;
        Free(fading);
        return true;
    });
}

void SoundDevice::ForgetUnusedClips() {
    std::erase_if(_uploaded, [](const auto& entry) {
        // A player, and after it the fading entry, holds the clip until its source is free, so no
        // buffer in use is deleted.
        if (!entry.second.clip.expired()) return false;
        alDeleteBuffers(1, &entry.second.buffer);
        return true;
    });
}

// --- Player ---

SoundDevice::Player::Player(SoundDevice& device, AudioClipPtr clip, double from, bool loop, bool halted, float gain,
                            float pitch)
    : _device(device), _clip(std::move(clip)), _source(device.TakeSource()) {
    // The last user of this source left it at gain 0.
    SetGain(gain);
    alSourcef(_source, AL_PITCH, pitch);
    if (!_clip->File().empty()) {
        // The last user may have left looping on, and a source that loops would repeat its queue
        // and never give buffers back for refilling.
        alSourcei(_source, AL_LOOPING, AL_FALSE);
        _stream = std::make_shared<SoundStream>(_source, *_clip, from, loop);
        // Before the feeder learns of the stream, so that it can't fill one that isn't halted yet.
        if (halted) SetHalted(true);
        const std::lock_guard lock(device._streamsMutex);
        device._streams.push_back(_stream);
        return;
    }
    alSourcei(_source, AL_BUFFER, static_cast<ALint>(device.BufferOf(_clip)));
    SetLoop(loop);
    // Loops begin in the middle of their sound. The device fades in whatever doesn't play from its first sample.
    if (loop) from = std::max(from, FadedInFrom);
    // The offset refers to the attached buffer, so it can't be set before that.
    if (from > 0.0) alSourcef(_source, AL_SEC_OFFSET, static_cast<float>(from));
    _halted = halted;
    if (!halted) alSourcePlay(_source);
}

SoundDevice::Player::~Player() {
    SetGain(0.0f);
    ALint position = 0;
    // Read after the gain was set: if the position moves on from here, the device has surely mixed
    // with gain 0. Read earlier, it might have moved while the sound was still loud.
    alGetSourcei(_source, AL_SAMPLE_OFFSET, &position);
    _device._fading.push_back({_source, std::move(_clip), std::move(_stream), position});
}

void SoundDevice::Player::SetGain(float gain) { alSourcef(_source, AL_GAIN, std::clamp(gain, 0.0f, LargestGain)); }

void SoundDevice::Player::SetLoop(bool loop) {
    if (_stream) return _stream->SetLoop(loop);
    alSourcei(_source, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
}

void SoundDevice::Player::SetHalted(bool halted) {
    if (HasEnded()) return;  // going on after a halt, it would play once more
    if (_stream) return _stream->SetHalted(halted);
    if (_halted == halted) return;
    _halted = halted;
    if (halted) {
        alSourcePause(_source);
    } else {
        alSourcePlay(_source);
    }
}

bool SoundDevice::Player::HasEnded() const {
    if (_stream) return _stream->HasEnded();
    ALint state = 0;
    alGetSourcei(_source, AL_SOURCE_STATE, &state);
    // A sound created halted may sit on a source that is still in the stopped state from its last
    // use; without the check of _halted it would count as ended before it began.
    return !_halted && state == AL_STOPPED;
}
