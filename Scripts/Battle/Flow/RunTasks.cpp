/*
 * Runs the tasks of a run one after another. StartCurrentTask sets the time, shows the word and
 * places its boss; Tick introduces the boss once it is seen and counts down. When the time is up,
 * the word is noted as seen, the index moves on and the next task starts, or the run ends if there
 * is no word left. Ceremonies and the hero's death stop the countdown but keep the remaining time.
 */
#include "Battle/Flow/RunTasks.h"

#include <algorithm>

#include "Audio/GameMusic.h"
#include "Battle/Boss/BossZoneIntroVfx.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Flow/BossKills.h"
#include "Battle/Flow/RunEnding.h"
#include "Battle/Map/BossSpawnPlacement.h"
#include "Battle/Units/WalkSlide.h"
#include "Core/GameEvents.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Graphics/Camera.h"

namespace {

constexpr float SupplyRadius = 50.0f;  // a spring, a shop or a chest lies this near to each boss
constexpr double IntroDelay = 1.25;
constexpr Bounds OnScreen{{-0.06f, -0.06f}, {1.06f, 1.06f}};  // shares of it, with a little margin
constexpr float CameraAtPlayer = 2.0f;                        // units
constexpr float EscapeNoticeSeconds = 9.0f, EscapeNoticeSize = 17.0f;

}  // namespace

void RunTasks::StartCurrentTask() {
    const WordEntry* word = _run->CurrentWord();
    if (!word) return Get<RunEnding>()->EndRun(false);  // the last boss has escaped, or the book lost its word

    const int index = _run->Game().CurrentTaskIndex;
    // Set before BindTask, which shows it as the starting time.
    _secondsLeft = VocabEconomyProfile::GetTaskSeconds(_run->vocabLevel, index);
    _run->hud->BindTask({.word = word,
                         .vocabId = _run->Game().CurrentVocabId,
                         .index = index,
                         .total = _run->TaskCount(),
                         .timeRemaining = _secondsLeft});
    // Has to precede SpawnBoss, which also sends out guards, so that they don't appear under the
    // previous task's index.
    _run->spawner->SetTaskDifficultyIndex(index);
    SpawnBoss(*word);
}

// --- The boss ---

void RunTasks::SpawnBoss(const WordEntry& word) {
    if (_run->boss) _run->boss->Node().Destroy();
    // One place serves the boss, its supplies and its guards, so all three lie together.
    const Vector2 place = PickBossPlace();
    _run->boss = WordBossBehaviour::Create(word, _run->Game().CurrentVocabId, place);
    _run->map->EnsureSupplyNear(place, SupplyRadius);
    _run->spawner->SpawnBossGuards(place);
    _run->hud->SetCurrentBoss(_run->boss.Get());
    _isBossIntroduced = false;
    // Holds the introduction back for a moment even if the boss appears in plain sight.
    _introUnlockTime = Clock::Now() + IntroDelay;
}

Vector2 RunTasks::PickBossPlace() const {
    using namespace BossSpawnDistanceRules;
    const int index = _run->Game().CurrentTaskIndex;
    // The ring is measured in a straight line from the player's present position, the path from
    // the start of the map. Both limits depend on the task's index.
    const Vector2 place = _run->map->PickWalkablePositionInRingWithMinPathDistance(
        _run->PlayerPosition(), EuclideanMin(index), EuclideanMax(index), _run->map->GetStartPosition(),
        MinPathFromStart(index));
    return WalkSlide::SnapToWalkable(_run->map.Get(), place, place);
}

bool RunTasks::IsBossVisibleOnScreen() const {
    const Camera* camera = Camera::Main();
    // The viewport runs from 0 to 1, so a boss at 1.05 still counts as visible and one at 1.07
    // doesn't.
    return camera && OnScreen.Contains(camera->WorldToViewport(_run->boss->Node().DrawnPosition()));
}

