// Shows that a passive aura is on: a faint ring on the ground as wide as it reaches, or a glow on the body.
#pragma once

#include "Engine/Scene/SceneNode.h"

enum class SkillId;

namespace SkillAuraRingVfx {

inline constexpr const char* NamePrefix = "AuraRing_";
void Ensure(SceneNode& player, SkillId id, float radius);

}  // namespace SkillAuraRingVfx

namespace SkillFootPassiveGlowVfx {

inline constexpr const char* NamePrefix = "FootPassiveGlow_";
void Ensure(SceneNode& player, SkillId id);
void Flash(SceneNode& player, SkillId id);  // on real time, once

}  // namespace SkillFootPassiveGlowVfx
