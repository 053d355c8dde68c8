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
inline constexpr int MenuTeachVocabId = 1;  // the only book that is open until the loadout was learned

// --- What is due ---
enum class PostLoginTeachStep {
    Wait,  // the player isn't known yet
    CurriculumPrompt,
    OpeningStory,
    VocabCoach,
    None,
};
PostLoginTeachStep GetPostLoginTeachStep(bool loadingActive);  // what the menu should begin with
bool ShouldShowCurriculumUpdatePrompt();  // there are new lessons, and the player knew the old ones
bool ShouldRunMenuVocabPickTeach();       // also the state in which the loadout is taught
bool CanEnterVocabNow(int vocabId);
bool IsVocabEnterLockedByTeach(int vocabId);
bool ShouldRunInBattleGuides();

// --- What is done ---
bool IsTutorialCompleted();  // the opening story
bool IsLoadoutCapacityTeachCompleted();
bool IsInRunTeachCompleted();
void MarkTutorialCompleted();
void MarkLoadoutCapacityTeachCompleted();
void MarkInRunTeachCompleted();     // a run was finished that paid something
void ClearTeachReplayIfBothDone();  // for whoever marks a lesson in the record itself
// Doesn't save it; false when nothing changes.
bool ClearTeachReplayIfBothDone(PlayerData& player);
void ReconcilePersistedCompletionFlag();  // carries the opening story's completion to wherever it is missing

// --- All at once ---
void ApplyOpeningSkipTutorial();  // everything counts as taught
void ResetTeachingContent();      // everything is taught again
void ClearPersistedFlagsForProgressReset();

// --- What new players get ---
// Once for each account, and not before its archive has been seen: it may tell that the gift was paid.
void EnsureStarterDiamondGift();
void EnsureTutorialConsumables();  // the potions that the loadout's lesson packs

// --- The account ---
// Nothing is decided about lessons before the account's save and its cloud archive have been merged.
void ResetPostLoginArchiveReady();
void MarkPostLoginArchiveReady();

// Preferences and flag files belong to one account: the one whose save is open, else the one signed in.
std::string AccountScopeId();
std::string CompletedPrefsKeyFor(std::string_view scope);
std::string CompletedAtPrefsKeyFor(std::string_view scope);
std::string StarterGiftPrefsKeyFor(std::string_view scope);
std::string DeviceCurriculumPrefsKeyFor(std::string_view scope);
std::string DiskCompletedPathFor(std::string_view scope);
std::string LegacyUnscopedDiskPath();

// --- The curriculum that the player knows; the device's stamp decides whether the new one is offered ---
int ReadDeviceTeachCurriculumStamp();
void StampTeachCurriculum(IDataService* data, PlayerData& player);
void StampDeviceCurriculumIfNeeded(IDataService* data, PlayerData& player);
// Stamps a new player's save, so that they are never asked whether they want to see the new lessons.
void ApplyStaleTeachCurriculum(IDataService* data);

// --- Merging two saves of an account: `local` is the newer one and the only one that changes ---
void MergeTeachCurriculum(PlayerData& local, const PlayerData& other);
bool ShouldTakeRemoteTutorialCompleted(const PlayerData& local, const PlayerData& other);
// A replay that only the older save waits for is over: taken along, it would go back and forth between two devices.
void MergeTeachReplayFlags(PlayerData& local, const PlayerData& other);

// --- The first run: all monsters are of the lowest quality, but as fast as the one that they rolled ---
bool ShouldEaseFirstRunCombat();
int ClampFirstRunQualityTier(int tier);
int QualityTierForMoveSpeed(int rolledTier);

}  // namespace TutorialConfig
