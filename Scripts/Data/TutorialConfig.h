// Which lessons the account has had, and which come next. That the opening story was seen is kept in three places: the
// player record, this device's preferences and a flag file. One of them is enough.
#pragma once

#include <string>
#include <string_view>

class IDataService;
struct PlayerData;

namespace TutorialConfig {

inline constexpr int CurrentTeachCurriculumVersion = 3;
inline constexpr int StarterDiamondGift = 100;
inline constexpr int MenuTeachVocabId = 1;  // the only book that can be entered until the loadout's lesson is done

// --- Which lesson comes next ---
enum class PostLoginTeachStep {
    Wait,  // the account's save isn't ready yet
    CurriculumPrompt,
    OpeningStory,
    VocabCoach,
    None,
};
PostLoginTeachStep GetPostLoginTeachStep(bool loadingActive);  // what the menu opens with
bool ShouldShowCurriculumUpdatePrompt();  // there are newer lessons than those that the player has had
bool ShouldRunMenuVocabPickTeach();       // the loadout's lesson runs under the same condition
bool CanEnterVocabNow(int vocabId);
bool IsVocabEnterLockedByTeach(int vocabId);
bool ShouldRunInBattleGuides();

// --- Which lessons are done ---
bool IsTutorialCompleted();  // the opening story was seen
bool IsLoadoutCapacityTeachCompleted();
bool IsInRunTeachCompleted();
void MarkTutorialCompleted();
void MarkLoadoutCapacityTeachCompleted();
void MarkInRunTeachCompleted();     // after the first run that counts
void ClearTeachReplayIfBothDone();  // after changing a lesson's flag in the player record directly
// The same for any record, without saving it; false when nothing changes.
bool ClearTeachReplayIfBothDone(PlayerData& player);
void ReconcilePersistedCompletionFlag();  // copies "story seen" to those of its three places that lack it

// --- All lessons at once ---
void ApplyOpeningSkipTutorial();  // marks all of them as done
void ResetTeachingContent();      // all of them will come again
void ClearPersistedFlagsForProgressReset();

// --- What new players get ---
// Once for each account. Waits until the cloud's archive was read, which may say that the gift was paid already.
void EnsureStarterDiamondGift();
void EnsureTutorialConsumables();  // the potions that the player packs in the loadout's lesson

// --- The account ---
// GetPostLoginTeachStep says Wait until the account's save and its cloud archive have been merged.
void ResetPostLoginArchiveReady();
void MarkPostLoginArchiveReady();

// The part of preference keys and flag files' names that stands for the account: the one whose save is open, else the
// one that is signed in.
std::string AccountScopeId();
std::string CompletedPrefsKeyFor(std::string_view scope);
std::string CompletedAtPrefsKeyFor(std::string_view scope);
std::string StarterGiftPrefsKeyFor(std::string_view scope);
std::string DeviceCurriculumPrefsKeyFor(std::string_view scope);
std::string DiskCompletedPathFor(std::string_view scope);
std::string LegacyUnscopedDiskPath();

// --- The version of the lessons that the player has had. New ones are offered when this device's stamp is older ---
int ReadDeviceTeachCurriculumStamp();
void StampTeachCurriculum(IDataService* data, PlayerData& player);
void StampDeviceCurriculumIfNeeded(IDataService* data, PlayerData& player);
// Marks a new player's save with the present version: they get the new lessons anyway and needn't be asked.
void ApplyStaleTeachCurriculum(IDataService* data);

// --- Merging two saves of an account: `local` is the newer one, and only it is changed ---
void MergeTeachCurriculum(PlayerData& local, const PlayerData& other);
bool ShouldTakeRemoteTutorialCompleted(const PlayerData& local, const PlayerData& other);
// Never takes a pending replay from the older save: it would be passed back and forth between two devices for ever.
void MergeTeachReplayFlags(PlayerData& local, const PlayerData& other);

// --- The first run: all monsters are of the lowest tier, but move as fast as the tier that was rolled for them ---
bool ShouldEaseFirstRunCombat();
int ClampFirstRunQualityTier(int tier);
int QualityTierForMoveSpeed(int rolledTier);

}  // namespace TutorialConfig
