/*
 * Holds the slots, works out what a cast costs and runs the cooldowns down. Equipping goes through
 * SetSlot, whether for a single skill, a new level or a whole list. The cost methods only read: a
 * cooldown begins when StartCooldown is given its seconds, and OnFrame then counts it down.
 */
#include "Battle/Player/SkillLoadout.h"

#include "Battle/Feedback/SkillVfxArt.h"
#include "Core/SkillCatalog.h"
#include "Core/SkillRules.h"

namespace {

constexpr float GlobalSkillCostScale = 0.75f;  // of mana and cooldowns alike
constexpr float CooldownMulPerRank = 0.92f;
// Leaves at least a twentieth of a cooldown: 6 seconds never fall below 0.3 through the reduction.
constexpr float MaxCooldownReduction = 0.95f;

// An id that the catalog doesn't know counts as active, so its cooldown can still be trimmed and
// reset.
bool IsActiveSkill(SkillId id) {
    if (id == SkillId::None) return false;
    const SkillDefinition* skill = SkillCatalog::TryGet(id);
    return !skill || !skill->IsPassiveAura;
}

}  // namespace

// --- Slots ---

const SkillLoadout::Slot& SkillLoadout::At(int slot) const {
    // One shared slot answers for every number outside 0..3, so the getters need no check of their
    // own and never read past the array.
    static const Slot s_empty;
    return IsSlot(slot) ? _slots[static_cast<size_t>(slot)] : s_empty;
}

// A skill that isn't equipped gets the empty slot, so its costs are those of level 1.
const SkillLoadout::Slot& SkillLoadout::Holding(SkillId id) const {
    const auto found = std::ranges::find(_slots, id, &Slot::skill);
    return found != _slots.end() ? *found : At(-1);
}

int SkillLoadout::FindEmptySlot() const {
    const auto found = std::ranges::find(_slots, SkillId::None, &Slot::skill);
    return found != _slots.end() ? static_cast<int>(found - _slots.begin()) : -1;
}

bool SkillLoadout::SetSlot(int slot, SkillId id, int level) {
    if (!IsSlot(slot)) return false;
    // The slot takes what the entry holds after its construction, not the raw arguments.
    const EquippedSkillEntry entry(id, level);
    _slots[static_cast<size_t>(slot)].skill = entry.Skill;
    _slots[static_cast<size_t>(slot)].level = entry.Level;
    if (entry.Skill != SkillId::None) SkillVfxArt::Preload(entry.Skill);
    return true;
}

void SkillLoadout::SetLevel(int slot, int level) {
    if (const SkillId id = GetSkill(slot); id != SkillId::None) SetSlot(slot, id, level);
}

// Wipes running cooldowns too, which SetSlot doesn't. The cooldown reduction stays.
void SkillLoadout::Clear() { _slots = {}; }

void SkillLoadout::FromEntries(const std::vector<EquippedSkillEntry>& entries) {
    Clear();
    // The place in the list is the slot number. Entries past the fourth are dropped, and a shorter
    // list leaves the last slots empty.
    const int count = std::min(static_cast<int>(entries.size()), SlotCount);
    for (int i = 0; i < count; ++i) {
        const EquippedSkillEntry& entry = entries[static_cast<size_t>(i)];
        if (!entry.IsEmpty()) SetSlot(i, entry.Skill, entry.Level);
    }
}

std::vector<EquippedSkillEntry> SkillLoadout::ToEntries() const {
    std::vector<EquippedSkillEntry> entries;
    for (const Slot& slot : _slots) {
        entries.push_back(slot.skill == SkillId::None ? EquippedSkillEntry()
                                                      : EquippedSkillEntry(slot.skill, slot.level));
    }
    return entries;
}

// --- Costs ---

float SkillLoadout::CooldownAt(SkillId id, int level) {
    const SkillDefinition* skill = SkillCatalog::TryGet(id);
    if (!skill) return 0.0f;
    float seconds = skill->BaseCooldownSec;
    // Level 1 and below keep the base. At level 3, 10 seconds become 10 * 0.92 * 0.92 = 8.464, and
    // 6.348 after the global scale.
    for (; level > 1; --level) seconds *= CooldownMulPerRank;
    return seconds * GlobalSkillCostScale;
}

float SkillLoadout::MpCostAt(SkillId id, int level) {
    const SkillDefinition* skill = SkillCatalog::TryGet(id);
    if (!skill) return 0.0f;
    // Only Phase Dash has a mana cost that depends on the level.
    const float mana = id == SkillId::PhaseDash ? PhaseDashRules::GetMpAtLevel(skill->MpCost, level) : skill->MpCost;
    return mana * GlobalSkillCostScale;
}

float SkillLoadout::GetCooldownForSkill(SkillId id) const {
    // The player's reduction comes in here and not in CooldownAt: 6.348 seconds with a fraction of
    // 0.5 become 3.174.
    return CooldownAt(id, Holding(id).level) * (1.0f - _cooldownReductionFraction);
}

float SkillLoadout::GetMpCostForSkill(SkillId id) const { return MpCostAt(id, Holding(id).level); }

void SkillLoadout::SetCooldownReductionFraction(float fraction) {
    _cooldownReductionFraction = Math::Clamp(fraction, 0.0f, MaxCooldownReduction);
}

// --- Cooldowns ---

void SkillLoadout::StartCooldown(int slot, float seconds) {
    if (!IsSlot(slot)) return;
    // Replaces a cooldown that still runs instead of adding to it.
    _slots[static_cast<size_t>(slot)].remaining = seconds;
    _slots[static_cast<size_t>(slot)].total = seconds;
}

void SkillLoadout::TrimActiveCooldowns(float seconds) {
    if (seconds <= 0.0f) return;
    for (Slot& slot : _slots) {
        // Only the remaining time shrinks; the total stays that of the cooldown as it was started.
        if (IsActiveSkill(slot.skill)) slot.remaining = std::max(0.0f, slot.remaining - seconds);
    }
}

void SkillLoadout::ResetAllCooldowns() {
    for (Slot& slot : _slots) {
        if (IsActiveSkill(slot.skill)) slot.remaining = slot.total = 0.0f;
    }
}

void SkillLoadout::OnFrame() {
    const float delta = Clock::Delta();
    // Unlike trimming, this runs for every slot, even an empty one, and stops at zero.
    for (Slot& slot : _slots) slot.remaining = std::max(0.0f, slot.remaining - delta);
}
