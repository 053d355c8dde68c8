// The passive aura skills: their effect at each level, and a table of their cards and looks. The code that an aura
// changes (stats, debuffs, cooldowns) calls these functions. Values called Percent are fractions.
#pragma once

#include <algorithm>
#include <cmath>

#include "Core/SkillId.h"
#include "Core/SkillRules.h"

namespace SkillPassiveAuraDefs {

inline float ResolveCurseVulnPercent(int level) { return 0.12f + 0.07f * SkillRules::Steps(level); }
inline float ResolveFrostSlowPercent(int level) { return 0.2f + 0.07f * SkillRules::Steps(level); }
inline float ResolveAuraFocusSpellBonus(int level) { return 0.12f + 0.07f * SkillRules::Steps(level); }
inline float ResolveAuraManaMpMultiplier(int level) { return std::pow(0.9f, static_cast<float>(std::max(1, level))); }
// Seconds between two pulses that end all cooldowns.
inline float ResolveAuraPulseInterval(int level) { return std::max(2.25f, 9.0f - 1.125f * SkillRules::Steps(level)); }

struct Aura {
    SkillId id;
    const char* label;  // stands before the number on its card
    float (*number)(int level);
    const char* unit;
    int precision;
    Color color;
    float radius = 0.0f;  // of the ring around the player at level 1; 0 = no ring, but a glow with these values:
    float glowSize = 1.5f, glowHeight = 0.0f;  // height −1 = at the feet, 1 = at the top of the head
};
inline constexpr Aura Auras[] = {
    {.id = SkillId::CurseArmorBreak,
     .label = "易伤",
     .number = [](int level) { return ResolveCurseVulnPercent(level) * 100.0f; },
     .unit = "%",
     .precision = 0,
     .color = {0.62f, 0.35f, 0.82f},
     .radius = 4.5f},
    {.id = SkillId::FrostField,
     .label = "减速",
     .number = [](int level) { return ResolveFrostSlowPercent(level) * 100.0f; },
     .unit = "%",
     .precision = 0,
     .color = {0.55f, 0.82f, 1.0f},
     .radius = 5.0f},
    {.id = SkillId::AuraFocus,
     .label = "法强加成",
     .number = [](int level) { return ResolveAuraFocusSpellBonus(level) * 100.0f; },
     .unit = "%",
     .precision = 0,
     .color = {0.4f, 0.6f, 1.0f},
     .glowSize = 1.5f,
     .glowHeight = 0.38f},
    {.id = SkillId::AuraMana,
     .label = "耗蓝降低",
     .number = [](int level) { return (1.0f - ResolveAuraManaMpMultiplier(level)) * 100.0f; },
     .unit = "%",
     .precision = 0,
     .color = {0.3f, 0.95f, 0.5f},
     .glowSize = 1.75f,
     .glowHeight = 0.1f},
    {.id = SkillId::AuraPulse,
     .label = "重置间隔",
     .number = ResolveAuraPulseInterval,
     .unit = "s",
     .precision = 1,
     .color = {1.0f, 0.35f, 0.3f},
     .glowSize = 1.875f,
     .glowHeight = -0.32f},
};

inline const Aura* Find(SkillId id) {  // null for skills that are cast
    const auto aura = std::ranges::find(Auras, id, &Aura::id);
    return aura != std::end(Auras) ? aura : nullptr;
}
constexpr bool HasRow(SkillId id) { return std::ranges::find(Auras, id, &Aura::id) != std::end(Auras); }
#define AURA_SKILL(name, ...) static_assert(HasRow(SkillId::name), #name " needs a row in Auras");
#include "Core/Skills.def"

inline float ResolveRadius(const Aura& aura, int level, float relicRangeMul) {
    return aura.radius * SkillRules::Growth(level, 0.1f) * std::max(0.01f, relicRangeMul);
}

}  // namespace SkillPassiveAuraDefs
