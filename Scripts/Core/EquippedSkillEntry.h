// One skill slot: the loadout hands these to the battle, and the battle to its screens. SkillId 0 = an empty slot.
#pragma once

#include <algorithm>

enum class SkillId;

struct EquippedSkillEntry {
    static constexpr int MaxLevel = 6;

    SkillId Skill{};
    int Level = 1;

    constexpr EquippedSkillEntry() = default;
    constexpr EquippedSkillEntry(SkillId skill, int level) : Skill(skill), Level(std::clamp(level, 1, MaxLevel)) {}

    constexpr bool IsEmpty() const { return Skill == SkillId{}; }
    constexpr bool operator==(const EquippedSkillEntry&) const = default;
};
