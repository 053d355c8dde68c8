// The rules of IDataService, without any file. What happens after a change is up to the two derived classes:
// JsonFileDataService writes the save, InMemoryDataService does nothing.
#pragma once

#include "Data/PlayerProgress.h"

// Holds the progress in memory and carries out the rules on it, so that a derived class adds only
// what Commit does. Queries read _progress directly, and changes alter it before they call Commit.
// The word queries return pointers into _progress, and GetOrCreatePlayerData returns a reference
// into it, so later changes show through them.
class ProgressDataService : public IDataService {
public:
    PlayerData& GetOrCreatePlayerData() override;
    // Sets UpdatedAt in the caller's object too, then commits as critical. Call it after changing
    // the record that GetOrCreatePlayerData returned, as changing it alone commits nothing.
    void UpdatePlayerData(PlayerData& data) override;
    void EarnOnce(const std::string& reward, int diamonds) override;
    // True only when the paid run counts as played; false may also mean that diamonds were paid
    // for a run that hadn't ended.
    bool PayUnfinishedRun() override;

    void UpsertVocabProgress(int wordId, int vocabId, VocabProgressStatus status, std::optional<int64_t> firstSeen,
                             std::optional<int64_t> lastSeen, int correctDelta, int wrongDelta) override;
    void SetVocabProgressStatusBatch(int vocabId, const std::vector<int>& wordIds, VocabProgressStatus status) override;
    std::vector<const VocabProgressRecord*> QueryVocabProgress(
        std::optional<int> vocabId, std::optional<VocabProgressStatus> statusFilter) override;
    bool IsVocabUnlocked(int vocabId) override;
    void SetVocabUnlocked(int vocabId, bool unlocked) override;
    void RecordWrongWord(int wordId, int vocabId) override;
    std::vector<const WrongWordRecord*> QueryWrongWords(std::optional<int> vocabId) override;
    void ClearWrongWord(int wordId, int vocabId) override;

    bool IsSkillUnlocked(std::string_view skillId) override;
    void SetSkillUnlocked(std::string_view skillId, bool unlocked) override;

    int GetRelicMetagameTier(std::string_view key) override;
    void SetRelicMetagameTier(std::string_view key, int tier) override;
    int GetRelicFragmentCount(std::string_view key) override;
    void SetRelicFragmentCount(std::string_view key, int count) override;
    void AddRelicFragments(std::string_view key, int delta) override;

    bool IsMonsterCodexLit(int id) override;
    // True only for the call that lights the entry.
    bool TryAddMonsterCodexLit(int id) override;
    std::vector<int> GetMonsterCodexLitIds() override;
    bool IsMonsterCodexClaimed(int id) override;
    bool TryAddMonsterCodexClaimed(int id) override;
    std::vector<int> GetMonsterCodexClaimedIds() override;

    int GetInitialSkillSlots() override;
    void SetInitialSkillSlots(int slots) override;

    int GetMetaInventoryCount(std::string_view itemId) override;
    void AddMetaInventoryCount(std::string_view itemId, int delta) override;
    std::vector<MetaInventoryRecord> QueryMetaInventory() override;

    bool IsGiftCodeRedeemed(std::string_view normalizedCode) override;
    void MarkGiftCodeRedeemed(std::string_view normalizedCode) override;

    void RefreshWordIdentities(DictService* dict) override;

protected:
    // Called after every change. A critical one (a mastered word, something bought) goes to the device and the cloud at
    // once.
    virtual void Commit(bool critical) = 0;

    // Derived classes can reach it directly, but changes made that way don't commit by themselves.
    PlayerProgress _progress;

private:
    // Changes one word without committing, so that the single call and the batch can each commit
    // once.
    void ChangeStatus(int wordId, int vocabId, VocabProgressStatus status, std::optional<int64_t> firstSeen,
                      std::optional<int64_t> lastSeen, int correctDelta, int wrongDelta);
};
