// The one place that decides whether the game clock runs. Every feature that must stop the battle owns one reason;
// while any is set, the clock stands still, and otherwise it runs at the slow-motion factor.
#pragma once

#include <cstdint>
#include <string_view>

namespace BattleGameplayPause {

// One bit each: pushed twice and popped once, a reason is gone.
enum Reason : uint32_t {
    None = 0,
    UpgradePanel = 1,
    CharacterPanel = 2,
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

uint32_t CurrentMask();
bool HasReason(uint32_t reasons);  // any of them
bool IsFrozen();
bool IsCombatHitStopOnly();
bool ShouldAbortSkillAim();

void Push(uint32_t reasons);
void Pop(uint32_t reasons);

void SetSlowMo(float scale);  // 0.05..1; has no effect while a reason is set
void ClearSlowMo();

// Lifts everything. `reason` names the caller in the log.
void ClearAll(std::string_view reason = {});

}  // namespace BattleGameplayPause
