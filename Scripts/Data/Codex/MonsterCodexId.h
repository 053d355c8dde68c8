// The codex numbers the forms of letter monsters: eight for each letter, four melee tiers and then four ranged ones.
// The numbers are stored in the save.
#pragma once

#include <array>
#include <optional>
#include <string>

namespace MonsterCodexId {

inline constexpr int LetterCount = 26;
inline constexpr int QualityCount = 4;
inline constexpr int VariantsPerLetter = 8;
inline constexpr int TotalCount = LetterCount * VariantsPerLetter;
inline constexpr int RevealableLetterCount = 20;  // u to z are shown as coming soon
inline constexpr int RevealableCount = RevealableLetterCount * VariantsPerLetter;
inline constexpr int MinStoryChars = 350;
inline constexpr int MaxStoryChars = 800;
inline constexpr std::array<const char*, QualityCount> QualityNames = {"普通", "次精英", "精英", "小BOSS"};

struct Form {
    char Letter = 'a';  // a to z
    int QualityTier = 0;
    bool IsRanged = false;
};

// None for what is no letter or no tier, and for an id that no form has.
std::optional<int> TryPack(char letter, int qualityTier, bool isRanged);
std::optional<Form> TryUnpack(int id);
bool IsRevealable(int id);

char DisplayLetter(char letter, bool isRanged);  // capitals fight hand to hand
int DiamondForQuality(int qualityTier);
std::string DiamondClaimLabel(int qualityTier);

}  // namespace MonsterCodexId
