// The ids of all skills, made from the rows of Skills.def.
#pragma once

enum class SkillId {
    None = 0,
#define CAST_SKILL(name, number, ...) name = number,
#define AURA_SKILL(name, number, ...) name = number,
#include "Core/Skills.def"
};
