// The player's account with the store: signing in and out, and whether the age rules let them play. The start-up gate
// drives it; everybody else only asks who is signed in.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/Scene/Routine.h"
#include "Platform/IStorePlatform.h"

enum class ComplianceGateResult {
    CanPlay = 0,
    RestrictedBySdk = 1,
    NeedRelogin = 2,
    AgeBlocked = 3,
    NetworkOrConfigError = 4,  // the store never answered
};

namespace QuorPlatformService {

// --- The store's library and its check for a version that has to be installed first. Asked again, each gives the
// question that is still open or was answered well; a reset makes the next one a new question. ---
Pending<StoreAnswer> InitializeSdk();
bool IsInitialized();
void ResetInitForRetry();
Pending<StoreAnswer> CheckForceUpdateAsync();
void ResetAuxsForRetry();
void RequestForceUpdateCheckOnResume();

// --- The account ---
const std::string& OpenId();  // empty while nobody is signed in
bool IsLoggedIn();
// Asks the store, where players can switch accounts without the game being told.
bool IsStillSignedIn(const std::string& openId);
bool TryRestoreSession();
Pending<bool> LoginInteractivelyAsync();
void CancelPendingLogin(std::string_view reason);
void Logout();

// --- The age rules. Once refused, a player stays refused until another one signs in. ---
ComplianceGateResult VerdictOf(int noticeCode, std::string_view message);
std::optional<ComplianceGateResult> Refusal();
Routine RunComplianceAsync(Pending<ComplianceGateResult> verdict);

void OpenCommentDialog();  // the game's page in the store, where reviews are written

}  // namespace QuorPlatformService
