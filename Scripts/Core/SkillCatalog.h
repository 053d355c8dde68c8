// The fixed table of the game's skills and the rules that hang on it. So far: which of them everybody owns.
#pragma once

#include <algorithm>
#include <array>

#include "Core/SkillId.h"

namespace SkillCatalog {

inline constexpr std::array DefaultUnlockedSkills = {
    SkillId::PhaseDash,       SkillId::CycloneBurst, SkillId::Fireball,  SkillId::IceDrop,
    SkillId::CurseArmorBreak, SkillId::AuraMana,     SkillId::AcidVenom, SkillId::BallLightning,
};

inline bool IsDefaultUnlocked(SkillId id) {
    return std::ranges::find(DefaultUnlockedSkills, id) != DefaultUnlockedSkills.end();
}

}  // namespace SkillCatalog
