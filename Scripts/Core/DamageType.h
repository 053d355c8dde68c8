// What a hit consists of: defence softens the one, resist the other.
#pragma once

enum class DamageType { Physical = 0, Spell = 1 };
