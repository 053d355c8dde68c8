// The codex ids of letter monsters, which the save holds. Each letter has eight: its four melee tiers, then its four
// ranged ones.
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

// None for anything but a letter and a tier from 0 to 3, or for an id out of range.
std::optional<int> TryPack(char letter, int qualityTier, bool isRanged);
std::optional<Form> TryUnpack(int id);
bool IsRevealable(int id);

char DisplayLetter(char letter, bool isRanged);  // upper case for melee monsters, lower case for ranged ones
int DiamondForQuality(int qualityTier);
std::string DiamondClaimLabel(int qualityTier);

}  // namespace MonsterCodexId
