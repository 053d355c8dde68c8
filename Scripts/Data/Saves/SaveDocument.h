// The JSON document that the save file, its copy and the cloud archive hold: its members, and how the player's progress
// is written to it and read from it. Documents of older versions can be read as well.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/PlayerProgress.h"

struct ProgressEntry {
    int WordId = 0;
    int VocabId = 0;
    std::string English;
    int Status = 0;
    int64_t FirstSeen = 0, LastSeen = 0;  // 0: not recorded
    int CorrectCount = 0, WrongCount = 0;
};
struct WrongEntry {
    int WordId = 0;
    int VocabId = 0;
    std::string English;
    int WrongCount = 0;
    int64_t LastWrongAt = 0;
};
struct RelicMetagameTierEntry {
    std::string Key;
    int Tier = 0;
};
struct DiamondLedgerEntry {
    std::string Device;
    int64_t Earned = 0, Spent = 0;
};

struct SaveDto {
    static constexpr int CurrentVersion = 6;

    int SaveVersion = 0;
    int SaveRevision = 0;
    std::string OwnerOpenId;
    std::optional<PlayerData> Player;
    int Diamond = 0;
    int InitialSkillSlots = 0;
    int MetaHintScrolls = 0, MetaSmallPotions = 0;
    std::vector<MetaInventoryRecord> MetaInventory;
    std::vector<ProgressEntry> Progress;
    std::vector<WrongEntry> Wrongs;
    std::vector<int> UnlockedVocabIds;
    std::vector<std::string> UnlockedSkills;
    std::vector<RelicMetagameTierEntry> RelicMetagameTiers;
    std::vector<RelicFragmentRecord> RelicFragments;
    std::vector<std::string> RedeemedGiftCodes;
    std::vector<int> MonsterCodexLit, MonsterCodexClaimed;
    bool MonsterCodexClaimTracked = false;
    int64_t LastResetAt = 0;
    std::vector<DiamondLedgerEntry> DiamondLedger;
    OrderedMap<std::string, int64_t> WrongsRemovedAt;
    std::shared_ptr<SaveDto> Erased;  // see PlayerProgress::Erased
    JsonMembers UnknownMembers;
};

namespace SaveDocument {

// None when the text isn't such a document; `error` says why.
std::optional<SaveDto> Parse(std::string_view json, std::string* error = nullptr);

struct Stamp {
    int Revision = 0;
    std::string OwnerOpenId;
};
// The document's text. Creates the player record when there is none.
std::string Write(PlayerProgress& progress, const Stamp& stamp, DictService* dict);

// Replaces the progress by what the document says. Invalid values are clamped or left out.
void Apply(const SaveDto& document, PlayerProgress& progress);

// True when there is hardly more in it than a new player starts with. Such a save never replaces an archive in the
// cloud.
bool LooksSparse(const SaveDto& document);

}  // namespace SaveDocument
