// Which letter monsters a run meets: harder books and better learners unlock more letters, and each run picks a few
// forms of them. The spawner asks at a run's start and for every monster that it places.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Core/VocabEconomyProfile.h"

namespace MonsterProgressionHelper {

struct MonsterForm {
    char Letter = 'a';  // lower case
    bool IsRanged = false;
    bool operator==(const MonsterForm&) const = default;
};

// The letters from a on that have been unlocked, 1 to 26; progress is the mastered share of the book.
int GetUnlockedLetterCount(int vocabLevel, float masteryProgress01);
std::vector<MonsterForm> BuildUnlockedPool(int vocabLevel, float progress01);
// The two newest letters: they are met twice as often.
std::string GetFrontierLetters(int vocabLevel, float progress01);
bool FrontierContains(std::string_view frontierLetters, char letter);

// The forms of one run: mostly melee, at least one of each kind, none twice.
std::vector<MonsterForm> PickRunForms(int vocabLevel, float progress01, int count);
// The form of one monster. The share of ranged ones is the level's, however many forms are ranged.
MonsterForm PickWeightedRunForm(const std::vector<MonsterForm>& runForms, std::string_view frontierLetters,
                                int vocabLevel);
float GetXyzLetterWeight(int vocabLevel, char letter);  // the last letters come in slowly

using VocabEconomyProfile::GetCurrencyDropScale;
using VocabEconomyProfile::GetLetterUnlockT;
using VocabEconomyProfile::RollQualityTier;

}  // namespace MonsterProgressionHelper
