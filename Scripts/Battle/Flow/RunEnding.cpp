/*
 * Ends a run by defeat, victory or leaving, shows its settlement and keeps the save up to date
 * with what the player would receive. EndRun gathers loose loot, closes the run and judges its
 * worth, in that order. While the run lasts, each change of items, relics or resources rewrites
 * the unfinished run in the save, and CommitRunLeaveRewards pays that record out. IsRunLive lets
 * EndRun work once for each live phase, and _isCommitted lets the payment happen once in all.
 */
#include "Battle/Flow/RunEnding.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/BattleScreenDesaturate.h"
#include "Battle/Flow/BossKills.h"
#include "Battle/Loot/LootVacuumScheduler.h"
#include "Battle/Player/PackedItems.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Platform/QuorReviewPrompt.h"

namespace {

constexpr float HoldWithoutHero = 0.75f;
constexpr float VeilAlpha = 0.74f, VeilFadeIn = 0.5f, VeilFadeOut = 0.4f;
constexpr double AfterFall = 0.25;

// Words spelled on the load screen, then those of beaten bosses. One that had no replacement can be in both lists.
std::vector<int> MasteredWords(const GameManager& run) {
    std::vector<int> ids = run.RunVerifiedWordIds;
    for (const int id : run.BossCompletedWordIds) {
        // With 4 and 7 from the load screen and 7 and 9 from bosses, the result is 4, 7, 9.
        if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    }
    return ids;
}

}  // namespace

void RunEnding::Begin(BattleRun& run) {
    _run = &run;
    _departedAt = Clock::RealNow();
    // Taken before the run can add any relic, so that IsZeroSettlement can later tell finds from
    // what was brought along.
    for (const RunRelicItem& relic : HeldRelics()) _broughtRelics.insert(relic.InstanceId);
    GameEvents::OnPlayerDefeatPending.Add(this, &RunEnding::OnPlayerDefeatPending);
    GameEvents::OnRunEnded.Add(this, &RunEnding::EndRun);
    const SceneNode& player = *_run->player;
    player.Get<PlayerInventory>()->OnInventoryChanged.Add(this, &RunEnding::RememberWhatIsOwed);
    player.Get<RelicEquipment>()->OnEquipmentChanged.Add(this, &RunEnding::RememberWhatIsOwed);
    player.Get<RelicBag>()->OnChanged.Add(this, &RunEnding::RememberWhatIsOwed);
    GameEvents::OnRunResourcesChanged.Add(this, &RunEnding::RememberWhatIsOwed);
    Start(RememberOnceItCounts());
}

// --- Defeat ---

void RunEnding::OnPlayerDefeatPending() {
    // A second defeat notice during the outro must not start another one.
    if (_run->IsLive() && !_outro.IsRunning()) _outro = Start(DefeatOutro());
}

Routine RunEnding::DefeatOutro() {
    if (GameAudio* audio = GameAudio::Instance()) audio->StopAllCombatAudio();
    const auto* visual = _run->OfPlayer<PlayerBattleVisual>();
    const double hold = visual ? visual->GetDefeatOutroHoldSeconds() : HoldWithoutHero;
    _run->FocusOnPlayer(BattleRun::DeathOrthoMul, BattleRun::DeathZoomSpeed);
    const Ref<BattleScreenDesaturate> veil = BattleScreenDesaturate::Show(VeilAlpha, VeilFadeIn);
    // Real time, so the scene keeps its length even if the game clock is slowed or stopped.
    co_await RealSeconds(hold + AfterFall);

    // A boss who fell together with the hero counts first. If it was the last one, the run has ended as a victory, and
    // only the veil and the camera have to be taken back.
    while (Get<BossKills>()->IsCeremonyRunning()) co_await NextFrame();
    if (veil) veil->FadeOutAndDestroy(VeilFadeOut);
    // The wait lets the veil fade before the settlement opens. If the run has ended as a victory,
    // that window is open already and nothing needs to wait.
    if (_run->IsLive()) co_await RealSeconds(VeilFadeOut);
    _run->EndFocus();
    // Does nothing if the run ended during the boss's ceremony.
    EndRun(false);
}

// --- The end ---

void RunEnding::EndRun(bool victory) {
    if (!_run->IsLive()) return;
    victory = victory || Get<BossKills>()->HasLastWordFallen();  // leaving during its ceremony is a victory
    // Loot and prize have to be in the player's hands before the worth of the run is judged below,
    // or they would be missing from the settlement.
    LootVacuumScheduler::CollectAll();                           // the player gets the loot that still lies there
    Get<BossKills>()->PutPrizeIntoBag();
    // Set before the event is raised: EndRun listens for the end of a run itself, and a nested
    // call now returns at its first line.
    _run->Game().IsRunLive = false;
    RelicLaserBeamEffect::ShutdownAll();
    if (GameAudio* audio = GameAudio::Instance()) audio->StopAllCombatAudio();
    GameEvents::RaiseRunEnded(victory);

    // Judged here for the last time. RememberWhatIsOwed leaves the verdict alone once the run
    // isn't live, so time spent reading the settlement can't change it.
    _isZeroSettlement = IsZeroSettlement();
    RememberWhatIsOwed();
    _run->hud->ShowSettlement(
        {.lastWord = _run->lastWord,
         .masteredWordIds = _isZeroSettlement ? std::vector<int>{} : MasteredWords(_run->Game()),
         .vocabId = _run->Game().CurrentVocabId,
         .victory = victory,
         // A hero who died with the last boss can't go on exploring. After a defeat the button begins a new run.
         .disableContinueExplore = victory ? _outro.IsRunning() : _isExploringFreely,
         .zeroSettlement = _isZeroSettlement,
         .fragmentLines = _isZeroSettlement ? std::vector<RelicFragmentSettleLine>{} : CollectFragmentLines(),
         .onContinueExplore = [this] { EnterFreeExploration(); },
         .onCommitLeave = [this] { CommitRunLeaveRewards(); }});
    QuorReviewPrompt::TryShowPendingAfterSettlement();
}

