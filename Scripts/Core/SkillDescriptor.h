// A skill's numbers at a level, as skill cards and level-up offers show them.
#pragma once

#include <string>
#include <vector>

#include "Core/SkillId.h"
#include "Core/SkillRules.h"

// "爆炸半径 3.1u"
struct SkillStatLine {
    std::string Label;
    float Value = 0.0f;
    std::string Unit;
    int Precision = 0;  // decimals

    std::string Format() const { return Label + " " + FormatValue(); }
    std::string FormatValue() const;
};

namespace SkillDescriptor {

// Always the same lines in the same order for one skill; none for those without numbers.
std::vector<SkillStatLine> GetStatLines(SkillId id, int level, const SkillCaster& caster = {});

}  // namespace SkillDescriptor
