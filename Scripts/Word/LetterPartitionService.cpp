/*
 * Turns a word into relic numbers by looking up each letter in one table and folding the results.
 * Functions that take a word walk it through ForEachLetter, so they agree on what counts as a
 * letter and on its position. Abilities fall into two groups: weighted ones are added up by
 * SumWeightsByAbility, which skips the count mechanisms; those are read by how many letters there
 * are or where they stand. Nothing is stored between calls.
 */
#include "Word/LetterPartitionService.h"

#include "Engine/Base/Math.h"
#include "Engine/Base/Text.h"

namespace {

using enum LetterAbilityType;
using LetterPartitionService::LetterInfo;

// Indexed by letter minus 'a', so the rows must stay in alphabetical order. The rows with weight 0
// are the ones that IsCountMechanism names; keep both in step.
constexpr LetterInfo Map[26] = {
    {Scale, 1.0f},  // a
    {Def, 1.0f},
    {HitCooldownCut, 0.0f},
    {Hp, 1.0f},
    {DropRate, 1.0f},  // e
    {MoveSpeed, 1.0f},
    {ExtraProjectile, 0.0f},
    {Backshot, 0.0f},
    {Resist, 1.0f},  // i
    {SecondDelivery, 0.0f},
    {CritBundle, 1.0f},
    {Duration, 1.0f},
    {Atk, 1.0f},  // m
    {FireRate, 1.0f},
    {SkillRange, 1.0f},
    {ProjectileRicochet, 0.0f},
    {ProjectileArc, 1.0f},  // q
    {HpRegen, 1.0f},
    {ProjectileHoming, 1.0f},
    {SpellingChallengeChance, 0.0f},
    {Capacity, 0.0f},  // u
    {GoldAttackBonus, 1.0f},
    {KillHealMp, 1.0f},
    {OrbitSatellite, 0.0f},
    {Evasion, 1.0f},  // y
    {Split, 0.0f},
};

// Position 1 weighs 1.0, position 2 weighs 1.12 and position 21 weighs 3.4; from position 22 on,
// the cap of 3.5 holds.
constexpr float PositionWeightBeta = 0.12f;
constexpr float PositionWeightMin = 1.0f;
constexpr float PositionWeightMax = 3.5f;

}  // namespace

namespace LetterPartitionService {

LetterInfo GetLetterInfo(char32_t letter) {
    const char32_t lower = Text::Lower(letter);
    // A letter outside a to z gives None with weight 0, though ForEachLetter has already counted
    // its position.
    return lower >= U'a' && lower <= U'z' ? Map[lower - U'a'] : LetterInfo{};
}

bool IsCountMechanism(LetterAbilityType ability) {
    switch (ability) {
        case SpellingChallengeChance:
        case HitCooldownCut:
        case Capacity:
        case ProjectileRicochet:
        case Backshot:
        case ExtraProjectile:
        case OrbitSatellite:
        case Split:
        case SecondDelivery: return true;
        default: return false;
    }
}

float GetPositionWeight(int oneBasedLetterIndex) {
    if (oneBasedLetterIndex <= 0) return 1.0f;
    return Math::Clamp(1.0f + PositionWeightBeta * static_cast<float>(oneBasedLetterIndex - 1), PositionWeightMin,
                       PositionWeightMax);
}

AbilitySums SumWeightsByAbility(std::string_view word) {
    AbilitySums sums{};
    ForEachLetter(word, [&sums](char32_t letter, int position) {
        const auto [ability, weight] = GetLetterInfo(letter);
        if (ability == None || IsCountMechanism(ability) || weight <= 0.0f) return;
        // The enum value is the index, so AbilitySums must be longer than the highest ability
        // value. For "mm", Atk gets 1.0 + 1.12 = 2.12.
        sums[static_cast<size_t>(ability)] += GetPositionWeight(position) * weight;
    });
    return sums;
}

int CountMechanismLetters(std::string_view word, LetterAbilityType mechanismType) {
    int count = 0;
    ForEachLetter(word, [&](char32_t letter, int) { count += GetLetterInfo(letter).ability == mechanismType; });
    return count;
}

// Only the last Capacity letter matters, and its position is halved rounding down: "menu" has it
// at 4 and gives 2, while a word starting with its only u gives 0.
int CapacityBonusFromWord(std::string_view word) {
    int last = 0;
    ForEachLetter(word, [&last](char32_t letter, int position) {
        if (GetLetterInfo(letter).ability == Capacity) last = position;
    });
    return last / 2;
}

float HitCooldownCutSecondsFromWord(std::string_view word) {
    float seconds = 0.0f;
    ForEachLetter(word, [&seconds](char32_t letter, int position) {
        // Each such letter adds on its own, more the later it stands: "circle" has c at 1 and 4,
        // so 0.1 + 0.25 = 0.35 seconds.
        if (GetLetterInfo(letter).ability == HitCooldownCut) seconds += 0.1f + 0.05f * static_cast<float>(position - 1);
    });
    return seconds;
}

}  // namespace LetterPartitionService
