// What names a skill. Skills.def holds them all.
#pragma once

enum class SkillId {
    None = 0,
#define CAST_SKILL(name, number, ...) name = number,
#define AURA_SKILL(name, number, ...) name = number,
#include "Core/Skills.def"
};
