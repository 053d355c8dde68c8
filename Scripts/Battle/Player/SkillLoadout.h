// The player's four skill slots in a battle: which skill sits where, at which level, and how long it still cools down.
// Also tells what casting a skill costs. Knows nothing of what skills do.
#pragma once

#include <array>
#include <vector>

#include "Core/EquippedSkillEntry.h"
#include "Core/SkillId.h"
#include "Engine/Scene/Component.h"

class SkillLoadout : public Component {
public:
    static constexpr int SlotCount = 4;

    // Slots are 0..3. Any other number stands for an empty one that keeps nothing.
    SkillId GetSkill(int slot) const { return At(slot).skill; }
    int GetLevel(int slot) const { return At(slot).level; }
    float GetCooldownRemaining(int slot) const { return At(slot).remaining; }
    float GetCooldownTotal(int slot) const { return At(slot).total; }  // of the last cooldown started there
    bool IsOnCooldown(int slot) const { return At(slot).remaining > 0.0f; }
    int FindEmptySlot() const;  // -1 when all are taken

    bool SetSlot(int slot, SkillId id, int level);  // a running cooldown goes on
    void SetLevel(int slot, int level);
    void Clear();
    void FromEntries(const std::vector<EquippedSkillEntry>& entries);  // an empty entry leaves its slot empty
    std::vector<EquippedSkillEntry> ToEntries() const;                 // always four

    // What a cast costs at a level.
    static float CooldownAt(SkillId id, int level);  // seconds
    static float MpCostAt(SkillId id, int level);
    // What the next cast costs, at the level of the first slot that holds the skill.
    float GetCooldownForSkill(SkillId id) const;  // seconds
    float GetMpCostForSkill(SkillId id) const;    // without the mana aura
    void SetCooldownReductionFraction(float fraction);

    void StartCooldown(int slot, float seconds);
    void TrimActiveCooldowns(float seconds);  // a weapon's hit shortens them
    void ResetAllCooldowns();

    void OnFrame() override;

private:
    struct Slot {
        SkillId skill = SkillId::None;
        int level = 1;
        float remaining = 0.0f, total = 0.0f;  // of the cooldown, seconds of game time
    };
    static bool IsSlot(int slot) { return slot >= 0 && slot < SlotCount; }
    const Slot& At(int slot) const;
    const Slot& Holding(SkillId id) const;  // the first that does, else an empty one

    std::array<Slot, SlotCount> _slots;
    float _cooldownReductionFraction = 0.0f;
};
