#include "Boot/PlatformBootstrapRunner.h"

#include "Boot/GameBootstrap.h"
#include "Core/DebugSessionLog.h"
#include "Data/DataServiceLocator.h"
#include "Data/DictRuntimeBootstrap.h"
#include "Data/InitialVocabProgress.h"
#include "Data/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Data/TutorialConfig.h"
#include "Data/VocabRegistry.h"
#include "Meta/MainMenuController.h"
#include "Platform/CloudSaveStatus.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"

namespace {

constexpr double LastHold = 0.35;  // real seconds in which the full bar can be seen

void ShowProgress(float progress, const char* status) {
    GameBootLoadingScreen::Show();
    GameBootLoadingScreen::SetProgress(progress, status);
}

// Progress always has an owner, or the first sign-in would begin with nothing.
void BindSaveToLocalPlayer() {
    StoreAccount::OpenId = StoreAccount::LocalPlayer;
    auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    if (save) save->SwitchToAccount(StoreAccount::OpenId);
}

}  // namespace

void PlatformBootstrapRunner::Run(GameBootstrap& bootstrap) { Start(CoRun(bootstrap)); }

Routine PlatformBootstrapRunner::CoRun(Ref<GameBootstrap> bootstrap) {
    TutorialConfig::ResetPostLoginArchiveReady();
    ShowProgress(0.04f, "正在启动…");
    co_await NextFrame();

    GameBootLoadingScreen::SetProgress(0.08f, "正在准备词库资源…");
    co_await DictRuntimeBootstrap::EnsureReadyCoroutine();
    GameBootLoadingScreen::SetProgress(0.22f, "词库准备完成");
    co_await NextFrame();

    ShowProgress(0.68f, "正在加载本地数据…");
    co_await NextFrame();
    bootstrap->InitGameData(false);
    BindSaveToLocalPlayer();
    // Nobody can be signed in yet.
    CloudSaveStatus::Set(CloudSaveStatus::State::LocalOnly, "未登录");
    ApplyStarterDefaultsAfterCloud();
    // One book a frame: later the list of books opens at once.
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        if (!VocabRegistry::IsPlayable(book.VocabId)) continue;
        DataServiceLocator::Dict()->GetVocabEntries(book.VocabId);
        co_await NextFrame();
    }

    DebugSessionLog::Write("FZ2", "PlatformBootstrapRunner", "FinishBootstrap");
    ShowProgress(1.0f, "即将进入游戏");
    bootstrap->EnterMainFlow();
    MainMenuController::RefreshAfterPlatformReady();
    GameBootLoadingScreen::SetProgress(1.0f, "加载完成");
    co_await RealSeconds(LastHold);
    GameBootLoadingScreen::Hide();
    PlatformStatusToast::DismissActive();
    MainMenuController::RefreshAfterPlatformReady();
}

void PlatformBootstrapRunner::ApplyStarterDefaultsAfterCloud() {
    TutorialConfig::MarkPostLoginArchiveReady();
    TutorialConfig::ApplyStaleTeachCurriculum(DataServiceLocator::Data());
    InitialVocabProgress::EnsureHeadMastered(DataServiceLocator::Data(), DataServiceLocator::Dict());
    TutorialConfig::ReconcilePersistedCompletionFlag();
}
