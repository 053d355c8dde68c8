#include "Platform/QuorCloudSaveSync.h"

#include <optional>

#include "Core/DeviceRuntimeLog.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RunSettlementRules.h"
#include "Data/Saves/InitialVocabProgress.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/Scenes.h"
#include "Platform/CloudArchive.h"
#include "Platform/CloudPayload.h"
#include "Platform/CloudSaveStatus.h"
#include "Platform/KnownArchives.h"
#include "Platform/PlatformStatusToast.h"
#include "Platform/QuorPlatformService.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace QuorCloudSaveSync {

namespace {

using State = CloudSaveStatus::State;
using PlatformStatusToast::BadNews, PlatformStatusToast::GoodNews;

constexpr const char* Tag = "CloudSave";
// Real seconds.
constexpr double UploadDebounceSeconds = 6.0;  // after an ordinary change
constexpr double RetrySeconds = 30.0;
constexpr double LongestWrite = 30.0;  // then it is given up

constexpr Color Busy{0.75f, 0.9f, 1.0f};
constexpr float BusySeconds = 3.0f, GoodNewsSeconds = 2.8f, BadNewsSeconds = 3.5f;

constexpr int NothingSent = -1;
constexpr const char* NoAnswer = "账号服务没有应答，请稍后再试。";
constexpr const char* SaveIsUnread = "重置失败：存档暂时无法读取，请重新启动游戏。";

// What the player is told about a write that belongs to an exchange. An empty text shows no toast.
struct WriteTexts {
    const char* failed = "上传失败";
    const char* toastDone = "";
    const char* toastFailed = "";
};

// A state of the save that was sent to the cloud.
struct Write {
    std::string account;
    int number = 0;
    std::string fingerprint;
    int gzipBytes = 0;
    WriteTexts texts;
    Pending<StoreAnswer> answer;
};

struct Service {
    Ref<Component> runner;
    RoutineHandle server;  // runs from the end of the first exchange on
    int writes = 0;        // the number of the last one
    int newestLanded = 0;  // the highest number that the store has confirmed
};
ProcessState<Service> s_service;

// One account's save and its archive.
struct Mirror {
    std::string account;
    KnownArchives known;
    bool wantsExchange = true;
    bool maySend = false;         // the archive was seen and has nothing that the save lacks
    bool waitsForMenu = false;    // it has to be merged, but not during a run or while a dialog is open
    bool hasSlept = false;        // was in the background since the exchange began: what it read may be old
    bool guardsArchive = false;   // the cloud has an archive that a nearly empty save must not replace
    std::optional<double> dueAt;  // the next write or exchange, in real time
    bool isUrgent = false;
    int sentRevision = NothingSent;  // of the save that was last sent to the cloud or merged from it
    WriteTexts texts;                // of the next write
    struct {
        std::string fingerprint;
        double since = 0.0;
    } garbled;  // the archive that held no save when it was last read
    std::optional<Pending<ResetResult>> reset;
};
ProcessState<Mirror> s_mirror;

JsonFileDataService* FileService() { return dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data()); }

// Without asking the store: enough for what changes neither a save nor the cloud.
bool IsMirrored(const std::string& account) {
    return account == s_mirror->account && account == QuorPlatformService::OpenId();
}

// The account's save, as long as it is the one that is open and its player is signed in. Asked before every step that
// touches the save or the cloud, and after every answer.
JsonFileDataService* SaveOf(const std::string& account) {
    JsonFileDataService* save = FileService();
    const bool isOpen = save && account == s_mirror->account && save->BoundOpenId() == account;
    return isOpen && QuorPlatformService::IsStillSignedIn(account) ? save : nullptr;
}

// When archives lie on this device, players aren't told of them: they would rely on a cloud that doesn't exist.
bool HasCloud() { return StorePlatform::Current().KeepsArchivesElsewhere(); }
void Tell(std::string_view message, float seconds, Color color) {
    if (HasCloud()) PlatformStatusToast::Show(message, seconds, color);
}
void TellInMenu(std::string_view message, float seconds, Color color) {
    if (HasCloud()) PlatformStatusToast::ShowInMenu(message, seconds, color);
}

