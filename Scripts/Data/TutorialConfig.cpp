#include "Data/TutorialConfig.h"

#include <algorithm>

#include "Data/DataServiceLocator.h"
#include "Data/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Preferences.h"

namespace TutorialConfig {

namespace {

// Without an account behind them: written by early versions, deleted with the rest.
constexpr const char* LegacyKeys[] = {"vk_tutorial_completed_v1", "vk_tutorial_completed_at_v1",
                                      "vk_starter_diamond_gift_v1"};

bool s_isPostLoginArchiveReady = false;

std::string Scoped(std::string_view prefix, std::string_view scope) {
    return std::string(prefix) + (scope.empty() ? "anonymous" : std::string(scope));
}

void WriteDiskCompletedFlag() {
    std::string error;
    if (Files::Write(DiskCompletedPathFor(AccountScopeId()), "1", &error)) return;
    Log::Warning("[TutorialConfig] Disk flag write failed: " + error);
}

int64_t CompletionTimeFromPreferences() {
    const std::string text = Preferences::GetText(CompletedAtPrefsKeyFor(AccountScopeId()), "0");
    const int64_t time = Numbers::ParseLong(text).value_or(0);
    return time > 0 ? time : Dates::UtcMilliseconds();
}

}  // namespace

std::string AccountScopeId() {
    const auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    const bool isBound = save && !save->BoundOpenId().empty();
    return JsonFileDataService::SanitizeOpenIdForFile(isBound ? save->BoundOpenId() : StoreAccount::OpenId);
}

std::string CompletedPrefsKeyFor(std::string_view scope) { return Scoped("vk_tutorial_completed_v1_", scope); }
std::string CompletedAtPrefsKeyFor(std::string_view scope) { return Scoped("vk_tutorial_completed_at_v1_", scope); }
std::string StarterGiftPrefsKeyFor(std::string_view scope) { return Scoped("vk_starter_diamond_gift_v1_", scope); }
std::string DeviceCurriculumPrefsKeyFor(std::string_view scope) {
    return Scoped("vk_teach_curriculum_device_v1_", scope);
}
std::string DiskCompletedPathFor(std::string_view scope) {
    return Files::Join(Folders::PersistentData(), Scoped("tutorial_completed_v1_", scope) + ".flag");
}
std::string LegacyUnscopedDiskPath() { return Files::Join(Folders::PersistentData(), "tutorial_completed_v1.flag"); }

void ResetPostLoginArchiveReady() { s_isPostLoginArchiveReady = false; }
void MarkPostLoginArchiveReady() { s_isPostLoginArchiveReady = true; }

int ReadDeviceTeachCurriculumStamp() { return Preferences::GetInt(DeviceCurriculumPrefsKeyFor(AccountScopeId())); }

void StampTeachCurriculum(IDataService* data, PlayerData& player) {
    if (!data) return;
    player.TeachCurriculumVersion = CurrentTeachCurriculumVersion;
    data->UpdatePlayerData(player);
    Preferences::SetInt(DeviceCurriculumPrefsKeyFor(AccountScopeId()), CurrentTeachCurriculumVersion);
    Preferences::Save();
}

void ApplyStaleTeachCurriculum(IDataService* data) {
    if (!data) data = DataServiceLocator::Data();
    if (!data || !s_isPostLoginArchiveReady) return;

    PlayerData& player = data->GetOrCreatePlayerData();
    const bool isNewPlayer = !player.LoadoutCapacityTeachCompleted && !player.InRunTeachCompleted &&
                             player.TotalRuns <= 0 && !CloudSavePresence::HadExistingArchive;
    const bool isDeviceStale = ReadDeviceTeachCurriculumStamp() < CurrentTeachCurriculumVersion;
    const bool isDue = player.TeachReplayPending ? !isDeviceStale : isNewPlayer && isDeviceStale;
    if (isDue) StampTeachCurriculum(data, player);
}

void MergeTeachCurriculum(PlayerData& local, const PlayerData& other) {
    local.TeachCurriculumVersion = std::max({local.TeachCurriculumVersion, 0, other.TeachCurriculumVersion});
}

bool ShouldTakeRemoteTutorialCompleted(const PlayerData& local, const PlayerData& other) {
    return other.TutorialCompleted && !local.TeachReplayPending &&
           std::max(other.TeachCurriculumVersion, 0) >= std::max(local.TeachCurriculumVersion, 0);
}

void MergeTeachReplayFlags(PlayerData& local, const PlayerData& other) {
    if (other.TeachReplayPending) {
        local.TeachReplayPending = true;
        local.LoadoutCapacityTeachCompleted = local.InRunTeachCompleted = false;
    } else if (!local.TeachReplayPending) {
        local.LoadoutCapacityTeachCompleted |= other.LoadoutCapacityTeachCompleted;
        local.InRunTeachCompleted |= other.InRunTeachCompleted;
    }
}

void EnsureStarterDiamondGift() {
    IDataService* data = DataServiceLocator::Data();
    if (!data || !CloudSavePresence::IsKnown) return;

    PlayerData& player = data->GetOrCreatePlayerData();
    const std::string key = StarterGiftPrefsKeyFor(AccountScopeId());
    const bool wasPaidHere = Preferences::GetInt(key) == 1;
    if (!player.StarterDiamondGiftGranted) {
        player.StarterDiamondGiftGranted = true;
        if (!wasPaidHere) {
            player.Diamond = Math::AddSaturated(std::max(player.Diamond, 0), StarterDiamondGift);
            Log::Info("[TutorialConfig] Starter diamond gift +{} granted.", StarterDiamondGift);
        }
        data->UpdatePlayerData(player);
    }
    if (wasPaidHere) return;
    Preferences::SetInt(key, 1);
    Preferences::Save();
}

void ReconcilePersistedCompletionFlag() {
    const std::string scope = AccountScopeId();
    const bool isInPreferences = Preferences::GetInt(CompletedPrefsKeyFor(scope)) == 1;
    const bool isOnDisk = Files::Exists(DiskCompletedPathFor(scope));
    const bool isKnownHere = isInPreferences || isOnDisk;

    IDataService* data = DataServiceLocator::Data();
    PlayerData* player = data ? &data->GetOrCreatePlayerData() : nullptr;
    if (player && player->TeachReplayPending) return;
    if (!isKnownHere && !(player && player->TutorialCompleted)) return;

    if (!isInPreferences) {
        Preferences::SetInt(CompletedPrefsKeyFor(scope), 1);
        if (player && player->TutorialCompletedAt > 0) {
            Preferences::SetText(CompletedAtPrefsKeyFor(scope), std::to_string(player->TutorialCompletedAt));
        }
        Preferences::Save();
    }
    if (!isOnDisk) WriteDiskCompletedFlag();
    if (!player || player->TutorialCompleted) return;

    player->TutorialCompleted = true;
    if (player->TutorialCompletedAt <= 0) player->TutorialCompletedAt = CompletionTimeFromPreferences();
    data->UpdatePlayerData(*player);
}

void ClearPersistedFlagsForProgressReset() {
    const std::string scope = AccountScopeId();
    for (const std::string& key : {CompletedPrefsKeyFor(scope), CompletedAtPrefsKeyFor(scope),
                                   StarterGiftPrefsKeyFor(scope), DeviceCurriculumPrefsKeyFor(scope)}) {
        Preferences::Delete(key);
    }
    for (const char* key : LegacyKeys) Preferences::Delete(key);
    Preferences::Save();
    Files::Delete(DiskCompletedPathFor(scope));
    Files::Delete(LegacyUnscopedDiskPath());
}

}  // namespace TutorialConfig

void TutorialConfig::MarkInRunTeachCompleted() {
    IDataService* data = DataServiceLocator::Data();
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    if (player.InRunTeachCompleted) return;
    player.InRunTeachCompleted = true;
    if (player.LoadoutCapacityTeachCompleted) player.TeachReplayPending = false;
    data->UpdatePlayerData(player);
}

// A replayed lesson plays with ordinary monsters.
bool TutorialConfig::ShouldEaseFirstRunCombat() {
    IDataService* data = DataServiceLocator::Data();
    if (!data) return true;
    const PlayerData& player = data->GetOrCreatePlayerData();
    return !player.InRunTeachCompleted && !player.TeachReplayPending;
}

int TutorialConfig::ClampFirstRunQualityTier(int tier) {
    return ShouldEaseFirstRunCombat() ? 0 : QualityTierForMoveSpeed(tier);
}

int TutorialConfig::QualityTierForMoveSpeed(int rolledTier) { return Math::Clamp(rolledTier, 0, 3); }
