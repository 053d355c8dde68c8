/*
 * Reads and stores the three volumes and hands a change to the audio services that exist. The
 * setters share one path through Change, and the multipliers are derived from the stored
 * percentages at each call.
 */
#include "Audio/AudioSettings.h"

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Core/PercentSetting.h"

namespace {

constexpr PercentSetting Sfx{"audio_sfx_volume_percent", 0, 100, 50};
constexpr PercentSetting Voice{"audio_voice_volume_percent", 0, 100, 50};
constexpr PercentSetting Music{"audio_music_volume_percent", 0, 100, 50};

// Converted before dividing, since whole numbers would give 0 for everything below 100. 50 percent
// becomes 0.5.
float Multiplier(const PercentSetting& setting) { return static_cast<float>(setting.Get()) / 100.0f; }

// Also changes what plays now. A service that doesn't exist yet reads the settings when it is created.
void Change(const PercentSetting& setting, int percent) {
    // Stored before the services are told, because they apply the saved values.
    setting.Set(percent);
    // Whichever setting changed, all are applied again, so this needn't know which service it
    // belongs to.
    if (GameAudio* audio = GameAudio::Instance()) {
        audio->ApplySavedSfxVolume();
        audio->ApplySavedVoiceVolume();
    }
    if (GameMusic* music = GameMusic::Instance()) music->ApplySavedMusicVolume();
}

}  // namespace

int AudioSettings::SfxVolumePercent() { return Sfx.Get(); }
int AudioSettings::VoiceVolumePercent() { return Voice.Get(); }
int AudioSettings::MusicVolumePercent() { return Music.Get(); }
void AudioSettings::SetSfxVolumePercent(int percent) { Change(Sfx, percent); }
void AudioSettings::SetVoiceVolumePercent(int percent) { Change(Voice, percent); }
void AudioSettings::SetMusicVolumePercent(int percent) { Change(Music, percent); }
float AudioSettings::SfxVolumeMultiplier() { return Multiplier(Sfx); }
float AudioSettings::VoiceVolumeMultiplier() { return Multiplier(Voice); }
float AudioSettings::MusicVolumeMultiplier() { return Multiplier(Music); }
