/*
 * Runs one long routine, CoRun, that leads the player from consent to the menu. Consent on the
 * device, the dictionary and the two hurdles are passed once; signing in, opening the progress and
 * entering the menu repeat whenever MayPlay turns false. Steps that need the player show one
 * dialog at a time and wait in a loop for its answer, mostly through `_pressed`. `_account` names
 * the account of the current round, so an answer that arrives after a change of account can be
 * told apart.
 */
#include "Boot/PlatformBootstrapRunner.h"

#include "Boot/GameBootstrap.h"
#include "Core/DebugSessionLog.h"
#include "Core/DeviceRuntimeLog.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/DictRuntimeBootstrap.h"
#include "Engine/App/Application.h"
#include "Engine/Base/Log.h"
#include "Meta/MainMenuController.h"
#include "Platform/CloudArchive.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/IStorePlatform.h"
#include "Platform/PlatformStatusToast.h"
#include "Platform/PrivacyConsentDialog.h"
#include "Platform/PrivacyConsentStore.h"
#include "Platform/QuorCloudSaveSync.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace {

constexpr const char* Tag = "QUOR";
// Real seconds.
constexpr double LongestSdkStart = 20.0, LongestUpdateCheck = 60.0, LongestLogin = 120.0;
constexpr double LastHold = 0.35;  // for which the full bar is shown

constexpr GateScreen::Texts LoginFailed{
    "字阵奇旅：烬灯秘匣", "需要 星渡集市账号登录后才能游玩。\n登录后将自动进行实名与防沉迷校验。", "重新登录"};
constexpr GateScreen::Texts ComplianceUnanswered{"实名校验未完成",
                                                 "无法完成实名与防沉迷校验。\n请确认网络正常后点击重试。", "重新校验"};

constexpr GateScreen::Texts SaveNeedsNewerGame{
    "请更新游戏", "这份存档来自更高版本的游戏。\n现在可以查看和游玩，但新的进度不会保存。", "暂不更新，继续"};
constexpr GateScreen::Texts SaveIsLost{
    "本机存档已损坏", "存档无法读取，云端也没有可用的进度。\n损坏的文件已另外保留，游戏将重新开始。", "重新开始"};
constexpr GateScreen::Texts SaveMayBeInCloud{
    "本机存档已损坏", "云存档暂时无法读取，连上网络后会自动找回进度。\n损坏的文件已另外保留。", "先玩着"};
constexpr GateScreen::Texts SaveIsFromCloud{"本机存档已损坏", "已改用云存档中的进度。\n损坏的文件已另外保留。",
                                            "继续游戏"};
// Where the archive lies beside the save.
constexpr GateScreen::Texts SaveIsLostHere{
    "存档已损坏", "存档无法读取，也没有可用的备份。\n损坏的文件已另外保留，游戏将重新开始。", "重新开始"};
constexpr GateScreen::Texts SaveIsFromBackup{"存档已损坏", "已改用备份中的进度。\n损坏的文件已另外保留。", "继续游戏"};
constexpr GateScreen::Texts SaveComesWithUpdate{
    "存档已损坏", "备份来自更高版本的游戏，更新游戏后会自动找回进度。\n损坏的文件已另外保留。", "先玩着"};

// What the player has to know about a save that can't be used.
const GateScreen::Texts& NewsOf(const JsonFileDataService& save) {
    using enum JsonFileDataService::Source;
    // Comes first: a save from a later version gets this message even when it was also damaged or
    // taken over.
    if (save.IsFromLaterVersion()) return SaveNeedsNewerGame;
    const bool hasCloud = StorePlatform::Current().KeepsArchivesElsewhere();
    // Only a store that keeps archives elsewhere makes an archive a cloud save. Without one, the
    // same source is reported as a backup.
    if (save.TakenOverFrom() == Archive && hasCloud) return SaveIsFromCloud;
    if (save.TakenOverFrom() != None) return SaveIsFromBackup;
    const CloudSavePresence::Refusal refused = CloudSavePresence::Refused;
    // From here on nothing could be taken over, and the question is whether the progress can still
    // come back.
    if (refused == CloudSavePresence::Refusal::LaterVersion) return SaveComesWithUpdate;
    if (!hasCloud) return SaveIsLostHere;
    // A known presence and the answer that there is no save both mean that the cloud was reached,
    // so the progress is lost. Otherwise it may still be found there later.
    const bool wasRead = CloudSavePresence::IsKnown || refused == CloudSavePresence::Refusal::HoldsNoSave;
    return wasRead ? SaveIsLost : SaveMayBeInCloud;
}