bool HasUnsent(const JsonFileDataService& save) { return save.SaveRevision() != s_mirror->sentRevision; }
bool IsPlaying() { return s_service->server.IsRunning(); }
// Whether a dialog is open that would be lost when the menu opens again. The loadout is restored, and the question
// about new lessons is asked again.
bool IsInDialog() {
    if (Input::IsTextEntered()) return true;
    return Kit::IsModalOpenOver(CanvasOrders::RunLoadout) && !TutorialConfig::ShouldShowCurriculumUpdatePrompt();
}
// Merging opens the menu again, which must not interrupt a run, signing in or a dialog.
bool MayMerge() {
    return !IsPlaying() || (Scenes::ActiveName() == "MainMenu" && !Scenes::IsChanging() && !IsInDialog());
}

void ScheduleUpload(bool isUrgent) {
    if (!QuorPlatformService::IsLoggedIn()) return CloudSaveStatus::Set(State::LocalOnly);
    s_mirror->isUrgent |= isUrgent;
    s_mirror->dueAt = Clock::RealNow() + (s_mirror->isUrgent ? 0.0 : UploadDebounceSeconds);
}

void RetryLater() {
    if (!s_mirror->dueAt) s_mirror->dueAt = Clock::RealNow() + RetrySeconds;
}

// --- Writing ---

bool MaySend(const CloudArchive::Packed& packed) {
    if (!s_mirror->maySend) return false;
    if (s_mirror->guardsArchive && packed.isSparse) {
        Log::Warning("[QUOR] Skip upload: refuse sparse local over existing cloud.");
        return false;
    }
    if (packed.gzipBytes > CloudPayload::LargestGzip) {
        Log::Warning("[QUOR] Cloud payload too large: {}", packed.gzipBytes);
        return false;
    }
    return true;
}

Write Send(const CloudArchive::Packed& packed) {
    Write write{.account = s_mirror->account,
                .number = ++s_service->writes,
                .fingerprint = packed.fingerprint,
                .gzipBytes = packed.gzipBytes,
                .texts = std::exchange(s_mirror->texts, {})};
    // Noted first: the game may be killed before the answer comes.
    s_mirror->known.Add(packed.fingerprint, packed.saveRevision);
    s_mirror->sentRevision = packed.saveRevision;
    CloudSaveStatus::Set(State::Uploading, {}, write.gzipBytes);
    write.answer = CloudArchive::Write(packed);
    return write;
}

void OnWriteFailed(const Write& write) {
    if (write.number != s_service->writes) return;  // a newer one is on its way
    s_mirror->sentRevision = NothingSent;
    RetryLater();
    CloudSaveStatus::Set(State::Failed, write.texts.failed, write.gzipBytes);
    Tell(write.texts.toastFailed, GoodNewsSeconds, BadNews);
}

void OnWriteAnswered(const Write& write) {
    if (!IsMirrored(write.account)) return;
    if (!write.answer.Result().Ok) return OnWriteFailed(write);

    s_mirror->known.MarkCurrent(write.fingerprint);
    if (write.number < s_service->newestLanded) {
        // This write was given up long ago, but has now replaced a newer state in the cloud.
        s_mirror->sentRevision = NothingSent;
        return ScheduleUpload(true);
    }
    s_service->newestLanded = write.number;
    Log::Info("[QUOR] Cloud save uploaded ({} bytes gzip).", write.gzipBytes);
    CloudSaveStatus::Set(State::Synced, {}, write.gzipBytes);
    Tell(write.texts.toastDone, GoodNewsSeconds, GoodNews);
}

// Also when the answer comes late, and another player has signed in meanwhile.
Routine CoHearAnswer(Write write) {
    co_await Until(write.answer);
    OnWriteAnswered(write);
}

Routine CoUpload() {
    const std::string account = s_mirror->account;
    co_await CloudArchive::CoWaitForTurn();
    JsonFileDataService* save = SaveOf(account);
    if (!save) co_return RetryLater();  // the store may be unable to tell now who is signed in
    if (!HasUnsent(*save)) co_return;

    const Pending<CloudArchive::Packed> packed =
        CloudArchive::PackAside(save->SaveRevision(), save->BuildCompactJson());
    co_await Until(packed);
    if (!SaveOf(account)) co_return RetryLater();
    if (!MaySend(packed.Result())) co_return;

    const Write write = Send(packed.Result());
    const RoutineHandle hearing = s_service->runner->Start(CoHearAnswer(write));
    co_await Until(write.answer, LongestWrite);
    if (write.answer.IsDone()) co_await Until(hearing);
    else OnWriteFailed(write);
}

