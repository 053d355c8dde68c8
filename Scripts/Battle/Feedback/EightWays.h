// The eight ways in which figures are drawn, by number: from south counter-clockwise.
#pragma once

#include "Engine/Base/Math.h"

namespace EightWays {

// The last part of their pictures' names.
inline constexpr const char* Names[] = {"south", "south-east", "east", "north-east",
                                        "north", "north-west", "west", "south-west"};

// The nearest one; south without a direction.
inline int Of(Vector2 direction) {
    if (direction.SqrLength() < 1e-8f) return 0;
    return Math::RoundToInt(Math::Repeat(Math::AngleOf(direction) + 90.0f, 360.0f) / 45.0f) % 8;
}

}  // namespace EightWays