void ShowProgress(float progress, const char* status) {
    GameBootLoadingScreen::Show();
    GameBootLoadingScreen::SetProgress(progress, status);
}

// Never returns to its caller: the program may need a few frames to end.
Routine CoQuit() {
    Application::Quit();
    co_await Until([] { return false; });
}

}  // namespace

// A request that the store has to grant before the game goes on, with the texts for asking and for a refusal.
struct PlatformBootstrapRunner::Hurdle {
    float progress;
    const char *asking, *failed, *askingAgain;  // status lines
    struct Toast {
        const char* message;
        float seconds;
        Color color;
    };
    Toast firstFailure, laterFailure;
    GateScreen::Texts screen;
    // Seconds until the player is offered another try. The request itself isn't cancelled and may
    // still succeed.
    double longest;
    Pending<StoreAnswer> (*ask)();
    // Called between two attempts, once the player has asked for another and the old request still
    // hasn't succeeded.
    void (*reset)();
};

const PlatformBootstrapRunner::Hurdle PlatformBootstrapRunner::SdkStart{
    .progress = 0.28f,
    .asking = "正在初始化账号服务…",
    .failed = "账号服务初始化失败，请重试",
    .askingAgain = "正在重新初始化账号服务…",
    .firstFailure = {"账号服务初始化失败，请检查网络后重试。", 5.0f, {1.0f, 0.55f, 0.45f}},
    .laterFailure = {"初始化仍失败，无法进入游戏。", 6.0f, {1.0f, 0.45f, 0.4f}},
    .screen = {"账号服务未就绪", "星渡集市 SDK 初始化失败。\n请确认网络正常后点击重试。", "重试初始化"},
    .longest = LongestSdkStart,
    .ask = QuorPlatformService::InitializeSdk,
    .reset = QuorPlatformService::ResetInitForRetry,
};
const PlatformBootstrapRunner::Hurdle PlatformBootstrapRunner::UpdateCheck{
    .progress = 0.32f,
    .asking = "正在检查版本更新…",
    .failed = "版本检查失败，请重试",
    .askingAgain = "正在重新检查版本更新…",
    .firstFailure = {"无法完成更新检查，请确认网络后重试。", 4.0f, {1.0f, 0.6f, 0.3f}},
    .laterFailure = {"无法完成更新检查，请确认网络后重试。", 4.0f, {1.0f, 0.6f, 0.3f}},
    .screen = {"版本检查未完成", "无法完成星渡集市更新检查。\n未通过前不能进入游戏，以免旧包覆盖云存档。", "重试检查"},
    .longest = LongestUpdateCheck,
    .ask = QuorPlatformService::CheckForceUpdateAsync,
    .reset = QuorPlatformService::ResetAuxsForRetry,
};

void PlatformBootstrapRunner::Run(GameBootstrap& bootstrap) {
    // Set before the routine starts, because the routine calls back through it.
    _bootstrap = bootstrap;
    Start(CoRun());
}