// --- Exchanges ---

void Fail(const std::string& detail, const char* toast) {
    s_mirror->wantsExchange = true;
    s_mirror->maySend = false;
    RetryLater();
    CloudSaveStatus::Set(State::Failed, detail);
    if (!IsPlaying()) TellInMenu(toast, BadNewsSeconds, BadNews);
}

void OnArchiveSeen(const JsonFileDataService& save, int revisionInCloud) {
    s_mirror->wantsExchange = s_mirror->waitsForMenu = false;
    s_mirror->maySend = true;
    s_mirror->sentRevision = revisionInCloud;
    CloudSavePresence::IsKnown = true;
    if (HasUnsent(save)) ScheduleUpload(true);
}

// The archive holds no save, but the next read may bring it whole. If it is still the same after a while, it is copied
// to another archive id; then the save may be written in its place.
Routine CoSetAside(CloudArchive::Content archive) {
    auto& garbled = s_mirror->garbled;
    if (garbled.fingerprint != archive.fingerprint) garbled = {archive.fingerprint, Clock::RealNow()};
    if (Clock::RealNow() - garbled.since < RetrySeconds || archive.idToSetAside == 0) co_return;
    const std::string account = s_mirror->account;
    co_await CloudArchive::CoWaitForTurn();
    if (!SaveOf(account)) co_return;
    const Pending<StoreAnswer> copied = CloudArchive::SetAside(archive);
    co_await Until(copied, LongestWrite);
    if (!StorePlatform::WentWell(copied) || !SaveOf(account)) co_return;
    s_mirror->known.Add(archive.fingerprint, NothingSent);
    ScheduleUpload(true);
}

void OnNoArchive(JsonFileDataService& save, WriteTexts texts) {
    const bool isSparse = save.CurrentSaveLooksSparse();
    if (!isSparse) s_mirror->texts = texts;
    CloudSaveStatus::Set(State::Synced);
    OnArchiveSeen(save, isSparse ? save.SaveRevision() : NothingSent);
}

void NoteReturningPlayer(JsonFileDataService& save) {
    CloudSavePresence::HadExistingArchive = !save.CurrentSaveLooksSparse();
}

void ReopenMenu(JsonFileDataService& save) {
    NoteReturningPlayer(save);
    Scenes::Load("MainMenu");  // its screens still show the save as it was
}

// Tries again to load a save that the system didn't let the game read. Which archives are known depends on its
// revision.
bool IsReadAtLast(JsonFileDataService& save) {
    save.Load();
    if (save.IsUnread()) return false;
    s_mirror->known = KnownArchives(s_mirror->account, save.SaveRevision());
    return true;
}

void ShowReadSave(JsonFileDataService& save) {
    RunSettlementRules::PayUnfinishedRun(&save);
    MenuReopens();
    ReopenMenu(save);
}

// False when the archive holds no save.
bool Merge(JsonFileDataService& save, const CloudArchive::Content& archive) {
    const auto import = save.ImportCloudBytes(archive.save, s_mirror->account);
    if (import.IsRefused) {
        DeviceRuntimeLog::Warn(Tag, "import failed, no upload", import.Detail);
        Fail(import.Detail, "云存档解析失败，已用本机进度");
        if (import.IsGarbled) CloudSavePresence::Refused = CloudSavePresence::Refusal::HoldsNoSave;
        if (import.NeedsNewerGame) CloudSavePresence::Refused = CloudSavePresence::Refusal::LaterVersion;
        if (import.NeedsNewerGame && HasCloud() && !IsPlaying()) PlatformStatusToast::ShowInMenu(import.Detail);
        return !import.IsGarbled;
    }
    Log::Info("[QUOR] Cloud merge: {} needUpload={}", import.Detail, import.NeedsUpload);
    s_mirror->known.Add(archive.fingerprint, save.SaveRevision());
    s_mirror->known.MarkCurrent(archive.fingerprint);
    s_mirror->guardsArchive = !import.IsArchiveOutdated;
    CloudSaveStatus::Set(State::Synced, import.Detail, archive.packedBytes);
    const bool isWrittenBack = import.NeedsUpload && !(s_mirror->guardsArchive && save.CurrentSaveLooksSparse());
    if (import.WasResetElsewhere) {
        GameManager::Instance().ResetRunState();  // what was bought for the next run was paid with erased diamonds
        PlatformStatusToast::ShowInMenu("其他设备重置了进度，此后的收获已保留");
    } else if (isWrittenBack) {
        s_mirror->texts = {.toastDone = "云存档已同步", .toastFailed = "云存档合并后上传失败"};
    } else TellInMenu("已从云端恢复进度", GoodNewsSeconds, GoodNews);
    OnArchiveSeen(save, isWrittenBack ? NothingSent : save.SaveRevision());
    if (IsPlaying()) {
        if (!import.WasResetElsewhere) MenuReopens();
        ReopenMenu(save);
    }
    return true;
}

