// The one place that decides whether the game clock runs. Every feature that must stop the battle owns one reason;
// while any is set, the clock stands still, and otherwise it runs at the slow-motion factor.
#pragma once

#include <cstdint>
#include <string_view>

class BattleGameplayPause {
public:
    // Bits, not counters: a feature that nests counts for itself.
    enum Reason : uint32_t {
        None = 0,
        UpgradePanel = 1,
        CharacterPanel = 2,
        SkillPanel = 4,
        Backpack = 8,
        Shop = 16,
        RelicDetail = 32,
        QuitConfirm = 64,
        SpellingChallenge = 128,
        LevelUpCeremony = 256,
        BossKillCinematic = 512,
        CombatHitStop = 1024,
        LoadPreview = 2048,
        ReviewPrompt = 4096,
        Settlement = 8192,
        TutorialCoach = 16384,
    };

    static bool IsFrozen() { return s_mask != 0; }
    static uint32_t CurrentMask() { return s_mask; }
    static bool HasReason(uint32_t reasons) { return (s_mask & reasons) != 0; }     // any of them
    static bool IsCombatHitStopOnly() { return s_mask == CombatHitStop; }
    static bool ShouldAbortSkillAim() { return IsFrozen() && !IsCombatHitStopOnly(); }

    static void Push(uint32_t reasons);
    static void Pop(uint32_t reasons);
    static void Set(uint32_t reasons, bool active) { active ? Push(reasons) : Pop(reasons); }

    static void SetSlowMo(float scale);      // 0.05..1; never lifts a pause
    static void ClearSlowMo() { SetSlowMo(1.0f); }

    // Lifts everything. `reason` names the caller in the log.
    static void ClearAll(std::string_view reason = {});

private:
    static void ApplyTimeScale();

    static inline uint32_t s_mask = 0;
    static inline float s_slowMoScale = 1.0f;
};
