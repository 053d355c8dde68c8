// All sound effects and spoken words: which clip, how loud, and how often at most. Created once when the game starts,
// and kept across scenes. A missing clip is silent.
//
//     if (GameAudio* audio = GameAudio::Instance()) audio->PlayLevelUp();
//
// A weapon's sounds are named by its set: "r1" to "r5", "m1" to "m3", "e", "f" and "d". Gaps between sounds are counted
// in real time, so that they are the same in a paused game.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Component.h"

class GameAudio : public Component {
public:
    static GameAudio* Instance() { return s_instance.Get(); }  // null before the game has started

    // --- Events ---
    void PlayBossAppear() { Play("boss_appear"); }
    void PlayBossDeath() { Play("boss_death"); }
    void PlayLevelUp() { Play("level_up"); }
    void PlaySpellingOk() { Play("spelling_ok"); }
    void PlaySpellingBad() { Play("spelling_bad"); }
    void PlayChestOpen() { Play("chest_open"); }
    void PlayNpcShopOpen() { Play("npc_shop_open", 1.75f); }
    void PlayPickupGold() { Play("pickup_gold"); }
    void PlayPickupDiamond() { Play("pickup_diamond"); }
    void PlayRelicDrop() { Play("relic_drop", 2.0f); }
    void PlayManaEmpty();  // at most every 0.4 s
    void PlayManaEmptyImmediate();
    void PlaySkillSfx(std::string_view clipId) { PlayOn(*_shotSrc, clipId); }

    // --- The interface; screens ask UiAudio ---
    void PlayUiClick() { PlayUi("ui_click"); }
    void PlayUiClickSecondary() { PlayUi("ui_click_secondary"); }
    void PlayUiHover() { PlayUi("ui_hover"); }
    void PlayUiTabSwitch() { PlayUi("ui_tab_switch"); }
    void PlayUiPanelOpen() { PlayUi("ui_panel_open"); }
    void PlayUiPanelClose() { PlayUi("ui_panel_close"); }
    void PlayUiConfirm() { PlayUi("ui_confirm"); }
    void PlayUiCancel() { PlayUi("ui_cancel"); }
    void PlayUiError() { PlayUiCancel(); }  // has no clip of its own
    void PlayUiSelect() { PlayUi("ui_select"); }
    void PlayUiEquip() { PlayUi("ui_equip"); }
    void PlayUiPurchase() { PlayUi("ui_purchase"); }
    void PlayUiNotification() { PlayUi("ui_notification"); }
    void PlayUiTaskComplete() { PlayUi("ui_task_complete"); }
    void PlayUiToggleOn() { PlayUi("ui_toggle_on"); }
    void PlayUiToggleOff() { PlayUi("ui_toggle_off"); }

    // --- Fighting ---
    void PlayWeaponFire(std::string_view set);  // empty, or without a clip: "character_shoot"
    void PlayWeaponHit(std::string_view set);
    void PlayWeaponExplode(std::string_view set);
    void PlayWeaponM3Block();
    void PlayCombatCritLayer();
    void PlayCombatKillShatter();                          // once per frame, however many fall
    void PlayMonsterDeathCry(char letter, bool isRanged);  // two different ones per frame

    // --- Loops, as of a laser. Only the one that was started last is heard. ---
    void StartWeaponLoop(std::string_view set);  // each call needs a StopWeaponLoop
    void StopWeaponLoop(std::string_view set);
    void ForceStopWeaponLoop(std::string_view set);  // however often it was started
    void StopAllWeaponLoops();
    // For components that play a loop on a source of their own.
    AudioClipPtr GetWeaponLoopClip(std::string_view set) const;
    float EffectiveWeaponLoopVolume() const;  // 0 while the game is paused

    void StopCombatOneShots();  // cuts events and spoken words too, but no hits
    void StopAllCombatAudio();

    // --- Spoken words, one at a time ---
    void PlayWordPronunciation(int vocabId, const std::string& english);

    void ApplySavedSfxVolume();
    void ApplySavedVoiceVolume();

    void OnCreate() override;
    void OnFrame() override;

private:
    AudioSource* AddSource(bool loops, bool ignoresPause);
    void Play(std::string_view clipId, float volumeScale = 1.0f) { PlayOn(*_src, clipId, volumeScale); }
    void PlayUi(std::string_view clipId) { PlayOn(*_uiSrc, clipId); }
    void PlayOn(AudioSource& source, std::string_view clipId, float volumeScale = 1.0f);
    void PlayHitOneShot(const AudioClipPtr& clip, float extraScale);
    bool PlayM2Thrust();
    void SilenceLoop(std::string_view set);
    Routine CoPronounce(std::string address, std::string english);

    static inline Ref<GameAudio> s_instance;

    Ref<AudioSource> _src;       // events
    Ref<AudioSource> _shotSrc;   // weapon fire and skills
    Ref<AudioSource> _uiSrc;     // the interface: a button is heard to its end, also when it ends the fight
    Ref<AudioSource> _voiceSrc;  // spoken words: each cuts the one before
    Ref<AudioSource> _hitSrc;    // apart from the others, so that StopCombatOneShots spares them
    Ref<AudioSource> _m2ThrustSrc;
    Ref<AudioSource> _loopSrc;
    float _masterVolume = 0.5f;
    float _wordPronunciationVolume = 1.0f;

    std::vector<AudioClipPtr> _m2Thrusts;
    size_t _nextM2Thrust = 0;
    std::map<std::string, int, std::less<>> _loopUsers;  // by weapon set

    // Real time at which each was last played.
    static constexpr double LongAgo = -999.0;
    double _lastR2FireAt = LongAgo, _lastM3BlockAt = LongAgo, _lastManaEmptyAt = LongAgo;
    double _lastR4HitAt = LongAgo, _lastEHitAt = LongAgo, _lastFHitAt = LongAgo;
    int64_t _killShatterFrame = -1, _deathCryFrame = -1;
    std::vector<std::string> _deathCries;  // played in _deathCryFrame

    RoutineHandle _pronunciation;
};

// Names the death cry of each letter monster.
namespace MonsterDeathCryCatalog {

inline constexpr int MaxCriesPerFrame = 2;
inline constexpr float HitExtraScale = 0.9f;

std::string ClipId(char letter, bool isRanged);

}  // namespace MonsterDeathCryCatalog
