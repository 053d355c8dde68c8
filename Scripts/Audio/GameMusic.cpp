/*
 * Plays one background track at a time on two sources, so that one can fade out while the other
 * fades in. A request for a phase first refreshes the volume, then picks a track and hands it to
 * CrossfadeTo, which fades if something plays and starts the track at once if nothing does. Menu
 * and boss tracks loop. Combat tracks play once, and OnFrame starts the next when one ends.
 */
#include "Audio/GameMusic.h"

#include <iterator>

#include "Audio/AudioSettings.h"
#include "Core/DeviceRuntimeLog.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Random.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr const char* ResDir = "Audio/";
constexpr const char* NonCombatPool[] = {"bgm_menu", "bgm_loadout"};
constexpr const char* CombatPool[] = {"combat_01", "combat_02", "combat_03"};
constexpr const char* BossPool[] = {"boss_01", "boss_02"};

constexpr float CrossfadeSeconds = 1.15f;
// At or below this volume the music counts as unheard, so entering the menu or combat phase again
// picks a track anew.
constexpr float Inaudible = 0.001f;

AudioClipPtr Load(const std::string& clipId) {
    const std::string path = ResDir + clipId;
    AudioClipPtr clip = Resources::LoadSound(path);
    if (!clip) DeviceRuntimeLog::Warn("BGM", "clip missing", path);
    return clip;
}

}  // namespace

void GameMusic::OnCreate() {
    // A second instance removes itself before it adds sources, so the first keeps the music.
    if (s_instance) return Node().Destroy();
    s_instance = this;
    Node().KeepAcrossScenes();
    _active = AddSource();
    _idle = AddSource();
    ApplySavedMusicVolume();
}

AudioSource* GameMusic::AddSource() {
    auto& source = Node().Add<AudioSource>();
    source.SetLoop(true);
    source.SetNeverCut(true);
    return &source;
}

// During a fade the new volume is where the fade ends.
void GameMusic::ApplySavedMusicVolume() {
    _musicVolume = AudioSettings::MusicVolumeMultiplier();
    // A running fade is left alone: CoCrossfade sets both volumes each frame and reads
    // _musicVolume as it goes.
    if (!_crossfade.IsRunning() && _active->IsPlaying()) _active->SetVolume(_musicVolume);
}

// --- Phases ---

void GameMusic::EnterNonCombat() {
    // Comes before the test, because IsAudible reads the volume that is refreshed here.
    WakeUp();
    if (_phase == Phase::NonCombat && IsAudible()) return;
    _phase = Phase::NonCombat;
    FadeToRandom(NonCombatPool);
}

void GameMusic::EnterCombat() {
    WakeUp();
    if (_phase == Phase::Combat && IsAudible()) return;
    _phase = Phase::Combat;
    _combatIndex = Random::Range(0, static_cast<int>(std::size(CombatPool)));
    FadeToCombatTrack();
}

void GameMusic::EnterBossEncounter() {
    WakeUp();
    // Tests IsPlaying, not IsAudible, so repeated calls with the music turned down to zero don't
    // restart the boss track.
    if (_phase == Phase::Boss && IsPlaying()) return;
    _phase = Phase::Boss;
    FadeToRandom(BossPool);
}

void GameMusic::ExitBossEncounter() {
    WakeUp();
    // Outside a boss fight this changes no track, so a stray call can't bring combat music into
    // the menu.
    if (_phase != Phase::Boss) return;
    _phase = Phase::Combat;
    // _combatIndex stands still during the boss phase, so it still names the interrupted track.
    FadeToCombatTrack();
}

void GameMusic::WakeUp() {
    ApplySavedMusicVolume();
    Audio::SetPaused(false);
}

// During a crossfade the old track may end early; the new one counts then.
bool GameMusic::IsPlaying() const { return _active->IsPlaying() || _crossfade.IsRunning(); }
bool GameMusic::IsAudible() const { return IsPlaying() && _musicVolume > Inaudible; }

