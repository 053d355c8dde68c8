/*
 * Carries the kill of the current task's word through rewards, a ceremony and level-ups to the
 * next task or the end of the run. Begin has to come first, as it stores the run and subscribes to
 * the kill event. Progress and currency are handed out at once, while the relic waits in _prize,
 * unless this was the last task. The ceremony is a coroutine that shows the death, takes the
 * levels and then completes the task. RunLevelUps, RunEnding and RunTasks are fetched from the
 * same node.
 */
#include "Battle/Flow/BossKills.h"

#include <algorithm>

#include "Audio/GameMusic.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterDeathVfx.h"
#include "Battle/Flow/RunEnding.h"
#include "Battle/Flow/RunLevelUps.h"
#include "Battle/Flow/RunTasks.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Platform/QuorReviewPrompt.h"
#include "Word/BossStatsCalculator.h"

namespace {

// The death is shown for at least the first span and is cut off at the second, even if effects
// still run.
constexpr double ShortestDeath = 0.5833333, LongestDeath = 3.5;  // real seconds
constexpr double AfterDeath = 0.12;

constexpr int FewestDiamonds = 5, MostDiamonds = 15;
constexpr Vector2 DiamondsAside{0.35f, 0.0f};

// Rare letters, which stand late in the alphabet, pay more.
int LetterScore(std::string_view english) {
    int score = 10;
    for (const char c : Text::Lower(english)) {
        // Integer division gives 3 points for a to d and up to 9 for y and z; other characters add
        // nothing. "cat" scores 10 + 3 + 3 + 7 = 23.
        if (c >= 'a' && c <= 'z') score += (c - 'a') / 4 + 3;
    }
    return score;
}

}  // namespace

void BossKills::Begin(BattleRun& run) {
    _run = &run;
    GameEvents::OnBossKilled.Add(this, &BossKills::OnBossKilled);
}

void BossKills::OnBossKilled(int wordId) {
    const WordEntry* word = _run->CurrentWord();
    // Ignores kills outside a live run, a second kill during the ceremony and the id of any word
    // but the current one.
    if (!_run->IsLive() || _isCeremonyRunning || !word || word->WordId != wordId) return;
    if (GameMusic* music = GameMusic::Instance()) music->ExitBossEncounter();
    RememberAsBeaten(wordId);
    GrantRewards(*word);
    _isCeremonyRunning = _isDeathShown = true;
    // The place is taken now and passed by value, so the camera's target doesn't depend on the
    // boss staying there.
    Start(Ceremony(_run->boss ? _run->boss->Place() : Vector2{}, wordId));
}

// At once: the ceremony and the choices after it take a while, and the player may leave before they end.
void BossKills::RememberAsBeaten(int wordId) {
    _run->Game().BossCompletedWordIds.push_back(wordId);
    if (IDataService* data = DataServiceLocator::Data()) {
        data->UpsertVocabProgress(wordId, _run->Game().CurrentVocabId, VocabProgressStatus::Mastered);
        QuorReviewPrompt::TryShowAfterMasteryUpdate();
    }
}

void BossKills::GrantRewards(const WordEntry& word) {
    const auto letters = static_cast<int>(Text::Length16(word.English));
    const float level = VocabEconomyProfile::GetKDiff(_run->vocabLevel);
    const float length = BossStatsCalculator::GetKLen(letters);
    // With both factors at 1, "cat" gives 23 * 15 = 345 experience and (30 + 20) * 5 = 250 gold
    // before scaling.
    const int exp = Math::RoundToInt(length * (level * static_cast<float>(LetterScore(word.English))) * 15.0f);
    const int gold = Math::RoundToInt(length * (level * static_cast<float>(10 * letters + 20)) * 5.0f);

    Get<RunLevelUps>()->GainExp(exp);
    const Vector2 place = _run->boss ? _run->boss->Place() : Vector2{};
    if (const int paid = MonsterLoot::ScaleGold(gold); paid >= 1) CurrencyPickup::SpawnGold(paid, place);

    const auto drawn = static_cast<float>(Random::RangeInclusive(FewestDiamonds, MostDiamonds));
    // Scaling can't round the draw below one diamond here, though the next step may still leave
    // nothing to spawn.
    const int diamonds = std::max(1, Math::RoundToInt(drawn * MonsterLoot::CurrencyScale()));
    if (const int paid = MonsterLoot::ScaleDiamondAmount(diamonds); paid >= 1) {
        CurrencyPickup::SpawnDiamond(paid, place + DiamondsAside);
    }
    _prize = TempRelicDrops::MakeRelic(word.WordId, _run->Game().CurrentVocabId);
    // After the last word there is no next task during which to pick the relic up.
    if (_run->IsLastTask()) PutPrizeIntoBag();
    GameEvents::RaiseRunResourcesChanged();
}

