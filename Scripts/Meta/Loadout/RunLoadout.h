// What can be taken along on a run, and what the player has chosen of it: the loadout without its screen. It begins
// with what was chosen last time, as far as that is still possible, and empty as long as its lesson is due.
#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "Core/GameManager.h"
#include "Meta/MetaLoadoutDraft.h"

class DictService;
class IDataService;
struct VocabProgressRecord;
struct WordEntry;

struct LoadoutRelic {
    const WordEntry* word = nullptr;  // from the book in which it was learned
    int letters = 0;                  // each takes a cell of capacity
    int tier = 1;                     // 1..8
    bool isStarter = false;           // every player has it
};

class RunLoadout {
public:
    static constexpr int MostSkillSlots = 4;

    RunLoadout(IDataService& data, DictService& dict);

    // --- Relics. They are named by their number in the list, picks by their place in the order ---
    const std::vector<LoadoutRelic>& Relics() const { return _relics; }  // short ones first, then by the alphabet
    const std::vector<int>& Picks() const { return _picks; }
    std::vector<std::string> PickedWords() const;
    int PlaceOf(int relic) const;  // -1 when it isn't picked
    int FreeCapacity() const { return _freeCapacity; }
    int UsedCells() const;
    int WordsToNextCell() const { return _wordsToNextCell; }  // still to be learned; 0 = no more will come
    bool NoteFreeCapacity();                                  // saves it; true when it has grown since an earlier visit
    int CapacityLimit() const;                                // with what picked words add to it
    int MissingCellsFor(int relic) const;                     // 0 = it fits
    bool TogglePick(int relic);                               // false when it doesn't fit
    bool MovePick(int from, int insertAt);

    // --- Skills ---
    int SlotCount() const { return _slotCount; }
    SkillId SkillIn(int slot) const { return _skills[static_cast<size_t>(slot)]; }
    bool IsEquipped(SkillId id) const;
    bool IsUnlocked(SkillId id) const;
    void AssignSkill(int slot, SkillId id);  // takes it out of any other slot
    // Paid with diamonds, for the next run only. False when there are too few.
    bool TryBuyNextSlot();
    bool TryBuySkill(SkillId id);

    MetaLoadoutDraft quickSlots;

    // Lets the next loadout begin with what is chosen here.
    void KeepForNext() const;

    // Checks everything, then hands it to the run. Returns the reason when it can't; empty = the battle can begin.
    std::string TryHandOver();

private:
    void FindRelics(const std::vector<const VocabProgressRecord*>& mastered, DictService& dict);
    void AddRelic(const WordEntry& word, bool isStarter);
    void Choose(const std::vector<std::string>& words, const std::vector<SkillId>& skills);
    std::string WhatBlocks() const;
    bool Pay(int diamonds);
    void FillRun() const;

    IDataService& _data;
    std::vector<LoadoutRelic> _relics;
    std::vector<int> _picks;
    int _freeCapacity = 0;
    int _wordsToNextCell = 0;
    int _slotCount = 1;
    std::array<SkillId, MostSkillSlots> _skills{};
};