Routine PlatformBootstrapRunner::CoRun() {
    EnsureBootBlocker();
    ShowProgress(0.04f, "正在启动…");
    MainMenuController::ReadAhead();
    co_await NextFrame();
    // Must precede SdkStart, so that the store's library isn't started without consent. Nobody is
    // signed in yet, hence no account is passed.
    if (!PrivacyConsentStore::HasDeviceSdkConsent()) co_await CoShowPrivacyUntilAccepted("");

    GameBootLoadingScreen::SetProgress(0.08f, "正在准备词库资源…");
    co_await DictRuntimeBootstrap::EnsureReadyCoroutine();
    GameBootLoadingScreen::SetProgress(0.22f, "词库准备完成");

    if (!QuorConfig::IsGameIdConfigured()) {
        Log::Error("[Platform] QUOR gameId missing on device build.");
        GameBootLoadingScreen::SetProgress(0.4f, "账号服务未配置，无法进入游戏");
        PlatformStatusToast::Show("[QUOR] 账号服务未配置，无法进入游戏。\n请检查安装包或联系客服。", 10.0f,
                                  {1.0f, 0.5f, 0.5f});
        // Ends the routine with the blocker and the loading screen still up, so the menu stays out
        // of reach.
        co_return;
    }
    QuorCloudSaveSync::BindRunner(*this);
    co_await CoPass(SdkStart);
    co_await CoPass(UpdateCheck);

    while (true) {
        do {
            // Cleared in every round, so that a state reached for the previous account doesn't
            // count for the next one.
            TutorialConfig::ResetPostLoginArchiveReady();
            co_await CoLoginAndComplianceGate();
            co_await CoOpenProgress();
        } while (!MayPlay());
        co_await CoFinishBootstrap();
        // Rests here for as long as the account plays.
        co_await Until([this] { return !MayPlay(); });
        // CoFinishBootstrap has destroyed the blocker. A new one must be up before the scene
        // changes, or touches would reach what lies below.
        EnsureBootBlocker();
        ShowProgress(0.36f, "正在恢复账号登录…");
        _bootstrap->LeaveMainFlow();
    }
}

bool PlatformBootstrapRunner::MayPlay() const {
    // If A was let in and B signs in, OpenId no longer equals `_account` and the round is over. A
    // refusal by the age rules ends it for the same account.
    return QuorPlatformService::OpenId() == _account && !QuorPlatformService::Refusal();
}

void PlatformBootstrapRunner::EnsureBootBlocker() {
    // CoFinishBootstrap destroys the node without resetting the Ref, so this test relies on a Ref
    // being empty once its node is gone.
    if (_bootBlocker) return;
    _bootBlocker = Kit::Modal("BootGateBlocker", CanvasOrders::InputBlocker, {0.0f, 0.0f, 0.0f, 0.01f}).Node();
    _bootBlocker->KeepAcrossScenes();
}

// --- Asking the player ---

Routine PlatformBootstrapRunner::CoShowPrivacyUntilAccepted(std::string openId) {
    // The dialogs share this flag. It must be cleared before each one, or an earlier press would
    // answer it at once, and two of them must not be open together.
    _pressed = false;
    PrivacyConsentDialog::Show(openId, [this] { _pressed = true; });
    co_await Until([this] { return _pressed; });
}

// Returns when the button is pressed, or when a late answer has solved the problem.
Routine PlatformBootstrapRunner::CoAskToTryAgain(GateScreen::Texts texts, std::function<bool()> isSolved) {
    _pressed = false;
    const Ref<SceneNode> screen = GateScreen::Show(texts, [this] { _pressed = true; });
    while (!_pressed && !isSolved()) co_await NextFrame();
    screen->Destroy();
}

// Asks until the store grants the request; there is no other way out. The hurdle may be held by
// reference across the waits because both hurdles are static.
Routine PlatformBootstrapRunner::CoPass(const Hurdle& hurdle) {
    ShowProgress(hurdle.progress, hurdle.asking);
    const Hurdle::Toast* toast = &hurdle.firstFailure;
    while (true) {
        const Pending<StoreAnswer> answer = hurdle.ask();
        co_await Until(answer, hurdle.longest);
        if (StorePlatform::WentWell(answer)) co_return;

        ShowProgress(hurdle.progress, hurdle.failed);
        PlatformStatusToast::Show(toast->message, toast->seconds, toast->color);
        toast = &hurdle.laterFailure;
        // Keeps hold of this attempt's answer, so that a late success still counts. If the library
        // needs 25 seconds, the screen appears after 20 and closes by itself 5 seconds later.
        const std::function<bool()> isSolved = [answer] { return StorePlatform::WentWell(answer); };
        co_await CoAskToTryAgain(hurdle.screen, isSolved);
        // Also catches a success that arrives together with the press, which a reset would throw
        // away.
        if (isSolved()) co_return;
        hurdle.reset();
        ShowProgress(hurdle.progress, hurdle.askingAgain);
    }
}

