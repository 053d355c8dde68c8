// What the passive aura skills are worth at each of their levels. Names ending in Percent mean fractions.
#pragma once

#include <algorithm>
#include <cmath>

#include "Core/SkillId.h"

namespace SkillPassiveAuraDefs {

namespace detail {
inline float Growing(float base, float perLevel, int level) {
    return base + perLevel * static_cast<float>(std::max(level - 1, 0));
}
}  // namespace detail

inline bool IsAreaPassiveAura(SkillId id) { return id == SkillId::CurseArmorBreak || id == SkillId::FrostField; }
inline bool IsFootPassiveAura(SkillId id) {
    return id == SkillId::AuraFocus || id == SkillId::AuraMana || id == SkillId::AuraPulse;
}

inline float ResolveAuraRadius(SkillId id, int level, float relicRangeMul) {
    const float base = id == SkillId::FrostField ? 5.0f : 4.5f;
    return base * detail::Growing(1.0f, 0.1f, level) * std::max(0.01f, relicRangeMul);
}
inline float ResolveCurseVulnPercent(int level) { return detail::Growing(0.12f, 0.07f, level); }
inline float ResolveFrostSlowPercent(int level) { return detail::Growing(0.2f, 0.07f, level); }
inline float ResolveAuraFocusSpellBonus(int level) { return detail::Growing(0.12f, 0.07f, level); }
inline float ResolveAuraManaMpMultiplier(int level) { return std::pow(0.9f, static_cast<float>(std::max(1, level))); }
// Seconds between two pulses that end all cooldowns.
inline float ResolveAuraPulseInterval(int level) { return std::max(2.25f, detail::Growing(9.0f, -1.125f, level)); }

}  // namespace SkillPassiveAuraDefs
