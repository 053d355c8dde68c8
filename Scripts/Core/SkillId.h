// The twenty skills, numbered in groups. Members' names are keys in the save, their values bit positions in masks.
#pragma once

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