// --- Signing in ---

// Returns once an account is signed in, has consented and may play. When another one signs in meanwhile, it begins
// again.
Routine PlatformBootstrapRunner::CoLoginAndComplianceGate() {
    const std::function<bool()> neverByItself = [] { return false; };
    while (true) {
        co_await CoSignIn();
        _account = QuorPlatformService::OpenId();
        // Consent given before anybody was signed in can pass to this account, which spares the
        // player a second dialog.
        PrivacyConsentStore::TryBindSessionConsentToAccount(_account);
        if (!PrivacyConsentStore::HasAccountConsent(_account)) {
            ShowProgress(0.48f, "请确认用户协议…");
            co_await CoShowPrivacyUntilAccepted(_account);
        }
        // Asked for before the age check, so that the list can arrive while the check runs.
        CloudArchive::ListAhead(_account);

        ShowProgress(0.52f, "正在进行实名与防沉迷校验…");
        co_await NextFrame();
        const Pending<ComplianceGateResult> verdict;
        co_await QuorPlatformService::RunComplianceAsync(verdict);
        // The verdict was asked for `_account`. If somebody else has signed in during the wait, it
        // is dropped and the newcomer goes through all steps.
        if (!QuorPlatformService::IsStillSignedIn(_account)) continue;
        // Every result but CanPlay leads back to CoSignIn. Where the session can be restored
        // there, trying again needs no new login.
        switch (verdict.Result()) {
            case ComplianceGateResult::CanPlay: co_return;
            case ComplianceGateResult::NeedRelogin: break;
            case ComplianceGateResult::NetworkOrConfigError:
                // No request is pending here that could still succeed, so only the button ends the
                // wait.
                co_await CoAskToTryAgain(ComplianceUnanswered, neverByItself);
                break;
            default: co_await CoShowHealthReminderUntilResolved();
        }
    }
}

Routine PlatformBootstrapRunner::CoSignIn() {
    EnsureBootBlocker();
    ShowProgress(0.36f, "正在恢复账号登录…");
    if (QuorPlatformService::TryRestoreSession()) co_return;

    const std::function<bool()> isSignedIn = QuorPlatformService::IsLoggedIn;
    while (true) {
        ShowProgress(0.4f, "正在打开星渡集市登录…");
        PlatformStatusToast::Show("正在打开星渡集市登录…", 2.0f, {0.75f, 0.85f, 1.0f});
        const Pending<bool> login = QuorPlatformService::LoginInteractivelyAsync();
        co_await Until(login, LongestLogin);
        // Gives up the old login before the player can start another one.
        if (!login.IsDone()) QuorPlatformService::CancelPendingLogin("timeout");
        // Asks the service and not `login`, so that a sign-in counts whichever way it came about.
        if (QuorPlatformService::IsLoggedIn()) co_return;

        DeviceRuntimeLog::Warn(Tag, "interactive login failed/cancelled/timeout");
        ShowProgress(0.4f, "登录未完成，请重试");
        co_await CoAskToTryAgain(LoginFailed, isSignedIn);
        // The login may also have been completed while the screen was open.
        if (isSignedIn()) co_return;
    }
}

