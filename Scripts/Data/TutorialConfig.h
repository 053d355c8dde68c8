// What the account has been taught, and every decision that follows from it. The completion of the opening story is
// kept three times: in the player record, in this device's preferences and in a flag file. Any one of them counts.
#pragma once

#include <string>
#include <string_view>

class IDataService;
struct PlayerData;

namespace TutorialConfig {

inline constexpr int CurrentTeachCurriculumVersion = 3;
inline constexpr int StarterDiamondGift = 100;

// Preferences and flag files belong to one account: the one whose save is open, else the one signed in.
std::string AccountScopeId();
std::string CompletedPrefsKeyFor(std::string_view scope);
std::string CompletedAtPrefsKeyFor(std::string_view scope);
std::string StarterGiftPrefsKeyFor(std::string_view scope);
std::string DeviceCurriculumPrefsKeyFor(std::string_view scope);
std::string DiskCompletedPathFor(std::string_view scope);
std::string LegacyUnscopedDiskPath();

// Nothing is decided about lessons before the account's save and its cloud archive have been merged.
void ResetPostLoginArchiveReady();
void MarkPostLoginArchiveReady();

int ReadDeviceTeachCurriculumStamp();
void StampTeachCurriculum(IDataService* data, PlayerData& player);
// Stamps a new player's save, so that they are never asked whether they want to see the new lessons.
void ApplyStaleTeachCurriculum(IDataService* data);

// --- Merging two saves of an account; only `local` changes ---
void MergeTeachCurriculum(PlayerData& local, const PlayerData& other);
bool ShouldTakeRemoteTutorialCompleted(const PlayerData& local, const PlayerData& other);
void MergeTeachReplayFlags(PlayerData& local, const PlayerData& other);

// Once for each account, and not before its archive has been seen: it may tell that the gift was paid.
void EnsureStarterDiamondGift();

// Carries the opening story's completion to wherever it is missing.
void ReconcilePersistedCompletionFlag();
void ClearPersistedFlagsForProgressReset();

void MarkInRunTeachCompleted();  // a run was finished that paid something

// --- The first run: all monsters are of the lowest quality, but as fast as the one that they rolled ---
bool ShouldEaseFirstRunCombat();
int ClampFirstRunQualityTier(int tier);
int QualityTierForMoveSpeed(int rolledTier);

// --- What the lessons allow. There are no lessons yet: nothing waits for one. ---
inline bool IsTutorialCompleted() { return true; }
inline bool ShouldRunMenuVocabPickTeach() { return false; }
inline bool IsVocabEnterLockedByTeach(int /*vocabId*/) { return false; }
inline bool CanEnterVocabNow(int /*vocabId*/) { return true; }

}  // namespace TutorialConfig
