// State that one screen hands to the next: the chosen book, the loadout's picks and, during a battle, its counters.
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
    int WordId = 0;  // below 0 when no book has the word
    int VocabId = 0;
    bool IsStarterKey = false;  // a starter relic whose permanent tier is kept under its English
};

class GameManager {
public:
    static GameManager& Instance();

    // --- Kept across runs ---
    int CurrentVocabId = 0;
    bool PendingOpenRunLoadout = false;  // the menu reopens the loadout when it starts
    int InitialSkillSlots = 1;

    // --- Reset with every run ---
    bool IsRunLive = false;                 // false once it has ended; exploring on after a victory sets it again
    std::vector<int> RunTaskWordIds;        // empty outside of a run
    int CurrentTaskIndex = 0;               // equals the number of tasks once all are done
    std::vector<int> RunVerifiedWordIds;    // mastered by spelling them on the load screen
    std::vector<int> BossCompletedWordIds;  // words whose boss was beaten, in that order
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

    // Unlocked on the loadout screen since the last run, for the next run only.
    std::set<SkillId> PrepSessionUnlockedSkills;
    int PrepSessionSkillSlots = 0;

    void ResetRunState();

    // The book in which equipped relic word ids are looked up.
    int ResolveEquippedRelicLookupVocabId() const;

private:
    GameManager() = default;
};
