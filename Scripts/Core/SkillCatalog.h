// The table of all skills, which of them everybody owns, what the others cost, which can be equipped before a run, and
// the numbers on their cards. Whether a player may use one depends on the save as well: Data/SkillUnlocks.h.
#pragma once

#include <string>
#include <vector>

#include "Core/SkillId.h"
#include "Core/SkillRules.h"

enum class SkillCategory { Unknown = 0, Mobility = 1, SingleTarget = 2, AoE = 3, Control = 4, Summon = 5, Aura = 6 };

enum class SkillAimMode { None = 0, Direction = 1, GroundPoint = 2 };

struct SkillDefinition {
    SkillId Id = SkillId::None;
    std::string DisplayName;
    float MpCost = 0.0f;           // before levels (SkillLoadout) and the mana aura (SkillController)
    float BaseCooldownSec = 0.0f;  // before levels and shorter cooldowns (SkillLoadout)
    bool IsPassiveAura = false;    // works while it is equipped, and can't be cast
    SkillAimMode AimMode = SkillAimMode::None;
    SkillCategory Category = SkillCategory::Unknown;
    int DiamondPrice = 0;  // 0 = everybody owns it
    std::string Description;
    bool IsImplemented = true;  // false only for what GetOrDefault returns for an unknown id
};

// One line of a skill's card: "爆炸半径 3.1u".
struct SkillStatLine {
    std::string Label;
    float Value = 0.0f;
    std::string Unit;
    int Precision = 0;  // decimals

    std::string Format() const { return Label + " " + FormatValue(); }
    std::string FormatValue() const;
};

namespace SkillCatalog {

inline constexpr int NotForSale = 99999;

const std::vector<SkillDefinition>& AllSkillDefinitions();
const SkillDefinition* TryGet(SkillId id);
SkillDefinition GetOrDefault(SkillId id);  // an unknown id gets its own name or number as a display name
std::vector<SkillId> EnumerateImplementedSkillIds();

bool IsMobility(SkillId id);
bool IsDefaultUnlocked(SkillId id);
bool CanPickAsInitialActiveSkill(SkillId id);

// Prices in diamonds. Unlocking a skill for one run costs as much as unlocking it for good.
int GetUnlockDiamondCost(SkillId id);
bool CanUnlockViaDiamond(SkillId id);
inline int GetRunSkillUnlockCost(SkillId id) { return GetUnlockDiamondCost(id); }
int GetRunSlotUnlockCost(int slotNumber);  // slots count from 1, and the first is free

// The skill's numbers at a level, for cards and level-up offers. Every level has the same lines in the same order.
std::vector<SkillStatLine> GetStatLines(SkillId id, int level, const SkillCaster& caster = {});

}  // namespace SkillCatalog
