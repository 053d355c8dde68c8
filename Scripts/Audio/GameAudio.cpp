#include "Audio/GameAudio.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "Audio/AudioSettings.h"
#include "Core/BattleGameplayPause.h"
#include "Core/DeviceRuntimeLog.h"
#include "Core/Letters.h"
#include "Data/Words/WordAudioPaths.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/Log.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr const char* ResDir = "Audio/";
constexpr const char* CharacterShoot = "character_shoot";  // for weapons without a shot of their own
constexpr const char* HitNormal = "hit_normal";            // for whatever hits without a sound of its own

// Seconds from one sound to the next of its kind: rapid fire, and weapons that hurt many times a second.
constexpr double R2FireGap = 0.05;
constexpr double M3BlockGap = 0.12;
constexpr double R4HitGap = 0.16;
constexpr double DotHitGap = 0.14;
constexpr double ManaEmptyGap = 0.4;

// Shares of the master volume.
constexpr float LoopVolume = 0.52f;
constexpr float HitVolume = 1.42f;
constexpr float M2FireVolume = 0.62f;  // low, so that the hit stands out
constexpr float DFireVolume = 0.5f;    // laying a mine
// On top of HitVolume.
constexpr float R4HitVolume = 0.33f;
constexpr float M2HitVolume = 1.55f;

constexpr int MaxM2Thrusts = 8;

// How much a fight's sounds differ from one time to the next.
constexpr float PitchVariety = 0.06f, LevelVariety = 0.08f;

AudioClipPtr Load(std::string_view clipId) { return Resources::LoadSound(fmt::format("{}{}", ResDir, clipId)); }

AudioClipPtr LoadOr(std::string_view clipId, const char* otherwise) {
    const AudioClipPtr clip = Load(clipId);
    return clip ? clip : Load(otherwise);
}

// Whether `last` is at least `gap` ago; sets it to now if so.
bool PassGap(double& last, double gap) {
    if (Clock::RealNow() - last < gap) return false;
    last = Clock::RealNow();
    return true;
}

// False, with a warning in the log, when the recording can't be played.
bool IsAudible(const AudioClip::Loaded& recording, const std::string& english, const std::string& address) {
    if (!recording.clip) {
        DeviceRuntimeLog::Warn("Voice", "load fail", fmt::format("{} {} url={}", english, recording.error, address));
        return false;
    }
    if (recording.clip->Length() > 0.0f) return true;
    DeviceRuntimeLog::Warn("Voice", "empty clip", english);
    return false;
}

}  // namespace

void GameAudio::OnCreate() {
    if (s_instance) return Node().Destroy();
    s_instance = this;
    Node().KeepAcrossScenes();
    _src = AddSource(false, true);
    _uiSrc = AddSource(false, true);
    _voiceSrc = AddSource(false, true);
    _voiceSrc->SetLeads(true);
    _shotSrc = AddSource(false, true);
    _hitSrc = AddSource(false, true);
    for (const Ref<AudioSource>& source : {_shotSrc, _hitSrc}) source->SetVariety(PitchVariety, LevelVariety);
    _m2ThrustSrc = AddSource(false, false);
    _loopSrc = AddSource(true, false);

    // Decodes all sounds in the background, so that the first shot of a battle doesn't wait for its file.
    Resources::Preload(ResDir);
    ApplySavedSfxVolume();
    ApplySavedVoiceVolume();
}

AudioSource* GameAudio::AddSource(bool loops, bool ignoresPause) {
    auto& source = Node().Add<AudioSource>();
    source.SetLoop(loops);
    source.SetIgnoresPause(ignoresPause);
    return &source;
}

void GameAudio::ApplySavedSfxVolume() {
    _masterVolume = AudioSettings::SfxVolumeMultiplier();
    if (_loopSrc->IsPlaying()) _loopSrc->SetVolume(EffectiveWeaponLoopVolume());
}

void GameAudio::ApplySavedVoiceVolume() { _wordPronunciationVolume = AudioSettings::VoiceVolumeMultiplier(); }

// --- Used by all effects ---

void GameAudio::PlayOn(AudioSource& source, std::string_view clipId, float volumeScale) {
    source.PlayOneShot(Load(clipId), Math::Clamp(volumeScale, 0.0f, 2.0f) * _masterVolume);
}

