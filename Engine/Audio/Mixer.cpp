#include "Engine/Audio/Mixer.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "Engine/Base/Log.h"

namespace {

constexpr double RetryPause = 3.0;  // seconds between attempts to open a device after one was unplugged
constexpr size_t LongestHistory = 500;
constexpr float RenderSlice = 0.02f;  // seconds mixed at once: sounds end and streams are fed in between

// Copies of a sound that begin within this time are heard as one, so they are played as one that is a little louder.
constexpr double SameMoment = 0.012;
constexpr float LouderCopy = 1.12f;
constexpr int MostCopies = 4;

// The highest peak of all one-shots together. The rest up to full scale is for the music: if the sum went beyond, the
// device's limiter would turn the music down with each blow.
constexpr float CrowdRoom = 0.55f, SmallestShare = 0.15f;

// How loud everything else is while somebody speaks. With more, words can't be understood in a fight.
constexpr float Backdrop = 0.15f;
constexpr float StepBackSeconds = 0.06f, ReturnSeconds = 0.7f;

}  // namespace

Mixer& Mixer::Instance() {
    static Mixer s_mixer;
    return s_mixer;
}

// --- The device ---

void Mixer::OpenDevice() {
    if (_device || _opening.valid()) return;
    try {
        _opening = std::async(std::launch::async, [] { return SoundDevice::Open(); });
    } catch (const std::system_error& error) {
        Log::Warning("[Audio] the game stays silent for now: {}", error.what());
        _untilRetry = RetryPause;
    }
}

bool Mixer::OpenLoopback(int rate) {
    Close();
    _device = SoundDevice::OpenLoopback(rate);
    return _device != nullptr;
}

void Mixer::Close() {
    _sounds.clear();
    if (_opening.valid()) _opening.get();
    _device.reset();
    _untilRetry.reset();
    _paused = false;
    _backdrop = 1.0f;
}

void Mixer::WatchDevice(double seconds) {
    if (_opening.valid() && _opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        _device = _opening.get();
        if (_device) {
            _untilRetry.reset();
        } else if (_untilRetry) {
            _untilRetry = RetryPause;
        } else {
            Log::Info("[Audio] no sound device: the game stays silent");
        }
    }
    if (_device && !_device->IsConnected()) {
        for (Sound& sound : _sounds) sound.player.reset();
        _device.reset();
        _untilRetry = RetryPause;
    }
    if (_untilRetry && !_opening.valid() && (*_untilRetry -= seconds) <= 0.0) OpenDevice();
}

// --- Time ---

void Mixer::Update(double seconds) {
    ++_updates;
    WatchDevice(seconds);
    if (!_device || !_device->IsLoopback()) Advance(seconds);
    if (_device) _device->ForgetUnusedClips();
}

std::vector<float> Mixer::Render(float seconds) {
    std::vector<float> stereo;
    if (!_device || !_device->IsLoopback()) return stereo;
    int frames = static_cast<int>(std::lround(seconds * static_cast<float>(_device->Rate())));
    const int slice = static_cast<int>(RenderSlice * static_cast<float>(_device->Rate()));
    while (frames > 0) {
        const int now = std::min(frames, slice);
        _device->Render(stereo, now);
        Advance(static_cast<double>(now) / _device->Rate());
        frames -= now;
    }
    return stereo;
}

void Mixer::Advance(double seconds) {
    for (Sound& sound : _sounds) {
        if (!IsHalted(sound)) sound.position += seconds * sound.pitch;
    }
    // A sound with a player ends when the device has played its last sample, others by their position.
    std::erase_if(_sounds, [](const Sound& sound) {
        return sound.player ? sound.player->HasEnded() : !sound.loop && sound.position >= sound.clip->Length();
    });
    for (Sound& sound : _sounds) {
        const bool hasRoom = _device && (_device->HasFreeSource() || sound.neverCut);
        if (!sound.player && sound.ComesBack() && hasRoom) GiveVoice(sound);
    }
    StepBackForSpeech(seconds);
    if (_device) _device->FreeFadedSources();
}

void Mixer::StepBackForSpeech(double seconds) {
    // A voice at volume 0 turns nothing down.
    const bool isSpeaking = std::ranges::any_of(
        _sounds, [this](const Sound& sound) { return sound.leads && sound.Loudness() > 0.0f && !IsHalted(sound); });
    // By the same number of decibels each moment: to the ear that is even, while equal steps would leap up at first.
    const float time = static_cast<float>(seconds) / (isSpeaking ? StepBackSeconds : -ReturnSeconds);
    const float backdrop = std::clamp(_backdrop * std::pow(Backdrop, time), Backdrop, 1.0f);
    if (std::exchange(_backdrop, backdrop) == backdrop) return;
    for (const Sound& sound : _sounds) {
        if (sound.player) sound.player->SetGain(GainOf(sound));
    }
}

// --- Sounds ---

void Mixer::Play(const AudioSource& source) {
    std::erase_if(_sounds, [&](const Sound& sound) { return sound.source == source.Id() && !sound.oneShot; });
    Note(*source.Clip(), source._volume, source._loop);
    Add(source, source.Clip(), false, 1.0f);
}

