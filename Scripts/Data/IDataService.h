// The player's saved progress: its records, and the operations on them. Every operation that changes something writes
// the save at once. GetOrCreatePlayerData returns the record itself, not a copy: change it in place, then call
// UpdatePlayerData.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class DictService;

enum class VocabProgressStatus { NeverSeen = 0, Seen = 1, Mastered = 2, Wrong = 3 };

// When two records of one word are merged, the status of the higher rank stays.
constexpr int StatusRank(VocabProgressStatus status) {
    return status == VocabProgressStatus::Mastered ? 2 : status == VocabProgressStatus::Seen ? 1 : 0;
}

// Times are Unix milliseconds (UTC) throughout.
struct VocabProgressRecord {
    int WordId = 0;  // its row in the book; negative when the book no longer has the word
    int VocabId = 0;
    std::string English;  // the word's identity: trimmed and lower-cased; empty when not known
    VocabProgressStatus Status = VocabProgressStatus::NeverSeen;
    std::optional<int64_t> FirstSeen, LastSeen;
    int CorrectCount = 0;
    int WrongCount = 0;
};

struct WrongWordRecord {
    int WordId = 0;
    int VocabId = 0;
    std::string English;
    int WrongCount = 0;
    int64_t LastWrongAt = 0;
};

// One kind of item in the warehouse; ItemId is an ItemType member's name.
struct MetaInventoryRecord {
    std::string ItemId;
    int Quantity = 0;

    bool operator==(const MetaInventoryRecord&) const = default;
};

struct RelicFragmentRecord {
    std::string Key;  // see RelicMetagameKey
    int Count = 0;

    bool operator==(const RelicFragmentRecord&) const = default;
};

// What the player gets when the run ends now. It is saved with every change, so that the next start can pay it when the
// game was closed or killed during the run.
struct UnfinishedRun {
    // Above 0: the price of skills and slots for a run that hasn't begun, to be paid back. Below 0: diamonds found in a
    // run that doesn't count yet, to be taken away.
    int Diamonds = 0;
    std::vector<MetaInventoryRecord> Items;  // packed and not used yet
    std::vector<RelicFragmentRecord> Fragments;
    bool HasEnded = false;  // the run counts as played

    bool operator==(const UnfinishedRun&) const = default;
};

struct PlayerData {
    static constexpr int MinSkillSlots = 1, MaxSkillSlots = 3;

    int Id = 1;
    int Diamond = 0;
    int TotalRuns = 0;
    int BestRunScore = 0;
    int SelectedInitialSkillId = 0;
    std::string LastClearPrepRelicEnglishes;  // the last confirmed loadout
    std::string LastClearPrepSkillIds;
    int InitialSkillSlots = MinSkillSlots;
    int MetaShopHintScrolls = 0;  // copies of two warehouse counts, for older versions of the game
    int MetaShopSmallPotions = 0;
    std::array<std::string, 4> MetaQuickBarSlots;
    bool ReviewPrompt12Shown = false;
    bool ReviewPrompt30Shown = false;
    bool ReviewPrompt72Shown = false;
    bool TutorialCompleted = false;
    bool LoadoutCapacityTeachCompleted = false;
    bool InRunTeachCompleted = false;
    bool TeachReplayPending = false;
    int TeachCurriculumVersion = 0;
    int64_t TutorialCompletedAt = 0;
    bool StarterDiamondGiftGranted = false;
    int LastSeenPrepFreeCap = 0;
    bool PrepFreeCapSeen = false;
    UnfinishedRun Unfinished;
    int64_t CreatedAt = 0;
    int64_t UpdatedAt = 0;
    std::vector<std::pair<std::string, std::string>> UnknownMembers;  // a later version's: names and JSON
};

class IDataService {
public:
    virtual ~IDataService() = default;

    // --- The player ---
    virtual PlayerData& GetOrCreatePlayerData() = 0;
    virtual void UpdatePlayerData(PlayerData& data) = 0;
    // For rewards that an account gets once. When two devices have paid the same one, it counts once after their saves
    // are merged. The name tells them apart: "codex:7".
    virtual void EarnOnce(const std::string& reward, int diamonds) = 0;
    virtual bool PayUnfinishedRun() = 0;  // true when that run counts as played

    // --- Words; returned pointers are valid until the next change ---
    virtual void UpsertVocabProgress(int wordId, int vocabId, VocabProgressStatus status,
                                     std::optional<int64_t> firstSeen = {}, std::optional<int64_t> lastSeen = {},
                                     int correctDelta = 0, int wrongDelta = 0) = 0;
    virtual void SetVocabProgressStatusBatch(int vocabId, const std::vector<int>& wordIds,
                                             VocabProgressStatus status) = 0;
    virtual std::vector<const VocabProgressRecord*> QueryVocabProgress(
        std::optional<int> vocabId, std::optional<VocabProgressStatus> statusFilter = {}) = 0;
    virtual bool IsVocabUnlocked(int vocabId) = 0;  // a new player has book 1
    virtual void SetVocabUnlocked(int vocabId, bool unlocked) = 0;
    virtual void RecordWrongWord(int wordId, int vocabId) = 0;
    virtual std::vector<const WrongWordRecord*> QueryWrongWords(std::optional<int> vocabId = {}) = 0;
    virtual void ClearWrongWord(int wordId, int vocabId) = 0;

    // --- Skills, by SkillId member name ---
    virtual bool IsSkillUnlocked(std::string_view skillId) = 0;
    virtual void SetSkillUnlocked(std::string_view skillId, bool unlocked) = 0;

    // --- Relics: permanent tiers 1..8 and fragments, by key (see RelicMetagameKey) ---
    virtual int GetRelicMetagameTier(std::string_view key) = 0;
    virtual void SetRelicMetagameTier(std::string_view key, int tier) = 0;
    virtual int GetRelicFragmentCount(std::string_view key) = 0;
    virtual void SetRelicFragmentCount(std::string_view key, int count) = 0;
    virtual void AddRelicFragments(std::string_view key, int delta) = 0;

    // --- The monster codex ---
    virtual bool IsMonsterCodexLit(int id) = 0;
    virtual bool TryAddMonsterCodexLit(int id) = 0;  // false when it can't be lit or already is
    virtual std::vector<int> GetMonsterCodexLitIds() = 0;
    virtual bool IsMonsterCodexClaimed(int id) = 0;
    virtual bool TryAddMonsterCodexClaimed(int id) = 0;
    virtual std::vector<int> GetMonsterCodexClaimedIds() = 0;

    virtual int GetInitialSkillSlots() = 0;
    virtual void SetInitialSkillSlots(int slots) = 0;

    // --- The warehouse, by ItemType member name ---
    virtual int GetMetaInventoryCount(std::string_view itemId) = 0;
    virtual void AddMetaInventoryCount(std::string_view itemId, int delta) = 0;
    virtual std::vector<MetaInventoryRecord> QueryMetaInventory() = 0;

    // --- Gift codes, already normalised ---
    virtual bool IsGiftCodeRedeemed(std::string_view normalizedCode) = 0;
    virtual void MarkGiftCodeRedeemed(std::string_view normalizedCode) = 0;

    // Gives progress, wrong words and relic keys the word ids of the present books. Doesn't write the save.
    virtual void RefreshWordIdentities(DictService* dict) = 0;

    // Runs `changes` and then writes the save once: when the process is killed, either all of the changes are saved or
    // none. Also saves time when there are many. The revision rises and LocalSaveCommitted is raised for each change.
    virtual void SaveTogether(const std::function<void()>& changes) = 0;
};
