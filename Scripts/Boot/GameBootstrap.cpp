/*
 * Creates one node that survives scene changes, starts the gate on it and supplies scenes with
 * their controllers. The gate calls back in order: InitGameData for an account that may play,
 * EnterMainFlow to open the menu, LeaveMainFlow when that account may no longer play. Controllers
 * are ensured on the first frame and again after each scene load. Both flows and the loading of
 * MainMenu clear leftovers through LeaveNothingBehind.
 */
#include "Boot/GameBootstrap.h"

#include "Audio/GameAudio.h"
#include "Audio/GameMusic.h"
#include "Battle/Flow/BattleController.h"
#include "Battle/Flow/RunEnding.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Boot/PlatformBootstrapRunner.h"
#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Core/FreezeWatchdog.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Meta/MainMenuController.h"
#include "Platform/PlatformStatusToast.h"
#include "Platform/SaveNotice.h"
#include "Tutorial/TutorialSkipChrome.h"

namespace {

void Note(const char* operation, const char* message) {
    DebugSessionLog::Write("FZ2", std::string("GameBootstrap.") + operation, message);
}

// Creates a node with a component of this type, unless there is one already.
template <class T>
void EnsureExists(const char* name, bool acrossScenes) {
    if (Scene::Find<T>()) return;
    SceneNode& node = SceneNode::Create(name);
    if (acrossScenes) node.KeepAcrossScenes();
    node.Add<T>();
}

void LeaveNothingBehind(const char* reason) {
    BattleGameplayPause::ClearAll(reason);
    SpellingChallengeOverlay::DismissActive();
    PlatformStatusToast::DismissActive();
    if (GameMusic* music = GameMusic::Instance()) music->EnterNonCombat();
}

}  // namespace

void GameBootstrap::Bootstrap() {
    SceneNode& node = SceneNode::Create("GameBootstrap");
    node.KeepAcrossScenes();
    node.Add<GameBootstrap>();
}

void GameBootstrap::OnCreate() {
    // The search finds this object too, so a count of 2 means that an older one exists. The
    // newcomer goes before it subscribes or starts a second gate.
    if (Scene::FindAll<GameBootstrap>().size() > 1) return Node().Destroy();
    Audio::SetPaused(false);
    FreezeWatchdog::Ensure();
    Scenes::Loaded().Add(this, &GameBootstrap::OnSceneLoaded);
    Node().Add<SaveNotice>();
    Node().Add<PlatformBootstrapRunner>().Run(*this);
}

void GameBootstrap::OnFirstFrame() { EnsureSceneController(); }

void GameBootstrap::InitGameData(bool applyStarterDefaults) {
    // The gate calls this for every account that signs in, but only the first call opens the data.
    // Later ones leave it as it is, whatever they pass.
    if (DataServiceLocator::Data()) return;
    DataServiceLocator::Init(DataServiceLocator::DataBackend::SQLite, applyStarterDefaults);
}

void GameBootstrap::EnterMainFlow() {
    Note("EnterMainFlow", "enter");
    Audio::SetPaused(false);
    EnsureExists<GameAudio>("GameAudio", true);
    EnsureExists<GameMusic>("GameMusic", true);
    // Has to follow the creation of GameMusic, because it skips the music when there is no
    // instance.
    LeaveNothingBehind("EnterMainFlow");
    Note("EnterMainFlow", "bgm started, loading MainMenu scene");
    if (Scenes::ActiveName() != "MainMenu") Scenes::Load("MainMenu");
    EnsureMainMenuVisible();
    Note("EnterMainFlow", "MainMenu scene loaded");
}

void GameBootstrap::LeaveMainFlow() {
    // Pays as if the player had left the run: what was earned and the items that are left or, before the run begins,
    // what was packed and paid for it.
    if (auto* run = Scene::Find<RunEnding>()) run->CommitRunLeaveRewards();
    RunSettlementRules::PayUnfinishedRun(DataServiceLocator::Data());
    // Comes after the payments, so that the rewards are settled while the state of the run still
    // stands.
    GameManager::Instance().ResetRunState();
    LeaveNothingBehind("LeaveMainFlow");
    TutorialSkipChrome::Hide();  // it would cover the sign-in screens and end the lessons of the next account
    Scenes::Load("Gate");
}

void GameBootstrap::EnsureMainMenuVisible() {
    SceneNode* menu = MainMenuController::RuntimeUiCanvasRoot();
    if (menu && !menu->IsActive()) {
        menu->SetActive(true);
        Note("EnsureMainMenuVisible", "reactivated Canvas");
    }
    if (SceneNode* consent = Scene::FindNode("PrivacyConsentOverlay")) consent->Destroy();
}

// Other scenes, such as Gate, get no controller. Those made here don't survive a scene change, so
// each visit to a scene gets a fresh one.
void GameBootstrap::EnsureSceneController() {
    if (Scenes::ActiveName() == "MainMenu") EnsureExists<MainMenuController>("MainMenuController", false);
    if (Scenes::ActiveName() == "Battle") EnsureExists<BattleController>("BattleController", false);
}

void GameBootstrap::OnSceneLoaded(const std::string& scene) {
    Audio::SetPaused(false);
    // Done before the controller is created, so that nothing a new controller sets up is cleared
    // with the old scene's leftovers.
    if (scene == "MainMenu") LeaveNothingBehind("scene→MainMenu");
    EnsureSceneController();
}

// --- Back in the foreground ---

void GameBootstrap::OnApplicationFocus(bool focused) {
    if (focused) ResumeAudioPlayback();
}
void GameBootstrap::OnApplicationPause(bool paused) {
    if (!paused) ResumeAudioPlayback();
}

void GameBootstrap::ResumeAudioPlayback() {
    Audio::SetPaused(false);
    GameMusic* music = GameMusic::Instance();
    if (!music) return;
    // Asks for the phase that is already current, so a return during a boss fight keeps the boss
    // music. Focus and pause events can both report the same return, so this may run twice in a
    // row.
    switch (music->CurrentPhase()) {
        case GameMusic::Phase::Boss: return music->EnterBossEncounter();
        case GameMusic::Phase::Combat: return music->EnterCombat();
        case GameMusic::Phase::NonCombat: return music->EnterNonCombat();
    }
}
