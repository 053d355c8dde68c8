// The player's volumes for sounds, spoken words and music on this device, in whole percent. A change is heard at once.
#pragma once

namespace AudioSettings {

int SfxVolumePercent();  // 0..100
int VoiceVolumePercent();
int MusicVolumePercent();
void SetSfxVolumePercent(int percent);
void SetVoiceVolumePercent(int percent);
void SetMusicVolumePercent(int percent);

float SfxVolumeMultiplier();  // 0..1
float VoiceVolumeMultiplier();
float MusicVolumeMultiplier();

}  // namespace AudioSettings
