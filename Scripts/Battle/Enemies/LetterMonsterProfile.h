// What kind of monster each letter of the alphabet is: the factors on its stats, its trait, its special behaviour and
// the label over elites and chiefs.
#pragma once

#include <string>

// What sets a letter apart. The letters a to t carry 1 to 20 in alphabetical order.
enum class LetterTraitId {
    None = 0,
    Baseline = 1,
#define NUMBERS_TRAIT(name, number, ...) name = number,
#define COMPONENT_TRAIT(name, number, ...) name = number,
#include "Battle/Enemies/LetterTraits.def"
    // No letter has these.
    Tanky = 100,
    HighDef = 101,
    Regen = 102,
    HitBlink = 103,
};

// How a letter moves or strikes, whatever its trait is.
enum class LetterMonsterSpecial {
    None = 0,
    Dash = 1,   // leaps at its target
    Regen = 2,  // heals by itself and is larger
    Burst = 3,  // sometimes strikes a second time at once
};

namespace LetterMonsterProfile {

struct Profile {
    char Letter;
    float HpMul, MoveSpeedMul, DamageMul;
    float AttackCooldownMul;  // not used: LetterTraitTuning sets how often a letter strikes
    float ShootCooldownMul, ShootRangeMul;
    const char* MemoryTag;  // two characters by which to remember the letter
    LetterTraitId Trait;
    LetterMonsterSpecial Special = LetterMonsterSpecial::None;
    int ExtraSwarmSpawns = 0;  // copies that come along in packs
};

const Profile& Get(char letter);  // in upper or lower case; for any other character that of the letter a
LetterTraitId GetTrait(char letter);

// The name over an elite or a chief, with colour tags; empty for lesser ones.
std::string BuildFloatingLabelText(char letter, int qualityTier, const Profile& p, bool isSwarmMinion, bool isRanged);
const char* ResolvePrefix(const Profile& p, bool isRanged);
const char* ResolveSuffix(char letter, const Profile& p);

}  // namespace LetterMonsterProfile
