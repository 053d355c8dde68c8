#include "Audio/AudioSettings.h"

#include <optional>

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Preferences.h"

namespace {

constexpr int DefaultVolumePercent = 50;

// One volume and its place in the preferences.
struct Setting {
    const char* key;
    std::optional<int> percent;      // none until it is first asked for

    int Get() {
        if (!percent) percent = Math::Clamp(Preferences::GetInt(key, DefaultVolumePercent), 0, 100);
        return *percent;
    }
    float Multiplier() { return static_cast<float>(Get()) / 100.0f; }
    void Set(int wanted) {
        percent = Math::Clamp(wanted, 0, 100);
        Preferences::SetInt(key, *percent);
        Preferences::Save();
    }
};

Setting s_sfx{"audio_sfx_volume_percent", {}};
Setting s_voice{"audio_voice_volume_percent", {}};
Setting s_music{"audio_music_volume_percent", {}};

// Services that don't exist yet read the settings when they are created.
void ApplyToRuntime() {
    if (GameAudio* audio = GameAudio::Instance()) {
        audio->ApplySavedSfxVolume();
        audio->ApplySavedVoiceVolume();
    }
    if (GameMusic* music = GameMusic::Instance()) music->ApplySavedMusicVolume();
}

void Change(Setting& setting, int percent) {
    setting.Set(percent);
    ApplyToRuntime();
}

}  // namespace

int AudioSettings::SfxVolumePercent() { return s_sfx.Get(); }
int AudioSettings::VoiceVolumePercent() { return s_voice.Get(); }
int AudioSettings::MusicVolumePercent() { return s_music.Get(); }
void AudioSettings::SetSfxVolumePercent(int percent) { Change(s_sfx, percent); }
void AudioSettings::SetVoiceVolumePercent(int percent) { Change(s_voice, percent); }
void AudioSettings::SetMusicVolumePercent(int percent) { Change(s_music, percent); }
float AudioSettings::SfxVolumeMultiplier() { return s_sfx.Multiplier(); }
float AudioSettings::VoiceVolumeMultiplier() { return s_voice.Multiplier(); }
float AudioSettings::MusicVolumeMultiplier() { return s_music.Multiplier(); }

void AudioSettings::Reset() {
    for (Setting* setting : {&s_sfx, &s_voice, &s_music}) setting->percent.reset();
}
