/*
 * Turns a word into its weapon by its first letter, in upper or lower case: FirstLetter finds the
 * letter and raises it, FormOf looks it up, and DisplayName gives the text for the result.
 */
#include "Battle/Relics/RelicDeliveryRules.h"

#include "Engine/Base/Text.h"

// Skips whatever stands before the first letter, so "-dagger" gives D.
char RelicDeliveryRules::FirstLetter(std::string_view english) {
    for (const char32_t character : Text::Characters(english)) {
        if (!Text::IsLetter(character)) continue;
        const char32_t upper = Text::Upper(character);
        return upper < 128 ? static_cast<char>(upper) : '?';  // a letter that no weapon has
    }
    return '\0';
}

RelicDeliveryForm RelicDeliveryRules::FormOf(std::string_view english) {
    using enum RelicDeliveryForm;
    // The letter alone counts, not the form's name: "mine" is a Missile and "dagger" a Mine. Both
    // 0 and the question mark end in None.
    switch (FirstLetter(english)) {
        case 'M': return Missile;
        case 'B': return Barrage;
        case 'F': return Boomerang;
        case 'I': return Laser;
        case 'E': return BlackHole;
        case 'D': return Mine;
        case 'R': return OrbitShield;
        case 'T': return Slash;
        default: return None;
    }
}

const char* RelicDeliveryRules::DisplayName(RelicDeliveryForm form) {
    using enum RelicDeliveryForm;
    switch (form) {
        case Missile: return "飞弹";
        case Barrage: return "机枪";
        case Boomerang: return "冰刃手里剑";
        case Laser: return "激光";
        case BlackHole: return "黑洞";
        case Mine: return "地雷";
        case OrbitShield: return "环绕盾";
        case Slash: return "挥砍";
        default: return "零件";
    }
}
