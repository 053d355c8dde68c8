/*
 * Maps monster forms to codex ids and back, with its own letter handling for plain ASCII. Upper
 * and lower case give the same id, because the attack form is passed separately and not read from
 * the case.
 */
#include "Data/MonsterCodexId.h"

namespace MonsterCodexId {

namespace {

// In ASCII a lower-case letter lies 32 above its upper-case one; other characters pass unchanged.
char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }

}  // namespace

std::optional<int> TryPack(char letter, int qualityTier, bool isRanged) {
    letter = Lower(letter);
    if (letter < 'a' || letter > 'z' || qualityTier < 0 || qualityTier >= QualityCount) return {};
    // For 'C', tier 1, melee: 2 * 8 + 0 + 1 = 17. Unpacking 17 gives 'c', tier 1, melee.
    return (letter - 'a') * VariantsPerLetter + (isRanged ? QualityCount : 0) + qualityTier;
}

std::optional<Form> TryUnpack(int id) {
    if (id < 0 || id >= TotalCount) return {};
    return Form{.Letter = static_cast<char>('a' + id / VariantsPerLetter),
                .QualityTier = id % QualityCount,
                .IsRanged = id % VariantsPerLetter >= QualityCount};
}

bool IsRevealable(int id) { return id >= 0 && id < RevealableCount; }

char DisplayLetter(char letter, bool isRanged) {
    letter = Lower(letter);
    // Characters that aren't letters come back as they are, since subtracting 32 would turn them
    // into others.
    return isRanged || letter < 'a' || letter > 'z' ? letter : static_cast<char>(letter - 32);
}

int DiamondForQuality(int qualityTier) {
    switch (qualityTier) {
        case 1: return 30;
        case 2: return 50;
        case 3: return 100;
        default: return 15;
    }
}

std::string DiamondClaimLabel(int qualityTier) {
    return "领取 " + std::to_string(DiamondForQuality(qualityTier)) + " 钻石";
}

}  // namespace MonsterCodexId
