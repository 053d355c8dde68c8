/*
 * Leads a battle from its loading screen to the end of the scene. OnFirstFrame starts a routine
 * that chooses the words, fills _run, has the cave and hero made and waits until the player
 * departs. Depart then adds the components that carry the run, hands them the same _run and lets
 * OnFrame begin its work. When no words can be chosen, the routine returns to the menu and _run
 * stays empty.
 */
#include "Battle/Flow/BattleController.h"

#include "Audio/GameAudio.h"
#include "Battle/Flow/BattleLoadScreen.h"
#include "Battle/Flow/BossKills.h"
#include "Battle/Flow/CheatLine.h"
#include "Battle/Flow/LoadPreviewSwaps.h"
#include "Battle/Flow/RunEnding.h"
#include "Battle/Flow/RunLevelUps.h"
#include "Battle/Flow/RunTasks.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Spelling/TaskChallenge.h"
#include "Battle/Tutorial/SwapLesson.h"
#include "Battle/Tutorial/TutorialDirector.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Canvas.h"
#include "Platform/PlatformStatusToast.h"

namespace {

constexpr const char* MainMenuSceneName = "MainMenu";
// Weapons and skills load their own pictures: a run shows only a few of them.
constexpr const char* PreloadedFolders[] = {"Art/MapTiles/Cave/",  "Art/Characters/Hero/", "Art/Monster/",
                                            "Art/VFX/EnemyDeath/", "Art/VFX/Status/",      "Art/Items/"};
constexpr int TaskCount = 3;           // words of a run
constexpr float LongestFrame = 0.05f;  // of game time, so that nothing jumps through a wall after a slow frame

// The vault of the menu's hall: the part above the shelves, as wide as a screen. None without the picture.
SpritePtr BattleLoadBackground() {
    const SpritePtr hall = Resources::LoadSprite("Art/UI/main_menu_bg");
    if (!hall) return nullptr;
    const Vector2 size = hall->Pixels().Size();
    // A picture of 1536 by 1024 gives a part of 1024 by 512 that starts at 96, 512.
    const Rect vault{size.x / 16.0f, size.y / 2.0f, size.x * 2.0f / 3.0f, size.y / 2.0f};
    return Sprite::Create(hall->GetTexture(), vault, hall->PixelsPerUnit());
}

std::vector<int> IdsOf(const std::vector<const WordEntry*>& words) {
    std::vector<int> ids;
    for (const WordEntry* word : words) ids.push_back(word->WordId);
    return ids;
}

// Chooses the run's words; false when its book can't give enough.
bool InitRun() {
    GameManager& game = GameManager::Instance();
    // With nothing equipped the hero gets ManaSurge in the first of four slots.
    if (game.EquippedSkills.empty()) game.EquippedSkills = {{SkillId::ManaSurge, 1}, {}, {}, {}};

    DictService* dict = DataServiceLocator::Dict();
    IDataService* data = DataServiceLocator::Data();
    const VocabMeta* book = VocabRegistry::GetMeta(game.CurrentVocabId);
    // The tests stand before the first use of what they test, and the book's entry is relied on
    // again in BattleStartRoutine.
    if (!dict || !data || !book || !VocabRegistry::IsPlayable(game.CurrentVocabId)) return false;

    const auto words =
        TaskWordSelector::Select(dict->GetVocabEntries(book->VocabId), data->QueryVocabProgress(book->VocabId),
                                 TaskWordSelector::CollectMasteredEnglish(data, dict), TaskCount);
    // Two words for three tasks are too few. Leaving here keeps the word lists and the task index
    // in GameManager as they were.
    if (static_cast<int>(words.size()) < TaskCount) return false;

    // From here on nothing can fail, so the traces of an earlier run are replaced together and the
    // run is marked live last.
    game.RunTaskWordIds = IdsOf(words);
    game.RunVerifiedWordIds.clear();
    game.BossCompletedWordIds.clear();
    game.CurrentTaskIndex = 0;
    game.IsRunLive = true;
    return true;
}

}  // namespace

void BattleController::OnFirstFrame() {
    // A frame that took 0.2 seconds moves the game on by 0.05, so below 20 frames a second the
    // game slows down instead of skipping.
    Clock::SetMaxDelta(LongestFrame);
    Start(BattleStartRoutine());
}

// --- Setting up the run ---

