// One number of a skill at a level, as skill cards and level-up offers show it: "爆炸半径 3.1u".
#pragma once

#include <string>

#include "Engine/Base/Numbers.h"

struct SkillStatLine {
    std::string Label;
    float Value = 0.0f;
    std::string Unit;
    int Precision = 0;  // decimals

    std::string Format() const { return Label + " " + FormatValue(); }
    std::string FormatValue() const { return Numbers::Fixed(Value, Precision) + Unit; }
};
