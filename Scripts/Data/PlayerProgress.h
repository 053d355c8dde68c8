// All that is saved of one player, as the progress services keep it in memory.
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
    DiamondLedger Diamonds;  // how the player's balance came about
    WordRecords<VocabProgressRecord> Words;
    WordRecords<WrongWordRecord> WrongWords;
    // When words were taken off that list, by WrongKey: another device may still have them on its own.
    OrderedMap<std::string, int64_t> WrongsRemovedAt;
    std::set<int> UnlockedVocabs = {1};
    TextSet PurchasedSkills;                 // SkillId member names
    RelicMetagameKey::Map RelicTiers;        // 1..8
    RelicMetagameKey::Map RelicFragments;    // above 0
    OrderedMap<std::string, int> Inventory;  // above 0, by ItemType member name
    TextSet RedeemedGiftCodes;
    std::set<int> CodexLit, CodexClaimed;  // see MonsterCodexId
    int64_t LastResetAt = 0;               // when the player last erased everything; 0 = never
    // What that erased, without the words, and in it what the reset before has erased. A device that went on without
    // knowing of a reset tells by it what was earned since.
    std::shared_ptr<PlayerProgress> Erased;
    JsonMembers UnknownMembers;  // a later version's

    static std::string WrongKey(const WrongWordRecord& word);  // "1:apple"

    // The player record, fresh if there is none yet.
    PlayerData& EnsurePlayer();

    // A new start, at this time.
    void Erase(int64_t now);

    // Whoever else merges this save must not take for spent what the unfinished run owes.
    void BookDiamonds();
    // What the last run owes becomes the player's. Tells whether that run counts as played.
    bool PayUnfinishedRun();

    // Older saves kept two kinds of items in the player record; its copies follow the warehouse.
    void MirrorInventory();
};
