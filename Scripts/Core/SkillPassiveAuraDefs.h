// What the passive aura skills are worth at each of their levels. Names ending in Percent mean fractions.
#pragma once

#include <algorithm>
#include <cmath>

#include "Core/SkillId.h"
#include "Core/SkillRules.h"

namespace SkillPassiveAuraDefs {

inline bool IsAreaPassiveAura(SkillId id) { return id == SkillId::CurseArmorBreak || id == SkillId::FrostField; }
inline bool IsFootPassiveAura(SkillId id) {
    return id == SkillId::AuraFocus || id == SkillId::AuraMana || id == SkillId::AuraPulse;
}

inline float ResolveAuraRadius(SkillId id, int level, float relicRangeMul) {
    const float base = id == SkillId::FrostField ? 5.0f : 4.5f;
    return base * SkillRules::Growth(level, 0.1f) * std::max(0.01f, relicRangeMul);
}
inline float ResolveCurseVulnPercent(int level) { return 0.12f + 0.07f * SkillRules::Steps(level); }
inline float ResolveFrostSlowPercent(int level) { return 0.2f + 0.07f * SkillRules::Steps(level); }
inline float ResolveAuraFocusSpellBonus(int level) { return 0.12f + 0.07f * SkillRules::Steps(level); }
inline float ResolveAuraManaMpMultiplier(int level) { return std::pow(0.9f, static_cast<float>(std::max(1, level))); }
// Seconds between two pulses that end all cooldowns.
inline float ResolveAuraPulseInterval(int level) { return std::max(2.25f, 9.0f - 1.125f * SkillRules::Steps(level)); }

}  // namespace SkillPassiveAuraDefs