void GameAudio::PlayHitOneShot(const AudioClipPtr& clip, float extraScale) {
    _hitSrc->PlayOneShot(clip, Math::Clamp(extraScale, 0.05f, 2.0f) * _masterVolume * HitVolume);
}

void GameAudio::PlayManaEmpty() {
    if (Clock::RealNow() - _lastManaEmptyAt >= ManaEmptyGap) PlayManaEmptyImmediate();
}

void GameAudio::PlayManaEmptyImmediate() {
    _lastManaEmptyAt = Clock::RealNow();
    Play("mana_empty");
}

// --- Fighting ---

void GameAudio::PlayWeaponFire(std::string_view set) {
    if (set.empty()) return PlayOn(*_shotSrc, CharacterShoot);
    if (set == "r2" && !PassGap(_lastR2FireAt, R2FireGap)) return;
    if (set == "m2" && PlayM2Thrust()) return;

    const std::string clipId = fmt::format("weapon_fire_{}", set);
    if (!Load(clipId)) return PlayOn(*_shotSrc, CharacterShoot);
    PlayOn(*_shotSrc, clipId, set == "d" ? DFireVolume : 1.0f);
}

// The clips of a thrust take turns. Each one cuts the one before.
bool GameAudio::PlayM2Thrust() {
    if (_m2Thrusts.empty()) {
        for (int number = 1; number <= MaxM2Thrusts; ++number) {
            const AudioClipPtr clip = Load(fmt::format("weapon_fire_m2_{:02}", number));
            if (!clip) break;
            _m2Thrusts.push_back(clip);
        }
        if (_m2Thrusts.empty()) return false;
    }
    _m2ThrustSrc->SetClip(_m2Thrusts[_nextM2Thrust++ % _m2Thrusts.size()]);
    _m2ThrustSrc->SetVolume(_masterVolume * M2FireVolume);
    _m2ThrustSrc->Play();
    return true;
}

void GameAudio::PlayWeaponHit(std::string_view set) {
    if (set.empty()) return;
    if (set == "r4" && !PassGap(_lastR4HitAt, R4HitGap)) return;
    if (set == "e" && !PassGap(_lastEHitAt, DotHitGap)) return;
    if (set == "f" && !PassGap(_lastFHitAt, DotHitGap)) return;
    if (set == "m2") _m2ThrustSrc->Stop();  // so that the hit stands out

    const AudioClipPtr clip = Load(fmt::format("weapon_hit_{}", set));
    if (!clip) return PlayHitOneShot(Load(HitNormal), 1.0f);
    PlayHitOneShot(clip, set == "m2" ? M2HitVolume : set == "r4" ? R4HitVolume : 1.0f);
}

void GameAudio::PlayWeaponExplode(std::string_view set) {
    if (!set.empty()) PlayHitOneShot(LoadOr(fmt::format("weapon_explode_{}", set), HitNormal), 1.0f);
}

void GameAudio::PlayWeaponM3Block() {
    const AudioClipPtr clip = Load("weapon_m3_block");
    if (clip && PassGap(_lastM3BlockAt, M3BlockGap)) PlayHitOneShot(clip, 1.15f);
}

void GameAudio::PlayCombatCritLayer() {
    const AudioClipPtr clip = Load("combat_crit_layer");
    if (!clip) return PlayHitOneShot(Load(HitNormal), 1.12f);
    PlayHitOneShot(clip, 0.85f);
}

void GameAudio::PlayCombatKillShatter() {
    if (std::exchange(_killShatterFrame, Clock::FrameCount()) == Clock::FrameCount()) return;
    const AudioClipPtr clip = Load("combat_kill_shatter");
    if (!clip) return PlayHitOneShot(Load(HitNormal), 1.2f);
    PlayHitOneShot(clip, 0.9f);
}

