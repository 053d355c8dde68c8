// The drawn pictures of skills (their casts, projectiles, hits and statuses) and of summoned allies. A skill's phase is
// a row of numbered pictures with a speed and a width of its own; SkillSequenceEffect plays it.
//
//     SkillSequenceEffect::Spawn(at, SkillVfxArt::LoadPhaseFrames(SkillId::Fireball, "hit", 8),
//                                SkillVfxArt::GetSequenceFps(SkillId::Fireball, "hit"),
//                                SkillVfxArt::GetWorldWidth(SkillId::Fireball, "hit"), 0.0f, FireTint, 78);
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Core/SkillId.h"
#include "Engine/Resources/Assets.h"

namespace SkillVfxArt {

// The frames up to the first that is missing; none without art.
std::vector<SpritePtr> LoadPhaseFrames(SkillId id, std::string_view phase, int maxIndex);
float GetSequenceFps(SkillId id, std::string_view phase);
float GetWorldWidth(SkillId id, std::string_view phase);  // of one picture, in world units

void Preload(SkillId id);                         // decodes what a skill shows, on other threads
std::string SkillSlug(SkillId id);                // names the skill in its files
SpritePtr LoadSprite(std::string_view fileStem);  // any picture of the folder, in any case; none when it is missing

// One picture of each summoned ally; none without art.
SpritePtr LoadSummonTurretUnit();
SpritePtr LoadSummonMinionUnit();
SpritePtr LoadSummonPetUnit();

}  // namespace SkillVfxArt