// Never the same track twice in a row.
void GameMusic::FadeToRandom(std::span<const char* const> pool) {
    const int count = static_cast<int>(pool.size());
    int pick = Random::Range(0, count);
    // With "boss_02" current and 1 drawn, (1 + 1) % 2 gives 0, "boss_01". This needs a pool of at
    // least two tracks.
    if (pool[static_cast<size_t>(pick)] == _currentClipId) pick = (pick + 1) % count;
    CrossfadeTo(pool[static_cast<size_t>(pick)], true);
}

void GameMusic::FadeToCombatTrack() { CrossfadeTo(CombatPool[_combatIndex], false); }

// In a battle one track follows the other without a fade.
void GameMusic::OnFrame() {
    // Without a clip nothing has been started yet, so nothing can have ended.
    const bool hasEnded = _active->Clip() && !_active->IsPlaying() && !_crossfade.IsRunning();
    if (_phase != Phase::Combat || !hasEnded) return;
    // After the last track comes the first: (2 + 1) % 3 = 0. The index moves on even if the clip
    // is missing, so the next frame tries the one after it.
    _combatIndex = (_combatIndex + 1) % static_cast<int>(std::size(CombatPool));
    const std::string clipId = CombatPool[_combatIndex];
    if (const AudioClipPtr clip = Load(clipId)) PlayOnActive(clip, clipId, false);
}

// --- Changing tracks ---

void GameMusic::CrossfadeTo(const std::string& clipId, bool loop) {
    // Loaded before anything is stopped, so that a missing clip leaves the current music
    // untouched.
    const AudioClipPtr clip = Load(clipId);
    if (!clip) {
        // The music that plays goes on, with a running fade. It loops now, for it has to last until the next phase.
        _active->SetLoop(true);
        _idle->SetLoop(true);
        return;
    }
    // A fade cut short hasn't swapped the sources: _active is still the outgoing track, at
    // whatever volume it had reached.
    _crossfade.Stop();
    if (_active->IsPlaying() || _idle->IsPlaying()) {
        _crossfade = Start(CoCrossfade(clip, clipId, loop));
    } else {
        PlayOnActive(clip, clipId, loop);
    }
}

// Clip and name are taken by value, because the routine runs on after its caller's strings are
// gone.
Routine GameMusic::CoCrossfade(AudioClipPtr clip, std::string clipId, bool loop) {
    _idle->Stop();
    _idle->SetClip(clip);
    _idle->SetLoop(loop);
    _idle->SetVolume(0.0f);
    _idle->Play();

    // May be below _musicVolume if an earlier fade was cut short; starting from there avoids a
    // jump in loudness.
    const float from = _active->Volume();
    for (float elapsed = 0.0f; elapsed < CrossfadeSeconds; elapsed += Clock::RealDelta()) {
        // Halfway, at 0.575 s, the share is 0.5: an old track that began at 0.6 is at 0.3, and the
        // new one is at half of _musicVolume.
        const float share = Math::SmoothStep(0.0f, 1.0f, elapsed / CrossfadeSeconds);
        _active->SetVolume(from * (1.0f - share));
        _idle->SetVolume(share * _musicVolume);
        co_await NextFrame();
    }

    // The last step of the loop falls short of a full share, so the end values are set outright.
    _active->Stop();
    _active->SetVolume(0.0f);
    _idle->SetVolume(_musicVolume);
    std::swap(_active, _idle);
    _currentClipId = clipId;
}

void GameMusic::PlayOnActive(const AudioClipPtr& clip, const std::string& clipId, bool loop) {
    _idle->Stop();
    _currentClipId = clipId;
    _active->SetClip(clip);
    _active->SetLoop(loop);
    // Needed even on the same source, since a fade that was cut short can leave it partly turned
    // down.
    _active->SetVolume(_musicVolume);
    _active->Play();
}