// Until the player leaves or signs out, or somebody else has signed in.
Routine PlatformBootstrapRunner::CoShowHealthReminderUntilResolved() {
    ShowProgress(0.52f, "请阅读健康提醒…");
    _healthChoice.reset();
    Ref<SceneNode> dialog;
    while (!_healthChoice && QuorPlatformService::Refusal()) {
        // The dialog is shown again if something else has destroyed it, and its reason is then
        // chosen anew.
        if (!dialog) {
            using enum GameHealthReminderDialog::Reason;
            dialog = GameHealthReminderDialog::Show(
                QuorPlatformService::Refusal() == ComplianceGateResult::AgeBlocked ? Age : Hour,
                [this](GameHealthReminderDialog::Choice choice) { _healthChoice = choice; });
        }
        co_await NextFrame();
    }
    if (dialog) dialog->Destroy();
    // Without a choice the refusal has gone by itself. The caller starts over and has the account
    // checked again.
    if (!_healthChoice) co_return;

    // Signs out for both choices. A player who doesn't quit comes back to CoSignIn and can use
    // another account.
    QuorPlatformService::Logout();
    if (*_healthChoice == GameHealthReminderDialog::Choice::ExitGame) co_await CoQuit();
}

// --- Into the game ---

Routine PlatformBootstrapRunner::CoOpenProgress() {
    ShowProgress(0.68f, "防沉迷通过，正在加载本地数据…");
    _bootstrap->InitGameData(false);

    const bool hasCloud = StorePlatform::Current().KeepsArchivesElsewhere();
    GameBootLoadingScreen::SetProgress(0.78f, hasCloud ? "正在同步云存档…" : "正在读取进度…");
    co_await QuorCloudSaveSync::SyncOnStartupAsync();
    // Follows the sync, so that the payment goes into the progress that is kept and isn't replaced
    // by the cloud's.
    RunSettlementRules::PayUnfinishedRun(DataServiceLocator::Data());
    MainMenuController::RefreshAfterPlatformReady();
    GameBootLoadingScreen::SetProgress(0.94f, hasCloud ? "云存档同步完成" : "进度读取完成");
    co_await CoTellAboutSave();
}

// Told before the menu opens, where the progress would seem to be gone.
Routine PlatformBootstrapRunner::CoTellAboutSave() {
    auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    if (!save || (!save->WasDamaged() && !save->IsFromLaterVersion())) co_return;
    co_await CoAskToTryAgain(NewsOf(*save), [this] { return !MayPlay(); });
    // When the account changed while the message was open, it isn't marked as known and can be
    // shown again.
    if (MayPlay()) save->PlayerKnowsOfDamage();
}

Routine PlatformBootstrapRunner::CoFinishBootstrap() {
    DebugSessionLog::Write("FZ2", "PlatformBootstrapRunner", "FinishBootstrap");
    ShowProgress(1.0f, "即将进入游戏");
    PlatformStatusToast::DismissActive();  // the menu may have its own to show
    _bootstrap->EnterMainFlow();
    MainMenuController::RefreshAfterPlatformReady();
    GameBootLoadingScreen::SetProgress(1.0f, "加载完成");
    co_await RealSeconds(LastHold);
    GameBootLoadingScreen::Hide();
    // Removed last, so that touches during the final 0.35 seconds don't reach the menu that is
    // already there.
    _bootBlocker->Destroy();
    MainMenuController::RefreshAfterPlatformReady();
}

// --- The program's life ---

void PlatformBootstrapRunner::OnApplicationPause(bool paused) {
    // A sleeping program may be ended without further notice, so this can be the last chance to
    // store progress.
    if (paused) return QuorCloudSaveSync::FlushBeforeSleep();
    // Before the library has started there is nothing to ask it, and CoRun still has the update
    // check ahead.
    if (!QuorPlatformService::IsInitialized()) return;
    QuorPlatformService::RequestForceUpdateCheckOnResume();
    QuorCloudSaveSync::OnReturnToForeground();
}

void PlatformBootstrapRunner::OnApplicationQuit() { QuorCloudSaveSync::FlushBeforeSleep(); }

// Undoes the binding made in CoRun, so that the sync doesn't keep a runner that is gone.
void PlatformBootstrapRunner::OnDestroy() { QuorCloudSaveSync::UnbindRunner(*this); }