void OnKnownArchive(const JsonFileDataService& save, const CloudArchive::Content& archive, int revision) {
    s_mirror->known.MarkCurrent(archive.fingerprint);
    s_mirror->guardsArchive |= revision == NothingSent;
    CloudSaveStatus::Set(State::Synced, {}, archive.packedBytes);
    OnArchiveSeen(save, revision);
}

void MergeInMenu() {
    s_mirror->waitsForMenu = true;
    s_mirror->maySend = false;
    ScheduleUpload(true);
}

Routine CoExchange() {
    const std::string account = s_mirror->account;
    CloudSaveStatus::Set(State::Syncing);
    Pending<CloudArchive::Content> reading;
    do {
        s_mirror->hasSlept = false;
        reading = {};
        co_await CloudArchive::CoRead(account, reading);
    } while (s_mirror->hasSlept);
    if (s_mirror->reset) co_return RetryLater();  // the reset will overwrite the archive
    JsonFileDataService* save = SaveOf(account);
    if (!save) co_return Fail("云档读取失败，暂用本机", "云存档读取失败，已用本机进度");
    if (save->IsUnread()) {
        if (!MayMerge()) co_return MergeInMenu();
        if (!IsReadAtLast(*save)) co_return Fail("本机存档读取失败，暂不合并云存档", "");
        if (IsPlaying()) ShowReadSave(*save);
    }
    // Progress on such a save isn't written on this device, so it must not replace the archive either.
    if (save->IsFromLaterVersion()) co_return CloudSaveStatus::Set(State::Failed, "存档来自更高版本，请更新游戏");

    const CloudArchive::Content& archive = reading.Result();
    switch (archive.finding) {
        using enum CloudArchive::Content::Finding;
        case Unlisted: co_return Fail("云档列表查询失败，暂用本机", "云存档暂不可用，已用本机进度");
        case Unread: co_return Fail("云档读取失败，暂用本机", "云存档读取失败，已用本机进度");
        case Absent: co_return OnNoArchive(*save, {.failed = "首次上传失败", .toastDone = "云存档已创建"});
        case Empty: co_return OnNoArchive(*save, {});
        case Garbled:
        case Save: break;
    }
    if (const std::optional<int> revision = s_mirror->known.RevisionOf(archive.fingerprint)) {
        co_return OnKnownArchive(*save, archive, *revision);
    }
    if (archive.finding == CloudArchive::Content::Finding::Garbled) {
        Fail("云档读取失败，暂用本机", "云存档读取失败，已用本机进度");
        CloudSavePresence::Refused = CloudSavePresence::Refusal::HoldsNoSave;
    } else {
        if (!MayMerge()) co_return MergeInMenu();
        if (Merge(*save, archive)) co_return;
    }
    co_await CoSetAside(archive);
}

// Gives the save what every player starts with and what older saves lack.
void ApplyStarterDefaultsAfterCloud() {
    IDataService* data = DataServiceLocator::Data();
    TutorialConfig::MarkPostLoginArchiveReady();
    TutorialConfig::ApplyStaleTeachCurriculum(data);
    InitialVocabProgress::EnsureHeadMastered(data, DataServiceLocator::Dict());
    TutorialConfig::ReconcilePersistedCompletionFlag();
    TutorialConfig::EnsureStarterDiamondGift();
}

// --- Erasing everything ---