Routine BattleController::BattleStartRoutine() {
    // Other threads decode what the cave and those in it show, so that no frame has to do it all.
    for (const char* folder : PreloadedFolders) Resources::Preload(folder);
    BattleLoadScreen& loadUi = BattleLoadScreen::Create(BattleLoadBackground());
    const Ref<BattleLoadScreen> screen = loadUi;
    screen->SetProgress(0.01f);
    // InitRun does its work within a single frame, so the load screen gets its layout and a frame
    // to appear first.
    co_await NextFrame();
    Canvas::UpdateAll();
    co_await NextFrame();

    // Must come before _run is made: on failure _hasDeparted stays false too, and OnFrame does
    // nothing until the menu is loaded.
    if (!InitRun()) {
        screen->Node().Destroy();
        LeaveWithoutRun();
        co_return;
    }
    _run.emplace();
    // No test for null, as InitRun has already found this book.
    _run->vocabLevel = VocabRegistry::GetMeta(_run->Game().CurrentVocabId)->Level;
    _run->hud = Scene::Find<BattleHud>();
    if (!_run->hud) _run->hud = Node().Add<BattleHud>();
    Node().Add<TempRelicDrops>();
    screen->Node().Add<LoadPreviewSwaps>();
    SwapLesson::TryBegin(screen->Node());
    screen->SetProgress(0.03f);
    co_await NextFrame();

    // Holds the battle while the cave is made and the words are shown. The matching Pop comes
    // after the player asks to depart; if the scene ends earlier, ClearAll in OnDestroy takes this
    // one away.
    BattleGameplayPause::Push(BattleGameplayPause::LoadPreview);
    co_await CreateMapAndPlayerRoutine(screen);
    screen->ShowDepartButton();
    while (!screen->DepartRequested()) co_await NextFrame();

    // Comes before Depart starts the first task, so that the order of the words doesn't change
    // under a running one.
    ResortTaskWordsByLength();
    BattleGameplayPause::Pop(BattleGameplayPause::LoadPreview);
    screen->Node().Destroy();
    Depart();
}

// The player gets back what was packed and paid for the run, and is told that it can't begin.
void BattleController::LeaveWithoutRun() {
    RunSettlementRules::PayUnfinishedRun(DataServiceLocator::Data());
    PlatformStatusToast::ShowInMenu("这本词库暂时无法开始冒险，已返回主菜单");
    Scenes::Load(MainMenuSceneName);
}

// Needs the player, spawner and HUD in _run, so it comes after CreateMapAndPlayerRoutine. The
// order inside counts as well: RunTasks, RunLevelUps and BossKills must be on the node before
// OnFrame or the HUD's commands look them up.
void BattleController::Depart() {
    Node().Add<RunTasks>().Begin(*_run);
    Node().Add<RunLevelUps>().Begin(*_run);
    Node().Add<BossKills>().Begin(*_run);
    Node().Add<CheatLine>().Begin(*_run);
    auto& ending = Node().Add<RunEnding>();
    ending.Begin(*_run);
    // The commands are kept after this method returns. That works because ending refers to the
    // component on the node and not to a local object.
    _run->hud->SetCommands({.SyncGameplayPause = [this] { SyncGameplayPause(); },
                            .SyncEquippedSkillsFromPlayer = [this] { SyncEquippedSkillsFromPlayer(); },
                            .TryAbandonRunToSettlement = [&ending] { return ending.TryAbandonRunToSettlement(); },
                            .CommitRunLeaveRewards = [&ending] { ending.CommitRunLeaveRewards(); }});
    _hasDeparted = true;
    TutorialDirector::Ensure(*_run->hud, [this] { return Get<RunLevelUps>()->IsLevelDue(); });
    Get<RunTasks>()->StartCurrentTask();
}

// --- While it runs ---

void BattleController::OnFrame() {
    // Until Depart the components used below aren't on the node.
    if (!_hasDeparted) return;
    SyncGameplayPause();
    Get<RunLevelUps>()->Tick();
    // Tasks stop when the run is no longer live, while the pause and the level-ups are still
    // looked after.
    if (_run->IsLive()) Get<RunTasks>()->Tick();
}

void BattleController::SyncGameplayPause() {
    _run->hud->ApplyCombatPauseFromUi(Get<RunLevelUps>()->IsCeremonyRunning(), Get<BossKills>()->IsDeathShown());
}

void BattleController::SyncEquippedSkillsFromPlayer() {
    const auto* skills = _run->OfPlayer<SkillLoadout>();
    // CreatePlayer fills the loadout from these entries, and this writes it back. Without a
    // loadout the old entries stay.
    if (skills) _run->Game().EquippedSkills = skills->ToEntries();
}

// After swaps.
void BattleController::ResortTaskWordsByLength() {
    std::vector<const WordEntry*> words = TaskChallenge::Words();
    TaskWordSelector::PutInTaskOrder(words);
    _run->Game().RunTaskWordIds = IdsOf(words);
}

// Also runs when no run could begin, so it doesn't touch _run.
void BattleController::OnDestroy() {
    RelicLaserBeamEffect::ShutdownAll();
    if (GameAudio* audio = GameAudio::Instance()) audio->StopAllCombatAudio();
    SpellingChallengeOverlay::DismissActive();
    BattleGameplayPause::ClearAll("BattleController.OnDestroy");
}