Routine BossKills::Ceremony(Vector2 place, int wordId) {
    // Pairs with the Pop below. The waits between them use real time, so they don't depend on the
    // game's clock while play is paused.
    BattleGameplayPause::Push(BattleGameplayPause::BossKillCinematic);
    _run->FocusOn(place, BattleRun::DeathOrthoMul, BattleRun::DeathZoomSpeed);
    co_await NextFrame();

    const double began = Clock::RealNow();
    // A shatter of 1.2 seconds moves the earliest end to 1.2; a shorter one than ShortestDeath has
    // no influence.
    const double earliest = began + std::max<double>(ShortestDeath, MonsterDeathShatterVfx::LastPlayedDuration());
    const auto isDying = [=] {
        const bool effectsRun = MonsterDeathVfx::ActiveDissolveCount() > 0 || MonsterDeathShatterVfx::ActiveCount() > 0;
        return effectsRun || Clock::RealNow() < earliest;
    };
    while (isDying() && Clock::RealNow() < began + LongestDeath) co_await NextFrame();
    co_await RealSeconds(AfterDeath);

    // Camera and pause are released before the levels are taken, so the level-ups don't run under
    // the death's pause.
    _run->EndFocus();
    _isDeathShown = false;
    BattleGameplayPause::Pop(BattleGameplayPause::BossKillCinematic);
    co_await TakeLevels();
    // Cleared before CompleteTask, which may start the next task: OnBossKilled turns kills away
    // while the flag is set.
    _isCeremonyRunning = false;
    CompleteTask(wordId);
}

// All of them before the next task or the settlement, and as slowly as the player likes: the choice of a skill is a reward
// for the boss. A level waits behind every window, so this does, too. A hero who is lost gains none.
Routine BossKills::TakeLevels() {
    auto& levels = *Get<RunLevelUps>();
    const auto isBusy = [this] {
        return _run->hud->FrontWindow() != BattleGameplayPause::None ||
               SpellingChallengeOverlay::IsBlockingGameHotkeys();
    };
    // Goes on while a level is due or a window is open, and stops early if the run ends or the
    // hero is lost.
    while (_run->IsLive() && !Get<RunEnding>()->IsHeroLost() && (levels.IsLevelDue() || isBusy())) {
        int level = 0;
        if (levels.TryConsumeOneLevelUp(level, true)) co_await levels.LevelUpCeremonyRoutine(level);
        // Also reached when no level could be consumed, so that waiting for a window yields each
        // frame.
        co_await NextFrame();
    }
}

void BossKills::PutPrizeIntoBag() {
    // Empties _prize while reading it, so that the relic can't be handed out a second time by
    // DropPrize.
    const std::optional<RunRelicItem> prize = std::exchange(_prize, {});
    auto* bag = _run->OfPlayer<RelicBag>();
    if (prize && bag) bag->PickUp(*prize);
}

void BossKills::DropPrize() {
    const Vector2 place = _run->boss ? _run->boss->Place() : _run->PlayerPosition();
    if (_prize) RelicPickup::Spawn(*std::exchange(_prize, {}), place);
    GameEvents::RaiseRunResourcesChanged();
}

void BossKills::CompleteTask(int wordId) {
    // The player may have left meanwhile, and even explore freely by now.
    if (!_run->IsLive() || !_run->HasTask()) return;
    // A lost hero can't walk to a relic on the ground.
    if (Get<RunEnding>()->IsHeroLost()) PutPrizeIntoBag();
    else DropPrize();
    // Raised before the index moves on, so listeners still find the finished task as the current
    // one.
    GameEvents::RaiseTaskCompleted(wordId);
    ++_run->Game().CurrentTaskIndex;
    // Comes after DropPrize, which reads the boss's place, and before the next task starts.
    if (_run->boss) _run->boss->Node().Destroy();
    if (_run->HasTask()) return Get<RunTasks>()->StartCurrentTask();
    Get<RunEnding>()->EndRun(true);
}