void GameAudio::PlayMonsterDeathCry(char letter, bool isRanged) {
    if (std::exchange(_deathCryFrame, Clock::FrameCount()) != Clock::FrameCount()) _deathCries.clear();
    const std::string clipId = MonsterDeathCryCatalog::ClipId(letter, isRanged);
    if (_deathCries.size() >= MonsterDeathCryCatalog::MaxCriesPerFrame) return;
    if (std::ranges::find(_deathCries, clipId) != _deathCries.end()) return;
    _deathCries.push_back(clipId);  // counts even if its clip is missing
    PlayHitOneShot(Load(clipId), MonsterDeathCryCatalog::HitExtraScale);
}

// --- Loops ---

void GameAudio::StartWeaponLoop(std::string_view set) {
    const AudioClipPtr clip = GetWeaponLoopClip(set);
    if (!clip || _loopUsers[std::string(set)]++ > 0) return;
    _loopSrc->SetClip(clip);
    _loopSrc->SetVolume(EffectiveWeaponLoopVolume());
    _loopSrc->Play();
}

void GameAudio::StopWeaponLoop(std::string_view set) {
    const auto users = _loopUsers.find(set);
    if (users == _loopUsers.end() || --users->second > 0) return;
    _loopUsers.erase(users);
    SilenceLoop(set);
}

void GameAudio::ForceStopWeaponLoop(std::string_view set) {
    const auto users = _loopUsers.find(set);
    if (users != _loopUsers.end()) _loopUsers.erase(users);
    SilenceLoop(set);
}

// A loop that was replaced by this one isn't started again.
void GameAudio::SilenceLoop(std::string_view set) {
    if (_loopSrc->Clip() == GetWeaponLoopClip(set)) _loopSrc->Stop();
}

void GameAudio::StopAllWeaponLoops() {
    _loopUsers.clear();
    _loopSrc->Stop();
}

AudioClipPtr GameAudio::GetWeaponLoopClip(std::string_view set) const {
    return set.empty() ? nullptr : Load(fmt::format("weapon_loop_{}", set));
}

// Silent while a window pauses the game, but not during the short freeze of a heavy hit.
float GameAudio::EffectiveWeaponLoopVolume() const {
    const bool isHushed = BattleGameplayPause::IsFrozen() && !BattleGameplayPause::IsCombatHitStopOnly();
    return isHushed ? 0.0f : _masterVolume * LoopVolume;
}

void GameAudio::OnFrame() { _loopSrc->SetVolume(EffectiveWeaponLoopVolume()); }

void GameAudio::StopCombatOneShots() {
    _src->Stop();
    _shotSrc->Stop();
    _voiceSrc->Stop();
}

void GameAudio::StopAllCombatAudio() {
    StopCombatOneShots();
    StopAllWeaponLoops();
}

// --- Spoken words ---

void GameAudio::PlayWordPronunciation(int vocabId, const std::string& english) {
    if (vocabId <= 0 || english.empty()) return;
    Audio::SetPaused(false);
    const std::string address = WordAudioPaths::ResolvePlayableUrl(vocabId, english);
    if (address.empty()) {
        DeviceRuntimeLog::Warn("Voice", "no url", english);
        Log::Warning("[GameAudio] 无读音文件: {}", english);
        return;
    }
    _pronunciation.Stop();  // a word that is still being loaded isn't wanted any more
    _pronunciation = Start(CoPronounce(address, english));
}

Routine GameAudio::CoPronounce(std::string address, std::string english) {
    Pending<AudioClip::Loaded> request = AudioClip::FromFileAsync(address);
    co_await NextFrame();  // if another word is asked for in this frame, only that one is heard
    co_await Until(request);
    if (!IsAudible(request.Result(), english, address)) {
        // A damaged installed recording would stay so: the one shipped with the game is played instead.
        const std::string shipped = WordAudioPaths::ShippedFile(english);
        if (address == shipped) co_return;
        request = AudioClip::FromFileAsync(shipped);
        co_await Until(request);
        if (!IsAudible(request.Result(), english, shipped)) co_return;
    }
    _voiceSrc->Stop();
    _voiceSrc->PlayOneShot(request.Result().clip, _wordPronunciationVolume);
}

std::string MonsterDeathCryCatalog::ClipId(char letter, bool isRanged) {
    return fmt::format("monster_death_{}_{}", static_cast<char>('a' + Letters::Index(letter)),
                       isRanged ? "ranged" : "melee");
}