// Introduces the boss when the player first sees it, but not to a player who is dead.
void RunTasks::IntroduceBoss() {
    if (_isBossIntroduced || !_run->player || !_run->boss || _run->boss->IsDead() || _run->IsPlayerDown()) return;
    if (Clock::Now() < _introUnlockTime || !IsBossVisibleOnScreen()) return;
    // Waits until the camera is back at the player, for instance after a ceremony. The visibility
    // test above has already made sure that there is a main camera.
    if (Distance(Camera::Main()->Node().Position(), _run->PlayerPosition()) > CameraAtPlayer) return;
    _isBossIntroduced = true;

    const Vector2 player = _run->PlayerPosition();
    // Being seen also wakes the boss and its escort, which learn where the player stands.
    _run->boss->AlertFromAlly(player);
    LetterMonsterSpawner::AlertBossEscort(_run->boss->Place(), player);
    const WordEntry& word = _run->boss->Entry();
    BossZoneIntroVfx::Show(word.English, word.Definition, word.PhraseExample, _run->boss->ThreatBannerLine());
}

// --- The countdown ---

void RunTasks::Tick() {
    // Comes before the test for the countdown, so an introduction doesn't depend on the clock
    // running.
    IntroduceBoss();
    if (!_run->HasTask() || Get<BossKills>()->IsCeremonyRunning() || Get<RunEnding>()->IsHeroLost()) return;
    // Stops at zero: with 0.01 s left and a frame of 0.016 s the result is 0, not a negative time.
    _secondsLeft = std::max(0.0f, _secondsLeft - Clock::Delta());
    // Returns at once, since the next task has set and shown its own time by then.
    if (_secondsLeft <= 0.0f) return LetBossEscape();
    _run->hud->SetTimeRemaining(_secondsLeft);
}

// A mastered word stays mastered when its boss escapes.
void RunTasks::RememberAsSeen(int wordId) const {
    IDataService* data = DataServiceLocator::Data();
    if (!data) return;
    // Writing Seen without this look would take the mastery away.
    const auto mastered = data->QueryVocabProgress(_run->Game().CurrentVocabId, VocabProgressStatus::Mastered);
    if (std::ranges::find(mastered, wordId, &VocabProgressRecord::WordId) != mastered.end()) return;
    data->UpsertVocabProgress(wordId, _run->Game().CurrentVocabId, VocabProgressStatus::Seen);
}

// After the last task the settlement opens at once and covers the fight, so it shows the answer itself.
void RunTasks::TellAnswer(const std::string& answer) const {
    // Relies on the index of the escaped word, so LetBossEscape calls this before it moves on.
    if (_run->IsLastTask()) {
        _run->lastWord = answer + "加油！";
    } else if (_run->player) {
        FloatingLabel::Create(_run->player.Get(), answer + "继续进行下一个任务吧！加油！",
                              {.lifetimeSeconds = EscapeNoticeSeconds, .fontSize = EscapeNoticeSize});
    }
}

void RunTasks::LetBossEscape() {
    // Taken from the task list rather than from the entry, so a word that the book no longer holds
    // is still recorded and reported.
    const int wordId = _run->Game().RunTaskWordIds[static_cast<size_t>(_run->Game().CurrentTaskIndex)];
    if (const WordEntry* word = _run->CurrentWord()) {
        TellAnswer("「" + word->Definition + "」的英文是「" + word->English + "」，它已经逃脱！你无法获得该法宝了，");
    }
    RememberAsSeen(wordId);
    GameEvents::RaiseTaskFailed(wordId);
    // SpawnBoss clears an old boss too, but isn't reached after the last task.
    if (_run->boss) _run->boss->Node().Destroy();
    if (GameMusic* music = GameMusic::Instance()) music->ExitBossEncounter();
    // With 5 tasks, the escape at index 4 makes it 5; no word is found there, and StartCurrentTask
    // ends the run.
    ++_run->Game().CurrentTaskIndex;
    StartCurrentTask();
}
