// What one screen hands to the next: the chosen book, the loadout's picks and, while a battle runs, its counters.
// Lives as long as the program and is never saved.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Core/EquippedSkillEntry.h"

enum class ItemType;

struct StarterItemStack {
    ItemType Type{};
    int Count = 0;
};

// One relic chosen on the loadout screen.
struct PrepRelicPick {
    std::string English;
    int WordId = 0;  // below 0 without a dictionary word
    int VocabId = 0;
    bool IsStarterKey = false;  // a starter relic whose permanent tier is kept under its English
};

class GameManager {
public:
    static GameManager& Instance();

    // The book. Kept across runs.
    int CurrentVocabId = 0;
    bool PendingOpenRunLoadout = false;  // the menu reopens the loadout when it starts
    int InitialSkillSlots = 1;

    // The run.
    bool IsRunLive = false;                 // until its end; free exploration after a victory makes it live again
    std::vector<int> RunTaskWordIds;        // none without a run
    int CurrentTaskIndex = 0;               // the number of tasks once all are done
    std::vector<int> RunVerifiedWordIds;    // mastered by spelling them before the departure
    std::vector<int> BossCompletedWordIds;  // in the order in which they fell
    std::vector<int> RunWrongWordIds;       // misspelled
    std::vector<int> EquippedRelicWordIds;
    int EquippedRelicSourceVocabId = 0;
    std::string StarterRelicEnglish;
    std::vector<PrepRelicPick> PrepRelicPicks;
    std::vector<SkillId> PrepSkillPicks;
    std::map<int, int> RelicQualityByWordId;  // quality tier 1..8
    std::vector<EquippedSkillEntry> EquippedSkills;
    std::vector<StarterItemStack> StarterItemStacks;
    std::optional<std::array<std::optional<ItemType>, 4>> StarterQuickBar;
    std::optional<std::map<ItemType, int>> MetaCarriedFromWarehouse;
    int RunGold = 0;
    int RunDiamonds = 0;
    int PlayerLevel = 1;
    int RunExp = 0;
    std::set<SkillId> RunSessionUnlockedSkills;

    // What was unlocked on the loadout screen since the last run.
    std::set<SkillId> PrepSessionUnlockedSkills;
    int PrepSessionSkillSlots = 0;

    void ResetRunState();

    // The book in which equipped relic word ids are looked up.
    int ResolveEquippedRelicLookupVocabId() const;

private:
    GameManager() = default;
};