Routine CoReset(Pending<ResetResult> result) {
    JsonFileDataService* save = SaveOf(s_mirror->account);
    if (!save) {
        result.Complete({.Message = NoAnswer});
        co_return;
    }
    // The file would keep all progress, and the next start would bring it back.
    if (save->IsUnread() && !IsReadAtLast(*save)) {
        result.Complete({.Message = SaveIsUnread});
        co_return;
    }
    CloudSaveStatus::Set(State::Syncing, "正在重置进度…");
    save->WipeAllProgressToBlank(false);
    GameManager::Instance().ResetRunState();  // what was bought for the next run was paid with erased diamonds
    CloudSavePresence::HadExistingArchive = false;
    // The archive is overwritten as well, even if it was never read.
    s_mirror->guardsArchive = false;
    OnArchiveSeen(*save, NothingSent);
    ApplyStarterDefaultsAfterCloud();

    s_mirror->texts = {.failed = "空白云档上传失败"};
    co_await CoUpload();
    save = SaveOf(s_mirror->account);
    const bool isUploaded = save && !HasUnsent(*save);
    const char* erased = HasCloud() ? "本机与云存档均已清空。" : "本机进度已清空。";
    const char* partlyErased =
        HasCloud() ? "本机进度已清空，云存档稍后会自动清空。" : "进度已清空，备份稍后会自动清空。";
    result.Complete({.IsErased = true, .IsUploaded = isUploaded, .Message = isUploaded ? erased : partlyErased});
}

// --- While the game is played ---

bool HasWork() {
    if (s_mirror->reset) return true;
    const bool isDue = s_mirror->dueAt && Clock::RealNow() >= *s_mirror->dueAt;
    return isDue && (!s_mirror->waitsForMenu || MayMerge());
}

// Carries out resets, exchanges and writes, one at a time.
Routine CoServe() {
    while (true) {
        co_await Until(HasWork);
        if (const auto reset = std::exchange(s_mirror->reset, std::nullopt)) {
            co_await CoReset(*reset);
            continue;
        }
        s_mirror->dueAt.reset();
        s_mirror->isUrgent = false;
        if (!s_mirror->wantsExchange) {
            co_await CoUpload();
            continue;
        }
        co_await CoExchange();
        if (s_mirror->maySend) ApplyStarterDefaultsAfterCloud();
    }
}

}  // namespace

void BindRunner(Component& runner) {
    s_service->runner = runner;
    JsonFileDataService::LocalSaveCommitted.Add(&runner, [](bool isCritical) { ScheduleUpload(isCritical); });
}
void UnbindRunner(Component& runner) { JsonFileDataService::LocalSaveCommitted.RemoveAll(&runner); }

Routine SyncOnStartupAsync() {
    s_service->server.Stop();
    s_mirror.Reset();
    PlatformStatusToast::ShowInMenu("");  // it was for another player
    CloudSavePresence::IsKnown = CloudSavePresence::HadExistingArchive = false;
    CloudSavePresence::Refused = CloudSavePresence::Refusal::None;
    JsonFileDataService* save = FileService();
    if (!save) co_return CloudSaveStatus::Set(State::LocalOnly, "非文件存档后端");
    if (!QuorPlatformService::IsLoggedIn()) co_return CloudSaveStatus::Set(State::LocalOnly, "未登录");

    const std::string account = QuorPlatformService::OpenId();
    save->SwitchToAccount(account);
    s_mirror->account = account;
    if (!save->IsUnread()) s_mirror->known = KnownArchives(account, save->SaveRevision());
    Tell("正在同步云存档…", BusySeconds, Busy);
    co_await CoExchange();
    if (IsMirrored(account)) {  // without asking the store again: the menu opens in any case, and needs this
        NoteReturningPlayer(*save);
        ApplyStarterDefaultsAfterCloud();
    }
    s_service->server = s_service->runner->Start(CoServe());
}

void RequestFlushNow() { ScheduleUpload(true); }

void FlushBeforeSleep() {
    JsonFileDataService* save = SaveOf(s_mirror->account);
    if (!save || !HasUnsent(*save)) return;
    const CloudArchive::Packed packed = CloudArchive::Pack(save->SaveRevision(), save->BuildCompactJson());
    if (MaySend(packed)) s_service->runner->Start(CoHearAnswer(Send(packed)));
}

void OnReturnToForeground() {
    CloudArchive::ForgetList();
    s_mirror->wantsExchange = s_mirror->hasSlept = true;
    s_mirror->maySend = false;  // another device may have written
    ScheduleUpload(true);
}

Pending<ResetResult> ResetProgressIncludingCloudAsync() {
    const Pending<ResetResult> result;
    if (IsPlaying()) s_mirror->reset = result;
    else result.Complete({.Message = NoAnswer});
    return result;
}

}  // namespace QuorCloudSaveSync
