// The twenty skills, numbered in groups. Members' names are keys in the save, their values bit positions in masks.
#pragma once

#include <algorithm>

enum class SkillId {
    None = 0,
    PhaseDash = 1,
    MarkReturn = 2,
    CycloneBurst = 3,
    CurseArmorBreak = 10,
    ManaSurge = 11,
    UltraSnipe = 12,
    AcidVenom = 13,
    BallLightning = 14,
    Fireball = 20,
    ChainLightning = 21,
    FrostField = 22,
    IceDrop = 30,
    StunHammer = 31,
    CharmKiss = 32,
    SummonMinion = 40,
    SummonTurret = 41,
    SummonPet = 42,
    AuraFocus = 50,
    AuraMana = 51,
    AuraPulse = 52,
};

// A skill slot as it travels between screens and battle; no skill = an empty slot.
struct EquippedSkillEntry {
    static constexpr int MaxLevel = 6;

    SkillId Skill = SkillId::None;
    int Level = 1;

    constexpr EquippedSkillEntry() = default;
    constexpr EquippedSkillEntry(SkillId skill, int level) : Skill(skill), Level(std::clamp(level, 1, MaxLevel)) {}

    constexpr bool IsEmpty() const { return Skill == SkillId::None; }
    constexpr bool operator==(const EquippedSkillEntry&) const = default;
};
