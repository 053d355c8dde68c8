#include "Audio/AudioSettings.h"

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Core/PercentSetting.h"

namespace {

PercentSetting s_sfx("audio_sfx_volume_percent", 0, 100, 50);
PercentSetting s_voice("audio_voice_volume_percent", 0, 100, 50);
PercentSetting s_music("audio_music_volume_percent", 0, 100, 50);

float Multiplier(PercentSetting& setting) { return static_cast<float>(setting.Get()) / 100.0f; }

// Services that don't exist yet read the settings when they are created.
void Change(PercentSetting& setting, int percent) {
    setting.Set(percent);
    if (GameAudio* audio = GameAudio::Instance()) {
        audio->ApplySavedSfxVolume();
        audio->ApplySavedVoiceVolume();
    }
    if (GameMusic* music = GameMusic::Instance()) music->ApplySavedMusicVolume();
}

}  // namespace

int AudioSettings::SfxVolumePercent() { return s_sfx.Get(); }
int AudioSettings::VoiceVolumePercent() { return s_voice.Get(); }
int AudioSettings::MusicVolumePercent() { return s_music.Get(); }
void AudioSettings::SetSfxVolumePercent(int percent) { Change(s_sfx, percent); }
void AudioSettings::SetVoiceVolumePercent(int percent) { Change(s_voice, percent); }
void AudioSettings::SetMusicVolumePercent(int percent) { Change(s_music, percent); }
float AudioSettings::SfxVolumeMultiplier() { return Multiplier(s_sfx); }
float AudioSettings::VoiceVolumeMultiplier() { return Multiplier(s_voice); }
float AudioSettings::MusicVolumeMultiplier() { return Multiplier(s_music); }

void AudioSettings::Reset() {
    for (PercentSetting* setting : {&s_sfx, &s_voice, &s_music}) setting->Reset();
}
