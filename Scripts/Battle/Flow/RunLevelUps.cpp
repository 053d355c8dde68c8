/*
 * Turns kills into experience and experience into levels, one level at a time. A kill adds
 * experience and delays the next celebration a little; Tick then looks each frame for a moment at
 * which nothing else holds the player's attention. TryConsumeOneLevelUp pays for the level at
 * once, and the routine celebrates it and opens the choice. The camera focus outlives the routine
 * and is released by Tick after the choice has closed.
 */
#include "Battle/Flow/RunLevelUps.h"

#include <fmt/format.h>

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/LevelUpVfx.h"
#include "Battle/Flow/BossKills.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/Codex/MonsterCodexProgress.h"

namespace {

constexpr double AfterKillSeconds = 1.2;
constexpr float FocusOrthoMul = 0.42f, FocusZoomSpeed = 2.6f;

void Log(const char* where, const char* what, const std::string& data) {
    AgentDebugLog::Write("FZ1", fmt::format("BattleController.{}", where), what, data);
}

}  // namespace

void RunLevelUps::Begin(BattleRun& run) {
    _run = &run;
    GameEvents::OnLetterMonsterKilled.Add(this, &RunLevelUps::OnLetterMonsterKilled);
}

void RunLevelUps::OnLetterMonsterKilled(const LetterMonsterKill& kill) {
    MonsterCodexProgress::TryRevealOnKill(kill.Letter, kill.QualityTier, kill.IsRanged);
    GainExp(kill.Exp);
    if (kill.Gold >= 1) CurrencyPickup::SpawnGold(kill.Gold, kill.WorldDropPosition);
    GameEvents::RaiseRunResourcesChanged();
    // Leaves time to see the kill before a celebration covers it.
    BlockUpgradePanelFor(AfterKillSeconds);
}

// Keeps the fractions: a bonus of 20 % on 3 points would be lost if every kill were rounded by itself.
void RunLevelUps::GainExp(int amount) {
    const auto* stats = _run->OfPlayer<PlayerStats>();
    const float exact = _leftOverExp + (stats ? stats->ApplyExpGainBonus(amount) : static_cast<float>(amount));
    // At 3.6 points a kill, five kills pay 4, 3, 4, 3 and 4, which is 18 in all, as 5 times 3.6
    // should be. Rounding up leaves a negative rest, -0.4 after the first kill, which the next
    // kill makes good.
    const int paid = Math::RoundToInt(exact);
    _leftOverExp = exact - static_cast<float>(paid);
    GameManager::Instance().RunExp += paid;
}

void RunLevelUps::BlockUpgradePanelFor(double seconds) {
    // The block can only grow: a short one never cuts a longer one that is already running.
    _earliestPanel = std::max(_earliestPanel, Clock::RealNow() + seconds);
}

// --- When ---

bool RunLevelUps::IsLevelDue() const {
    const GameManager& game = GameManager::Instance();
    // The level is tested against the highest one first, so no price is asked for a level beyond
    // it.
    return _run->IsLive() && game.PlayerLevel < LevelProgression::HighestLevel &&
           game.RunExp >= LevelProgression::GetExpNeededForLevel(game.PlayerLevel);
}

bool RunLevelUps::CanTakeLevel(bool ignoreBossCeremony) const {
    if (!_run->hud || _isCeremonyRunning) return false;
    // Nobody would see the celebration behind a window, and the choice would open under a tapping finger.
    if (_run->hud->FrontWindow() != BattleGameplayPause::None) return false;
    // A dead player gains no level, unless a potion brings them back.
    if (_run->IsPlayerDown()) return false;
    // The choice would open under the lesson or the challenge.
    if (BattleNotices::IsGuideBusy() || SpellingChallengeOverlay::IsBlockingGameHotkeys()) return false;
    if (ignoreBossCeremony) return IsLevelDue();  // the ceremony asks, which has shown all deaths before
    const bool isFocused = _run->camera && _run->camera->IsCinematicFocusActive();
    // Another scene holds the camera; a celebration now would pull it away.
    if (Get<BossKills>()->IsCeremonyRunning() || isFocused) return false;
    return Clock::RealNow() >= _earliestPanel && IsLevelDue();
}

