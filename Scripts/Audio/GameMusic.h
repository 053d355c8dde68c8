// The background music. Each phase of the game has its tracks: entering a phase fades to one of them, unless a track of
// that phase plays already. Created once when the game starts, and kept across scenes.
#pragma once

#include <span>
#include <string>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Component.h"

class GameMusic : public Component {
public:
    enum class Phase { NonCombat, Combat, Boss };

    static GameMusic* Instance() { return s_instance.Get(); }  // null before the game has started

    Phase CurrentPhase() const { return _phase; }
    // Each also ends a global pause of all sounds.
    void EnterNonCombat();  // menus, loadout, settlement
    void EnterCombat();
    void EnterBossEncounter();
    void ExitBossEncounter();  // back to the combat track that the boss interrupted, from its start

    void ApplySavedMusicVolume();

    void OnCreate() override;
    void OnFrame() override;

private:
    AudioSource* AddSource();
    void WakeUp();
    bool IsPlaying() const;
    bool IsAudible() const;
    void FadeToRandom(std::span<const char* const> pool);
    void FadeToCombatTrack();
    void CrossfadeTo(const std::string& clipId, bool loop);
    Routine CoCrossfade(AudioClipPtr clip, std::string clipId, bool loop);
    void PlayOnActive(const AudioClipPtr& clip, const std::string& clipId, bool loop);

    static inline Ref<GameMusic> s_instance;

    // _active is heard. A crossfade starts the next track on _idle and then swaps the two.
    Ref<AudioSource> _active, _idle;
    RoutineHandle _crossfade;
    float _musicVolume = 0.5f;

    Phase _phase = Phase::NonCombat;
    std::string _currentClipId;  // of the track last started or faded to
    int _combatIndex = 0;        // in the list of combat tracks, which play in turn
};
