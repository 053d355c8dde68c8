/*
 * Converts between a monster's letter, tier and attack form and the single number that stands for
 * it in the save, and derives display letter and diamond reward from them. Packing and unpacking
 * must stay exact inverses, since saved ids outlive the session.
 */
#include "Data/Codex/MonsterCodexId.h"

#include "Core/Letters.h"

namespace MonsterCodexId {

std::optional<int> TryPack(char letter, int qualityTier, bool isRanged) {
    // A melee tier of 4 would otherwise get the id of the same letter's ranged tier 0.
    if (!Letters::Contains(letter) || qualityTier < 0 || qualityTier >= QualityCount) return {};
    return Letters::Index(letter) * VariantsPerLetter + (isRanged ? QualityCount : 0) + qualityTier;
}

std::optional<Form> TryUnpack(int id) {
    if (id < 0 || id >= TotalCount) return {};
    // Id 14 gives 14 / 8 = 1, so 'b'; 14 % 4 = 2 is the tier; 14 % 8 = 6 lies in the upper half,
    // so it is ranged.
    return Form{.Letter = static_cast<char>('a' + id / VariantsPerLetter),
                .QualityTier = id % QualityCount,
                .IsRanged = id % VariantsPerLetter >= QualityCount};
}

bool IsRevealable(int id) { return id >= 0 && id < RevealableCount; }

char DisplayLetter(char letter, bool isRanged) { return isRanged ? Letters::Lower(letter) : Letters::Upper(letter); }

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
