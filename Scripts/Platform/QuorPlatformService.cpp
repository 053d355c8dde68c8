/*
 * Wraps the store's library for the rest of the game: starting it, checking for updates, signing
 * in and out, and the age rules. Calls that get an answer are kept as a Question in s_service, so
 * that callers share one request instead of repeating it. The store's events are posted to the
 * main thread, where they renew StoreAccount::OpenId, end a waiting login or note a refusal.
 * Initialization must have gone well before LoginInteractivelyAsync opens a login;
 * RunComplianceAsync then turns noted refusals and missing answers into one verdict.
 */
#include "Platform/QuorPlatformService.h"

#include <exception>

#include "Core/DeviceRuntimeLog.h"
#include "Data/StoreAccount.h"
#include "Engine/App/Application.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/MainThread.h"
#include "Platform/QuorSettings.h"

namespace QuorPlatformService {

namespace {

constexpr const char* Tag = "QUOR";
constexpr int AntiQuitA = 2003, AntiQuitB = 2005;
constexpr double LongestUserInfo = 10.0, LongestUpdateCheck = 30.0;  // seconds
constexpr double LongestQuestion = 60.0;                             // then it is asked again, if it is needed

// Without an answer it was never asked, or was reset to be asked again.
struct Question {
    std::optional<Pending<StoreAnswer>> answer;
    double askedAt = 0.0;  // real time
};

// Kept with the account it was given for, so that it can't be applied to another player.
struct Refused {
    std::string openId;
    ComplianceGateResult verdict;
};

struct Service {
    bool listens = false;
    Question start, updateCheck;
    std::optional<Pending<bool>> login;
    std::optional<Refused> refused;
};
ProcessState<Service> s_service;

// With a limit of 60 seconds, a question asked at 100 and still unanswered is open at 159 but not
// at 160.
bool IsOpen(const Question& question) {
    return question.answer && !question.answer->IsDone() && Clock::RealNow() - question.askedAt < LongestQuestion;
}
bool WentWell(const Question& question) { return question.answer && StorePlatform::WentWell(*question.answer); }

// False when the store can't tell: then the player stays signed in.
bool AskWhoIsSignedIn() {
    try {
        // Assigned after the store has answered: an exception leaves the former id in place, while
        // an empty answer signs the player out here.
        StoreAccount::OpenId = Text::Trim(StorePlatform::Current().CurrentUser());
    } catch (const std::exception& error) {
        Log::Warning("[QUOR] GetUser failed: {}", error.what());
        return false;
    }
    // Signing out alone doesn't lift a refusal. It goes when a different account is signed in, so
    // the same player is still refused after coming back.
    const bool isAnother = s_service->refused && s_service->refused->openId != OpenId();
    if (IsLoggedIn() && isAnother) s_service->refused.reset();
    return true;
}

// --- Events of the store. None of them says who is signed in: each asks the store. ---

void OnUserChanged() {
    AskWhoIsSignedIn();
    // The result is what the store says now, not which event came: even after a failed login it is
    // true if somebody is signed in.
    if (s_service->login) s_service->login->Complete(IsLoggedIn());
}

void OnLoginFailed(int code, const std::string& message) {
    DeviceRuntimeLog::Warn(Tag, "login failed", fmt::format("{} {}", code, message));
    OnUserChanged();
}

void OnAntiAddictionNotice(int code, const std::string& message) {
    Log::Info("[QUOR] Anti callback code={} msg={}", code, message);
    // Asked first, because the refusal is stored under the current id. A notice that allows
    // playing doesn't erase an earlier refusal.
    AskWhoIsSignedIn();
    const ComplianceGateResult verdict = VerdictOf(code, message);
    if (IsLoggedIn() && verdict != ComplianceGateResult::CanPlay) s_service->refused = {OpenId(), verdict};
}

void EnsureListeners() {
    if (s_service->listens) return;
    // Each handler is posted to the main thread and owns its copy of the message, which has to
    // last until the handler runs there.
    StorePlatform::Current().SetListener({
        .UserChanged = [] { MainThread::Post(OnUserChanged); },
        .LoginFailed =
            [](int code, std::string message) {
                MainThread::Post([code, message = std::move(message)] { OnLoginFailed(code, message); });
            },
        .AntiAddictionNotice =
            [](int code, std::string message) {
                MainThread::Post([code, message = std::move(message)] { OnAntiAddictionNotice(code, message); });
            },
    });
    s_service->listens = true;  // not if that threw: without notices of the age rules the game must not start
}

using Register = void (IStorePlatform::*)(const std::string& gameId, bool isLandscape, OnStoreAnswer answer);

Question AskWithGameId(const char* name, Register question) {
    const auto ask = [question](IStorePlatform& store, OnStoreAnswer answer) {
        // Done before the question is sent: if listening fails, the exception keeps the store from
        // being asked at all.
        EnsureListeners();
        (store.*question)(QuorConfig::GameId(), Screen::Width() >= Screen::Height(), std::move(answer));
    };
    return {StorePlatform::Ask(name, ask), Clock::RealNow()};
}

}  // namespace

// --- The store's library ---

Pending<StoreAnswer> InitializeSdk() {
    Question& start = s_service->start;
    // An open or successful start is handed out again; a failed or overdue one is replaced. Either
    // way there is an answer to dereference below.
    if (!IsOpen(start) && !IsInitialized()) start = AskWithGameId("Init", &IStorePlatform::Initialize);
    return *start.answer;
}
bool IsInitialized() { return WentWell(s_service->start); }
void ResetInitForRetry() { s_service->start = {}; }

Pending<StoreAnswer> CheckForceUpdateAsync() {
    Question& check = s_service->updateCheck;
    if (!IsOpen(check) && !WentWell(check)) check = AskWithGameId("Auxs Init", &IStorePlatform::CheckForUpdate);
    return *check.answer;
}
void ResetAuxsForRetry() { s_service->updateCheck = {}; }

void RequestForceUpdateCheckOnResume() {
    // The check's own screens send the game to the background, too.
    if (IsOpen(s_service->updateCheck)) return;
    // Without this, a check that once went well would be handed out again instead of being
    // repeated.
    ResetAuxsForRetry();
    CheckForceUpdateAsync();
}

// --- The account ---

const std::string& OpenId() { return StoreAccount::OpenId; }
bool IsLoggedIn() { return !OpenId().empty(); }
// False also when the store can't tell, so it doesn't prove that the player has signed out.
bool IsStillSignedIn(const std::string& openId) { return AskWhoIsSignedIn() && !openId.empty() && OpenId() == openId; }

bool TryRestoreSession() {
    // Stricter than the question itself: here an id that the store can't confirm is dropped.
    if (!AskWhoIsSignedIn()) StoreAccount::OpenId.clear();
    return IsLoggedIn();
}

Pending<bool> LoginInteractivelyAsync() {
    if (!IsInitialized()) {
        Log::Warning("[QUOR] Login skipped: SDK not initialized.");
        return Pending<bool>::Completed(false);
    }
    if (TryRestoreSession()) return Pending<bool>::Completed(true);

    const Pending<bool> login;
    // Stored before the login opens, since OnUserChanged and CancelPendingLogin complete it
    // through s_service.
    s_service->login = login;
    try {
        StorePlatform::Current().OpenLogin();
    } catch (const std::exception& error) {
        Log::Warning("[QUOR] Login failed: {}", error.what());
        login.Complete(false);
    }
    return login;
}

void CancelPendingLogin(std::string_view reason) {
    if (!reason.empty()) DeviceRuntimeLog::Warn(Tag, "cancel pending login", reason);
    // Ends the waiting, not the store's login: if that succeeds later, OnUserChanged still takes
    // over the account.
    if (s_service->login) s_service->login->Complete(false);
}

void Logout() {
    constexpr int Attempts = 2;  // a login that was still under way may come in between
    for (int i = 0; i < Attempts; ++i) {
        try {
            StorePlatform::Current().Logout();
        } catch (const std::exception& error) {
            Log::Warning("[QUOR] Logout failed: {}", error.what());
        }
        // Also ends the loop when the store can't tell who is signed in, as the id has then been
        // cleared.
        if (!TryRestoreSession()) return;
    }
    DeviceRuntimeLog::Warn(Tag, "logout incomplete");
}

// --- The age rules ---

ComplianceGateResult VerdictOf(int noticeCode, std::string_view message) {
    // The order decides: 2003 is RestrictedBySdk even if the message mentions an age, while code 0
    // with such a message is AgeBlocked. Code 0 allows playing only without those words, and every
    // other code restricts.
    if (noticeCode == AntiQuitA || noticeCode == AntiQuitB) return ComplianceGateResult::RestrictedBySdk;
    for (const char* age : {"年龄", "适龄"}) {
        if (message.find(age) != std::string_view::npos) return ComplianceGateResult::AgeBlocked;
    }
    return noticeCode == 0 ? ComplianceGateResult::CanPlay : ComplianceGateResult::RestrictedBySdk;
}

std::optional<ComplianceGateResult> Refusal() {
    const auto& refused = s_service->refused;
    return refused && refused->openId == OpenId() ? std::optional(refused->verdict) : std::nullopt;
}

Routine RunComplianceAsync(Pending<ComplianceGateResult> verdict) {
    if (!TryRestoreSession()) {
        verdict.Complete(ComplianceGateResult::NeedRelogin);
        co_return;
    }
    auto otherwise = ComplianceGateResult::CanPlay;
    // A refusal that is already known skips both waits, which can otherwise take up to 10 and then
    // 30 seconds.
    if (!Refusal()) {
        const Pending<StoreAnswer> info = StorePlatform::Ask(
            "ExtInfo", [](IStorePlatform& store, OnStoreAnswer answer) { store.LoadUserInfo(std::move(answer)); });
        co_await Until(info, LongestUserInfo);
        // Waited for, but its outcome doesn't affect the verdict.
        const Pending<StoreAnswer> update = CheckForceUpdateAsync();
        co_await Until(update, LongestUpdateCheck);
        // The answer's content isn't used. But without any answer, a notice of the age rules may still be on its way.
        if (!info.IsDone()) otherwise = ComplianceGateResult::NetworkOrConfigError;
    }
    // Looked up again, because a notice may have arrived during the waits. A refusal outranks a
    // missing answer.
    verdict.Complete(Refusal().value_or(otherwise));
}

void OpenCommentDialog() {
    const std::string appLink = QuorConfig::DetailZuLink(), webPage = QuorConfig::DetailH5Link();
    try {
        // Returns when the store took the request; an exception leads on to the app link, and if
        // that can't be opened, to the web page.
        return StorePlatform::Current().OpenGamePage(appLink, webPage);
    } catch (const std::exception& error) {
        Log::Warning("[QUOR] openGameDetail failed: {}", error.what());
    }
    if (Application::OpenAddress(appLink)) return;
    Log::Warning("[QUOR] {} can't be opened", appLink);
    Application::OpenAddress(webPage);
}

}  // namespace QuorPlatformService
