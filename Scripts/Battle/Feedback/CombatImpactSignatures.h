// How each kind of blow feels: one recipe for a weapon's form or a skill, by what touched the target and how hard.
#pragma once

#include "Battle/Feedback/CombatImpactFeedback.h"

struct CombatImpactRecipe {
    float FlashSec = 0.0f;
    float FlashIntensity = 0.0f;  // 0..1
    float Flinch = 0.0f;
    float Jitter = 0.0f;
    float JitterSec = 0.0f;
    float Recoil = 0.0f;      // units a second
    float HitStopSec = 0.0f;  // of real time
    float Trauma = 0.0f;      // of the camera
    bool operator==(const CombatImpactRecipe&) const = default;
};

namespace CombatImpactSignatures {

CombatImpactRecipe Resolve(const CombatImpactContext& context, CombatImpactTier tier);

}  // namespace CombatImpactSignatures