void RunLevelUps::Tick() {
    // Runs even when the run has ended, so the camera is released in that case too.
    UpdateCameraFocus();
    if (_run->IsLive()) TryTriggerLevelUp();
}

void RunLevelUps::TryTriggerLevelUp() {
    int newLevel = 0;
    // Surplus experience stays in RunExp. The next level waits until this ceremony and its window
    // are over, so two levels earned by one kill are celebrated one after the other.
    if (TryConsumeOneLevelUp(newLevel, false)) Start(LevelUpCeremonyRoutine(newLevel));
}

bool RunLevelUps::TryConsumeOneLevelUp(int& newLevel, bool ignoreBossCeremony) {
    if (!CanTakeLevel(ignoreBossCeremony)) return false;
    GameManager& game = GameManager::Instance();
    // The price depends on the present level, so it is taken before the level rises: going from 3
    // to 4 costs what level 3 asks. newLevel is written only on success.
    game.RunExp -= LevelProgression::GetExpNeededForLevel(game.PlayerLevel);
    newLevel = ++game.PlayerLevel;
    Log("TryConsumeOneLevelUp", "level consumed",
        fmt::format(R"({{"newLevel":{},"expLeft":{}}})", newLevel, game.RunExp));
    if (auto* stats = _run->OfPlayer<PlayerStats>()) stats->Rebuild();
    return true;
}

// --- How ---

Routine RunLevelUps::LevelUpCeremonyRoutine(int newLevel) {
    const std::string data = fmt::format(R"({{"newLevel":{}}})", newLevel);
    Log("LevelUpCeremonyRoutine", "start", data);
    // Set before the first wait, so that no frame in between can start a second ceremony or
    // release the camera.
    _isCeremonyRunning = true;
    BattleGameplayPause::Push(BattleGameplayPause::LevelUpCeremony);
    if (auto* visual = _run->OfPlayer<PlayerBattleVisual>()) visual->CancelHitFlash();
    _run->FocusOnPlayer(FocusOrthoMul, FocusZoomSpeed);
    _isCameraFocused = true;
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayLevelUp();
    LevelUpVfx::Play(_run->PlayerPosition());
    // The loop below reads _earliestPanel anew each frame, so a block added meanwhile lengthens
    // the wait.
    BlockUpgradePanelFor(LevelUpVfx::CeremonyDuration);
    while (Clock::RealNow() < _earliestPanel) co_await NextFrame();

    // A player who has ended the run meanwhile chooses when the exploration goes on.
    if (!_run->IsLive()) {
        // Cleared along with the focus, or UpdateCameraFocus would end it a second time later,
        // perhaps one that belongs to another scene.
        _isCameraFocused = false;
        _run->EndFocus();
        // Free exploration sets the run live again. The level is already paid for, so the choice
        // is only put off.
        co_await Until([this] { return _run->IsLive(); });
    }
    // No wait lies between this and the opening of the panel, so UpdateCameraFocus can't run in
    // the gap and let the camera go too early.
    _isCeremonyRunning = false;
    BattleGameplayPause::Pop(BattleGameplayPause::LevelUpCeremony);
    _run->hud->ShowUpgradePanel(newLevel);
    Log("LevelUpCeremonyRoutine", "upgrade panel shown", data);
}

// The camera stays close until the player has chosen.
void RunLevelUps::UpdateCameraFocus() {
    if (!_isCameraFocused || _isCeremonyRunning) return;
    const bool isOpen = _run->hud && _run->hud->IsUpgradePanelVisible();
    if (isOpen) return;
    _isCameraFocused = false;
    _run->EndFocus();
}
