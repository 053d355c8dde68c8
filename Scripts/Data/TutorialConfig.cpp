/*
 * Derives the next lesson from flags in the player record, the preferences and a flag file,
 * instead of storing a current step. The local keys and the file carry the account's scope, so
 * accounts on one device don't share them. After login, MarkPostLoginArchiveReady must come before
 * the menu can get any step but Wait. The mark functions then record what was done, and the merge
 * functions combine the flags of two saves. A reset for a replay has to clear all places at once,
 * because a single remaining mark would count as done.
 */
#include "Data/TutorialConfig.h"

#include <algorithm>
#include <utility>

#include "Data/DataServiceLocator.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Data/StoreAccount.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/SharedState.h"

namespace TutorialConfig {

namespace {

constexpr int TutorialPotions = 2;  // of each kind, in the warehouse
constexpr int BestQualityTier = 3, FirstRunMaxQualityTier = 0;

// Early versions wrote these keys without the account's id. They are only deleted now.
constexpr const char *LegacyCompletedKey = "vk_tutorial_completed_v1",
                     *LegacyCompletedAtKey = "vk_tutorial_completed_at_v1",
                     *LegacyStarterGiftKey = "vk_starter_diamond_gift_v1";

// Holds back the menu's steps, the curriculum prompt and ApplyStaleTeachCurriculum, which would
// otherwise judge the player by a save that isn't merged yet.
ProcessState<bool> s_isPostLoginArchiveReady;

PlayerData* Player() {
    IDataService* data = DataServiceLocator::Data();
    return data ? &data->GetOrCreatePlayerData() : nullptr;
}
// Needs a service. Callers have one, since their record came from Player().
void SavePlayer(PlayerData& player) { DataServiceLocator::Data()->UpdatePlayerData(player); }

// While the save can't be read, nobody knows what its player has learned. No lesson begins then.
bool IsSaveUnread() {
    // Other kinds of data service count as read.
    const auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    return save && save->IsUnread();
}

bool IsLessonDone(bool PlayerData::*lesson) {
    const PlayerData* player = Player();
    // An unread save makes each lesson look done. Without a player record the answer is false
    // instead.
    return player && (player->*lesson || IsSaveUnread());
}

// Compares this device's own stamp, not the version in the player record. With a stamp of 2 the
// device is stale, even if the record came from elsewhere with version 3.
bool IsDeviceCurriculumStale() { return ReadDeviceTeachCurriculumStamp() < CurrentTeachCurriculumVersion; }

std::string Scoped(std::string_view prefix, std::string_view scope) {
    // An empty scope still gives a usable name, for example "vk_tutorial_completed_v1_anonymous".
    return std::string(prefix) + (scope.empty() ? "anonymous" : std::string(scope));
}

void WriteDiskCompletedFlag() {
    std::string error;
    // Only the file's existence is tested later, not its text. A failure is logged and no more, as
    // the other places can still tell that the story was seen.
    if (Files::Write(DiskCompletedPathFor(AccountScopeId()), "1", &error)) return;
    Log::Warning("[TutorialConfig] Disk flag write failed: " + error);
}

int64_t CompletionTimeFromPreferences() {
    const std::string text = Preferences::GetText(CompletedAtPrefsKeyFor(AccountScopeId()), "0");
    const int64_t time = Numbers::ParseLong(text).value_or(0);
    // A missing, unreadable or non-positive time becomes the present time, so the result is fit
    // for the record's TutorialCompletedAt.
    return time > 0 ? time : Dates::UtcMilliseconds();
}

void ForgetOpeningStory() {
    // Clears the marks on this device only. A caller that wants the story to come again must reset
    // the player record too.
    const std::string scope = AccountScopeId();
    for (const std::string& key : {CompletedPrefsKeyFor(scope), CompletedAtPrefsKeyFor(scope),
                                   std::string(LegacyCompletedKey), std::string(LegacyCompletedAtKey)}) {
        Preferences::Delete(key);
    }
    Preferences::Save();
    Files::Delete(DiskCompletedPathFor(scope));
    Files::Delete(LegacyUnscopedDiskPath());
}

// A replay of the lessons is over when both are done.
void MarkLesson(bool PlayerData::*lesson) {
    PlayerData* player = Player();
    if (!player) return;
    // Saves and stamps only when the flag really changes, so repeated calls cost no write here.
    if (!(player->*lesson)) {
        player->*lesson = true;
        SavePlayer(*player);
        StampDeviceCurriculumIfNeeded(DataServiceLocator::Data(), *player);
    }
    // Runs even if the lesson was done before, because a replay may still be pending from a direct
    // change of the flags.
    ClearTeachReplayIfBothDone();
}

}  // namespace

std::string AccountScopeId() {
    const auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    // The open save goes before the signed-in account, so that the flags belong to the record they
    // are compared with, even when the two ids differ.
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

// --- The player's account ---

void ResetPostLoginArchiveReady() { *s_isPostLoginArchiveReady = false; }
void MarkPostLoginArchiveReady() { *s_isPostLoginArchiveReady = true; }

void EnsureStarterDiamondGift() {
    IDataService* data = DataServiceLocator::Data();
    if (!data || !CloudSavePresence::IsKnown) return;

    PlayerData& player = data->GetOrCreatePlayerData();
    const std::string key = StarterGiftPrefsKeyFor(AccountScopeId());
    // The gift is noted in the save and in the preferences, and either note prevents a second
    // payment. The rest of the function brings the two into line.
    const bool wasPaidHere = Preferences::GetInt(key) == 1;
    if (!player.StarterDiamondGiftGranted) {
        // Also set when this device paid before: the record then gets its flag back, but no
        // diamonds.
        player.StarterDiamondGiftGranted = true;
        if (!wasPaidHere) {
            // A negative balance counts as 0: with -5 diamonds the player ends at 100, with 30 at
            // 130.
            player.Diamond = Math::AddSaturated(std::max(player.Diamond, 0), StarterDiamondGift);
            Log::Info("[TutorialConfig] Starter diamond gift +{} granted.", StarterDiamondGift);
        }
        data->UpdatePlayerData(player);
    }
    // Reached with the preference still missing when the gift was paid just now or the save says
    // that it was paid elsewhere.
    if (wasPaidHere) return;
    Preferences::SetInt(key, 1);
    Preferences::Save();
}

void EnsureTutorialConsumables() {
    const PlayerData* player = Player();
    if (!player || player->LoadoutCapacityTeachCompleted) return;
    IDataService& data = *DataServiceLocator::Data();
    for (const char* potion : {"SmallHpPotion", "SmallManaPotion"}) {
        // Fills up to two and never takes any away: with one potion it adds 1, with five it adds
        // 0. Calling it again before the lesson is done therefore doesn't pile up potions.
        data.AddMetaInventoryCount(potion, std::max(TutorialPotions - data.GetMetaInventoryCount(potion), 0));
    }
}

// --- What is done ---

bool IsTutorialCompleted() {
    const std::string scope = AccountScopeId();
    // Either local mark is enough, so this also works without a player record.
    if (Preferences::GetInt(CompletedPrefsKeyFor(scope)) == 1 || Files::Exists(DiskCompletedPathFor(scope)))
        return true;
    return IsLessonDone(&PlayerData::TutorialCompleted);
}

bool IsLoadoutCapacityTeachCompleted() { return IsLessonDone(&PlayerData::LoadoutCapacityTeachCompleted); }
bool IsInRunTeachCompleted() { return IsLessonDone(&PlayerData::InRunTeachCompleted); }

void MarkTutorialCompleted() {
    const std::string scope = AccountScopeId();
    const int64_t now = Dates::UtcMilliseconds();
    // The local marks come first, so that they are set even when there is no player record to
    // update.
    Preferences::SetInt(CompletedPrefsKeyFor(scope), 1);
    Preferences::SetText(CompletedAtPrefsKeyFor(scope), std::to_string(now));
    Preferences::Save();
    WriteDiskCompletedFlag();

    PlayerData* player = Player();
    if (!player) return;
    player->TutorialCompleted = true;
    // The record keeps its first completion time, while the preference above takes the time of the
    // latest call.
    if (player->TutorialCompletedAt <= 0) player->TutorialCompletedAt = now;
    SavePlayer(*player);
}

void MarkLoadoutCapacityTeachCompleted() { MarkLesson(&PlayerData::LoadoutCapacityTeachCompleted); }
void MarkInRunTeachCompleted() { MarkLesson(&PlayerData::InRunTeachCompleted); }

void ClearTeachReplayIfBothDone() {
    PlayerData* player = Player();
    if (player && ClearTeachReplayIfBothDone(*player)) SavePlayer(*player);
}

bool ClearTeachReplayIfBothDone(PlayerData& player) {
    const bool isOver = player.LoadoutCapacityTeachCompleted && player.InRunTeachCompleted;
    // The exchange returns the old value, so the result is true only when a replay was pending and
    // has just ended. While a lesson is open, the flag isn't touched.
    return isOver && std::exchange(player.TeachReplayPending, false);
}

void ReconcilePersistedCompletionFlag() {
    const std::string scope = AccountScopeId();
    const bool isInPreferences = Preferences::GetInt(CompletedPrefsKeyFor(scope)) == 1;
    const bool isOnDisk = Files::Exists(DiskCompletedPathFor(scope));
    const bool isKnownHere = isInPreferences || isOnDisk;

    IDataService* data = DataServiceLocator::Data();
    PlayerData* player = data ? &data->GetOrCreatePlayerData() : nullptr;
    // A leftover mark must not be copied back during a replay, or the opening story would count as
    // seen again.
    if (player && player->TeachReplayPending) return;
    // Nothing says that the story was seen, so there is nothing to copy.
    if (!isKnownHere && !(player && player->TutorialCompleted)) return;

    if (!isInPreferences) {
        Preferences::SetInt(CompletedPrefsKeyFor(scope), 1);
        // Without a time in the record, a time already in the preferences stays and can be used
        // for the record below.
        if (player && player->TutorialCompletedAt > 0) {
            Preferences::SetText(CompletedAtPrefsKeyFor(scope), std::to_string(player->TutorialCompletedAt));
        }
        Preferences::Save();
    }
    if (!isOnDisk) WriteDiskCompletedFlag();
    if (!player || player->TutorialCompleted) return;

    player->TutorialCompleted = true;
    // For example, only the flag file exists: the preference is set to 1, and the record gets the
    // present time unless the preferences hold one.
    if (player->TutorialCompletedAt <= 0) player->TutorialCompletedAt = CompletionTimeFromPreferences();
    data->UpdatePlayerData(*player);
}

// --- What is due ---

bool ShouldRunMenuVocabPickTeach() { return IsTutorialCompleted() && !IsLoadoutCapacityTeachCompleted(); }
// Before the opening story no book can be entered, not even the one for the lesson. After it, book
// 1 is open and book 2 stays locked until the loadout's lesson is done.
bool CanEnterVocabNow(int vocabId) { return IsTutorialCompleted() && !IsVocabEnterLockedByTeach(vocabId); }
bool IsVocabEnterLockedByTeach(int vocabId) { return vocabId != MenuTeachVocabId && ShouldRunMenuVocabPickTeach(); }
bool ShouldRunInBattleGuides() { return !IsInRunTeachCompleted(); }

bool ShouldShowCurriculumUpdatePrompt() {
    if (!*s_isPostLoginArchiveReady || !IsDeviceCurriculumStale()) return false;
    const PlayerData* player = Player();
    if (!player) return false;
    // Any sign of earlier play is enough. ApplyStaleTeachCurriculum tests the exact opposite to
    // find new players, so the two conditions must be changed together.
    return player->LoadoutCapacityTeachCompleted || player->InRunTeachCompleted || player->TotalRuns > 0 ||
           CloudSavePresence::HadExistingArchive;
}

PostLoginTeachStep GetPostLoginTeachStep(bool loadingActive) {
    using enum PostLoginTeachStep;
    if (loadingActive || !*s_isPostLoginArchiveReady) return Wait;
    // The order matters: the prompt goes before the story, since its answer may decide whether the
    // lessons come again. With the story seen and the loadout's lesson open, the result is
    // VocabCoach.
    if (ShouldShowCurriculumUpdatePrompt()) return CurriculumPrompt;
    if (!IsTutorialCompleted()) return OpeningStory;
    return ShouldRunMenuVocabPickTeach() ? VocabCoach : None;
}

// --- All at once ---

void ApplyOpeningSkipTutorial() {
    const auto markAll = [] {
        MarkTutorialCompleted();
        MarkLoadoutCapacityTeachCompleted();
        MarkInRunTeachCompleted();
        // The lesson functions stamp only when they change a flag. This covers a player who had
        // both lessons done already but has an old stamp.
        if (PlayerData* player = Player()) StampDeviceCurriculumIfNeeded(DataServiceLocator::Data(), *player);
    };
    // Without a service the marks still reach the preferences and the flag file.
    if (IDataService* data = DataServiceLocator::Data()) data->SaveTogether(markAll);
    else markAll();
}

void ResetTeachingContent() {
    PlayerData* player = Player();
    if (!player) return;
    player->TutorialCompletedAt = 0;
    player->TutorialCompleted = player->LoadoutCapacityTeachCompleted = player->InRunTeachCompleted = false;
    // Tells a replay from a first run: it keeps old marks from being copied or merged back and
    // leaves the monsters at ordinary strength.
    player->TeachReplayPending = true;
    ForgetOpeningStory();
    // Also saves the changes made to the record above, so it has to come last. The fresh stamp
    // keeps the curriculum prompt from appearing again.
    StampTeachCurriculum(DataServiceLocator::Data(), *player);
}

void ClearPersistedFlagsForProgressReset() {
    // Doesn't touch the player record. Once the gift's key is gone, only the record's own flag
    // tells whether the gift was paid.
    const std::string scope = AccountScopeId();
    Preferences::Delete(StarterGiftPrefsKeyFor(scope));
    Preferences::Delete(DeviceCurriculumPrefsKeyFor(scope));
    Preferences::Delete(LegacyStarterGiftKey);
    ForgetOpeningStory();
}

// --- The curriculum that the player knows ---

int ReadDeviceTeachCurriculumStamp() { return Preferences::GetInt(DeviceCurriculumPrefsKeyFor(AccountScopeId())); }

void StampTeachCurriculum(IDataService* data, PlayerData& player) {
    if (!data) return;
    // Record and device get the same version. The caller's other unsaved changes to this record
    // are passed on with it.
    player.TeachCurriculumVersion = CurrentTeachCurriculumVersion;
    data->UpdatePlayerData(player);
    Preferences::SetInt(DeviceCurriculumPrefsKeyFor(AccountScopeId()), CurrentTeachCurriculumVersion);
    Preferences::Save();
}

void StampDeviceCurriculumIfNeeded(IDataService* data, PlayerData& player) {
    if (IsDeviceCurriculumStale()) StampTeachCurriculum(data, player);
}

void ApplyStaleTeachCurriculum(IDataService* data) {
    if (!data) data = DataServiceLocator::Data();
    if (!data || !*s_isPostLoginArchiveReady) return;

    PlayerData& player = data->GetOrCreatePlayerData();
    const bool isStale = IsDeviceCurriculumStale();
    if (player.TeachReplayPending) {
        // A replay that began under the present lessons only has its version written again. On a
        // stale device the stamp stays old, so that the prompt can still appear.
        if (!isStale) StampTeachCurriculum(data, player);
        return;
    }
    const bool isNewPlayer = !player.LoadoutCapacityTeachCompleted && !player.InRunTeachCompleted &&
                             player.TotalRuns <= 0 && !CloudSavePresence::HadExistingArchive;
    // Players with earlier progress aren't stamped here, because that would suppress their prompt.
    if (isNewPlayer && isStale) StampTeachCurriculum(data, player);
}

void MergeTeachCurriculum(PlayerData& local, const PlayerData& other) {
    // The 0 is a lower bound for damaged values: -1 and 2 give 2, -1 and -4 give 0.
    local.TeachCurriculumVersion = std::max({local.TeachCurriculumVersion, 0, other.TeachCurriculumVersion});
}

bool ShouldTakeRemoteTutorialCompleted(const PlayerData& local, const PlayerData& other) {
    // A completion from older lessons doesn't count for newer ones: with version 3 here and 2
    // there the answer is false, with equal versions it is true.
    return other.TutorialCompleted && !local.TeachReplayPending &&
           std::max(other.TeachCurriculumVersion, 0) >= std::max(local.TeachCurriculumVersion, 0);
}

void MergeTeachReplayFlags(PlayerData& local, const PlayerData& other) {
    // With a replay on either side, the done flags of the two saves belong to different rounds of
    // the lessons and can't be combined.
    if (local.TeachReplayPending || other.TeachReplayPending) return;
    // Merging can only add finished lessons, never reopen one.
    local.LoadoutCapacityTeachCompleted |= other.LoadoutCapacityTeachCompleted;
    local.InRunTeachCompleted |= other.InRunTeachCompleted;
}

// --- The first run ---

// Players who replay the lessons get ordinary monsters.
bool ShouldEaseFirstRunCombat() {
    const PlayerData* player = Player();
    // Without a player record the run is eased as well.
    return !player || (!player->InRunTeachCompleted && !player->TeachReplayPending);
}

int ClampFirstRunQualityTier(int tier) {
    // A rolled tier of 2 becomes 0 in an eased run, while QualityTierForMoveSpeed still gives 2
    // for the same roll.
    return ShouldEaseFirstRunCombat() ? FirstRunMaxQualityTier : QualityTierForMoveSpeed(tier);
}

// Rolls outside the range go to its nearest end: 5 becomes 3 and -1 becomes 0.
int QualityTierForMoveSpeed(int rolledTier) { return Math::Clamp(rolledTier, 0, BestQualityTier); }

}  // namespace TutorialConfig