bool RunEnding::TryAbandonRunToSettlement() {
    if (!_run->IsLive()) return false;
    EndRun(false);
    return true;
}

// Worn relics come first, then the bag, then a boss's prize that hasn't reached the bag yet.
// Counting the prize here means that quitting during the ceremony doesn't lose it.
std::vector<RunRelicItem> RunEnding::HeldRelics() const {
    std::vector<RunRelicItem> relics;
    if (const auto* worn = _run->OfPlayer<RelicEquipment>()) relics = worn->GetEquippedItems();
    if (const auto* bag = _run->OfPlayer<RelicBag>()) {
        relics.insert(relics.end(), bag->Relics().begin(), bag->Relics().end());
    }
    if (const auto& prize = Get<BossKills>()->Prize()) relics.push_back(*prize);
    return relics;
}

bool RunEnding::IsZeroSettlement() const {
    std::vector<int> ids;
    for (const RunRelicItem& relic : HeldRelics()) ids.push_back(relic.InstanceId);
    // Three things are weighed: real seconds since departure, diamonds of this run, and relics
    // that weren't brought along. If 3 and 5 were brought and 3, 5 and 8 are held, only 8 counts
    // as a find.
    return RunSettlementRules::IsZeroSettlement(Clock::RealNow() - _departedAt, _run->Game().RunDiamonds,
                                                RunSettlementRules::CountIdsBeyondPrep(ids, _broughtRelics));
}

std::vector<RelicFragmentSettleLine> RunEnding::CollectFragmentLines() const {
    return RunSettlementRules::CollectFragments(HeldRelics());
}

// --- Leaving or going on ---

// Saves what leaving now would bring, because closing or killing the game counts as leaving.
void RunEnding::RememberWhatIsOwed() {
    IDataService* data = DataServiceLocator::Data();
    // After the payment nothing may be owed again, though later changes to the inventory still
    // call this.
    if (!data || _isCommitted) return;
    if (_run->IsLive()) _isZeroSettlement = IsZeroSettlement();
    UnfinishedRun owed{.Items = PackedItems::Left(_run->OfPlayer<PlayerInventory>()), .HasEnded = !_isZeroSettlement};
    if (_isZeroSettlement) {
        // A run that counts for nothing records its diamonds as negative: 12 gathered become -12.
        // Its relics bring no fragments.
        owed.Diamonds = -_run->Game().RunDiamonds;
    } else {
        for (const auto& line : CollectFragmentLines()) owed.Fragments.push_back({line.RelicKey, line.Fragments});
    }
    PlayerData& player = data->GetOrCreatePlayerData();
    // Many events lead here without changing the result, and this spares the save a write for
    // each.
    if (player.Unfinished == owed) return;
    player.Unfinished = std::move(owed);
    data->UpdatePlayerData(player);
}

Routine RunEnding::RememberOnceItCounts() {
    RememberWhatIsOwed();  // the run has begun: the save no longer gives back what was paid for it
    // Passing the time limit raises no event of its own, so the record has to be renewed once when
    // the verdict may have changed.
    co_await Until([this] { return Clock::RealNow() - _departedAt > RunSettlementRules::ZeroSettlementSeconds; });
    RememberWhatIsOwed();
}

void RunEnding::CommitRunLeaveRewards() {
    IDataService* data = DataServiceLocator::Data();
    if (!data || _isCommitted) return;
    data->SaveTogether([&] {
        LootVacuumScheduler::CollectAll();
        // Must come before _isCommitted is set, because it returns early afterwards and the loot
        // just collected would be missing from the record that is paid.
        RememberWhatIsOwed();
        _isCommitted = true;
        _run->Game().MetaCarriedFromWarehouse.reset();
        RunSettlementRules::PayUnfinishedRun(data);
    });
}

void RunEnding::OnApplicationQuit() { CommitRunLeaveRewards(); }

void RunEnding::EnterFreeExploration() {
    _run->spawner->SetMonsterSpawningEnabled(false);
    if (_run->boss) _run->boss->Node().Destroy();
    _run->hud->OnAllTasksProcessed();
    // One past the last task: with 5 tasks the index becomes 5, so no task is current.
    _run->Game().CurrentTaskIndex = _run->TaskCount();
    // Opens EndRun for a second time, which is how the exploration can end in a settlement of its
    // own.
    _run->Game().IsRunLive = true;
    if (auto* attack = _run->OfPlayer<PlayerAutoAttack>()) attack->ResumeCombat();
    _isExploringFreely = true;
}
