// Defence reduces physical damage, resist reduces spell damage.
#pragma once

enum class DamageType { Physical = 0, Spell = 1 };
