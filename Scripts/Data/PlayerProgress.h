// The saved progress of one player, as the progress services keep it in memory.
#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>

#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/Saves/DiamondLedger.h"
#include "Data/Words/WordRecords.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/OrderedMap.h"

struct PlayerProgress {
    using TextSet = std::set<std::string, std::less<>>;

    std::optional<PlayerData> Player;
    DiamondLedger Diamonds;  // earned and spent on each device
    WordRecords<VocabProgressRecord> Words;
    WordRecords<WrongWordRecord> WrongWords;
    // When a word was removed from that list, by WrongKey. Without it a merge with another device's save would bring
    // the word back.
    OrderedMap<std::string, int64_t> WrongsRemovedAt;
    std::set<int> UnlockedVocabs = {1};
    TextSet PurchasedSkills;                 // SkillId member names
    RelicMetagameKey::Map RelicTiers;        // 1..8
    RelicMetagameKey::Map RelicFragments;    // above 0
    OrderedMap<std::string, int> Inventory;  // above 0, by ItemType member name
    TextSet RedeemedGiftCodes;
    std::set<int> CodexLit, CodexClaimed;  // see MonsterCodexId
    int64_t LastResetAt = 0;               // when the player last erased everything; 0 = never
    // What was there before that reset, without the words; it holds what was there before the previous one in turn.
    // When a device played on without knowing of the reset, the difference to this is what it has earned since.
    std::shared_ptr<PlayerProgress> Erased;
    JsonMembers UnknownMembers;  // written by a later version

    static std::string WrongKey(const WrongWordRecord& word);  // "1:apple"

    PlayerData& EnsurePlayer();  // creates the player record when there is none

    // Erases all progress, and remembers that in LastResetAt and Erased.
    void Erase(int64_t now);

    // Brings the ledger up to date. Diamonds that the unfinished run will pay back don't count as spent.
    void BookDiamonds();
    // Gives the player what UnfinishedRun says, and clears it. True when that run counts as played.
    bool PayUnfinishedRun();

    // Copies the two warehouse counts that older versions of the game read from the player record.
    void MirrorInventory();
};
