// A relic word's first letter decides how it fights: eight letters give weapons, all others parts that strengthen one.
#pragma once

#include <string_view>

enum class RelicDeliveryForm {
    None = 0,
    Missile = 1,
    Barrage = 2,
    Boomerang = 3,
    Laser = 4,
    BlackHole = 5,
    Mine = 6,
    OrbitShield = 7,
    Slash = 8,
};

namespace RelicDeliveryRules {

char FirstLetter(std::string_view english);  // upper case; 0 for a word without letters
RelicDeliveryForm FormOf(std::string_view english);
const char* DisplayName(RelicDeliveryForm form);  // "零件" for parts

}  // namespace RelicDeliveryRules
