// The vocabulary in which every hit of the game is expressed.
#pragma once

#include <cstdint>

#include "Core/DamageType.h"

enum class DamageElement : uint8_t { None = 0, Poison = 1, Frost = 2, Fire = 3, Lightning = 4 };
enum class ControlEffectKind : uint8_t { Generic = 0, Stun = 1, Freeze = 2, Slow = 3, Charm = 4, Poison = 5 };
