/*
 * Keeps the settings of one source and passes its requests to the Mixer, which does the playing.
 * The setters for loop, volume and pause report only real changes, so setting the same volume in
 * each frame doesn't touch the device.
 */
#include "Engine/Audio/AudioSource.h"

#include "Engine/Audio/Mixer.h"

void AudioSource::SetLoop(bool loop) {
    if (std::exchange(_loop, loop) != loop) Mixer::Instance().HasChanged(*this);
}

void AudioSource::SetVolume(float volume) {
    if (std::exchange(_volume, volume) != volume) Mixer::Instance().HasChanged(*this);
}

void AudioSource::SetIgnoresPause(bool ignores) {
    if (std::exchange(_ignoresPause, ignores) != ignores) Mixer::Instance().HasChanged(*this);
}

void AudioSource::Play() {
    // The mixer dereferences the clip, so it must exist. When nothing can start, the clip that
    // plays already goes on.
    if (IsActive() && _clip) Mixer::Instance().Play(*this);
}

void AudioSource::PlayOneShot(AudioClipPtr clip, float gain) {
    if (IsActive() && clip) Mixer::Instance().PlayOneShot(*this, std::move(clip), gain);
}

void AudioSource::Stop() { Mixer::Instance().Stop(*this); }

bool AudioSource::IsPlaying() const { return Mixer::Instance().IsPlaying(*this); }

void AudioSource::OnDisable() { Stop(); }