void Mixer::PlayOneShot(const AudioSource& source, AudioClipPtr clip, float gain) {
    Note(*clip, gain * source._volume, false);
    if (!JoinCopy(source, clip, gain)) Add(source, std::move(clip), true, gain);
    FitTogether();
}

bool Mixer::JoinCopy(const AudioSource& source, const AudioClipPtr& clip, float gain) {
    for (Sound& sound : _sounds) {
        if (!sound.oneShot || sound.position > SameMoment || sound.clip != clip || sound.source != source.Id())
            continue;
        sound.gain = std::max(sound.gain, gain);
        if (sound.copies++ < MostCopies) sound.gain *= LouderCopy;
        if (sound.player) sound.player->SetGain(GainOf(sound));
        return true;
    }
    return false;
}

float Mixer::Sound::Peak() const {
    const double length = clip->Length();
    const double left = length > 0.0 ? std::max(0.0, 1.0 - position / length) : 0.0;
    return gain * volume * clip->Peak() * static_cast<float>(left);
}

// Turns new one-shots down so that all together stay within CrowdRoom. Their peaks rarely coincide, so powers are
// added, not peaks. Sounds that are heard already keep their volume: a change would be noticed.
void Mixer::FitTogether() {
    const auto isNew = [this](const Sound& sound) { return sound.startedIn == _updates; };
    float heard = 0.0f, beginning = 0.0f;
    for (const Sound& sound : _sounds) {
        if (!sound.oneShot || sound.leads) continue;
        const float peak = sound.Peak();
        if (isNew(sound)) beginning += peak * peak;
        else heard += peak * peak * sound.share * sound.share;
    }
    if (beginning <= 0.0f) return;
    const float room = std::max(0.0f, CrowdRoom * CrowdRoom - heard);
    const float share = std::clamp(std::sqrt(room / beginning), SmallestShare, 1.0f);
    for (Sound& sound : _sounds) {
        if (!sound.oneShot || sound.leads || !isNew(sound) || std::exchange(sound.share, share) == share) continue;
        if (sound.player) sound.player->SetGain(GainOf(sound));
    }
}

float Mixer::Vary(float variety) {
    return 1.0f + variety * std::uniform_real_distribution<float>(-1.0f, 1.0f)(_variety);
}

void Mixer::Note(const AudioClip& clip, float gain, bool loop) {
    if (history.size() >= LongestHistory) history.erase(history.begin(), history.begin() + LongestHistory / 2);
    history.push_back({clip.Name(), gain, loop});
}

void Mixer::Add(const AudioSource& source, AudioClipPtr clip, bool oneShot, float gain) {
    Sound sound{.source = source.Id(),
                .clip = std::move(clip),
                .oneShot = oneShot,
                .gain = gain * (oneShot ? Vary(source._levelVariety) : 1.0f),
                .volume = source._volume,
                .loop = source._loop && !oneShot,
                .ignoresPause = source._ignoresPause,
                .neverCut = source._neverCut,
                .leads = source._leads,
                .pitch = oneShot ? Vary(source._pitchVariety) : 1.0f,
                .startedIn = _updates};
    GiveVoice(sound);
    if (_device && !sound.player && oneShot) return;
    _sounds.push_back(std::move(sound));
}

void Mixer::GiveVoice(Sound& sound) {
    if (!_device || !MakeRoomFor(sound)) return;
    const double length = sound.clip->Length();
    const double from = length > 0.0 ? std::fmod(sound.position, length) : 0.0;
    sound.player = std::make_unique<SoundDevice::Player>(*_device, sound.clip, from, sound.loop, IsHalted(sound),
                                                         GainOf(sound), sound.pitch);
}

bool Mixer::MakeRoomFor(const Sound& sound) {
    if (_device->HasFreeSource()) return true;
    Sound* quietest = nullptr;
    for (Sound& other : _sounds) {
        if (!other.player || other.neverCut || other.leads) continue;
        if (!quietest || other.Loudness() < quietest->Loudness()) quietest = &other;
    }
    const bool mustBeHeard = sound.neverCut || sound.leads;
    if (!quietest || (!mustBeHeard && quietest->Loudness() > sound.Loudness())) return false;
    quietest->player.reset();
    if (!quietest->ComesBack()) quietest->position = quietest->clip->Length();  // over with the next update
    return true;
}

void Mixer::Stop(const AudioSource& source) {
    std::erase_if(_sounds, [&](const Sound& sound) { return sound.source == source.Id(); });
}

bool Mixer::IsPlaying(const AudioSource& source) const {
    return std::ranges::any_of(_sounds, [&](const Sound& sound) { return sound.source == source.Id(); });
}

void Mixer::HasChanged(const AudioSource& source) {
    for (Sound& sound : _sounds) {
        if (sound.source != source.Id()) continue;
        sound.volume = source._volume;
        sound.ignoresPause = source._ignoresPause;
        if (!sound.oneShot) sound.loop = source._loop;
        if (!sound.player) continue;
        sound.player->SetGain(GainOf(sound));
        sound.player->SetLoop(sound.loop);
        sound.player->SetHalted(IsHalted(sound));
    }
}

void Mixer::SetPaused(bool paused) {
    if (std::exchange(_paused, paused) == paused) return;
    for (Sound& sound : _sounds) {
        if (sound.player) sound.player->SetHalted(IsHalted(sound));
    }
}
