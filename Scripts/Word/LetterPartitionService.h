// What each letter of the alphabet gives a word relic, and the sums over a word that the relic formula is made of.
// Positions count letters only, from 1: hyphens, blanks and apostrophes take none.
#pragma once

#include <array>
#include <string_view>

#include "Engine/Base/Text.h"

enum class LetterAbilityType {
    None = 0,
    Atk = 1,
    Def = 2,
    Hp = 3,
    MoveSpeed = 4,
    Resist = 5,
    HpRegen = 6,
    DropRate = 7,
    SpellingChallengeChance = 8,
    Scale = 9,
    FireRate = 10,
    SkillRange = 11,
    ProjectileHoming = 12,
    Duration = 13,
    HitCooldownCut = 14,
    Capacity = 15,
    ProjectileRicochet = 16,
    Backshot = 17,
    ExtraProjectile = 18,
    Evasion = 19,
    GoldAttackBonus = 20,
    KillHealMp = 21,
    CritBundle = 22,
    OrbitSatellite = 23,
    ProjectileArc = 24,
    Split = 25,
    SecondDelivery = 26,
};

namespace LetterPartitionService {

struct LetterInfo {
    LetterAbilityType ability = LetterAbilityType::None;
    float weight = 0.0f;
};
LetterInfo GetLetterInfo(char32_t letter);  // upper case counts like lower case

bool IsCountMechanism(LetterAbilityType ability);  // acts by how many letters a word has, not by weight

// Calls visit(letter, position) for every letter of the word.
template <class Visit>
void ForEachLetter(std::string_view word, Visit visit) {
    int position = 0;
    for (const char32_t character : Text::Characters(word)) {
        if (Text::IsLetter(character)) visit(character, ++position);
    }
}

// Letters weigh more the later they stand, up to a cap.
float GetPositionWeight(int oneBasedLetterIndex);

// One entry per ability; 0 where the word has none of it.
using AbilitySums = std::array<float, 27>;
AbilitySums SumWeightsByAbility(std::string_view word);
int CountMechanismLetters(std::string_view word, LetterAbilityType mechanismType);
int CapacityBonusFromWord(std::string_view word);  // in cells
float HitCooldownCutSecondsFromWord(std::string_view word);

}  // namespace LetterPartitionService
