// What a hit on an enemy feels like: flash, flinch, jitter, recoil, hit-stop, a shaken camera, sparks and sounds.
// Enemies report each hit once; what delivered it (CombatImpact) and how hard it was choose the recipe.
#pragma once

#include "Battle/Units/CombatImpact.h"

enum class CombatImpactTier : uint8_t { None = 0, Light = 1, Kill = 2, Crit = 3, Execute = 4 };

namespace CombatImpactFeedback {

void Notify(BattleUnit& target, CombatImpactTier tier, Vector2 impactDir, bool killed);
CombatImpactTier ResolveTier(bool isCritical, bool killed);

// Called by weapons.
void NotifyExplosionImpulse(RelicDeliveryForm form, bool isCritical, Vector2 dir);  // once for each blast
void ApplyRecoil(BattleUnit& target, Vector2 dir, float force);  // a push beyond the recipe's; bosses hardly move
inline Vector2 ExplosionRadialDir(Vector2 blastCenter, Vector2 target) {
    return (target - blastCenter).NormalizedOr({0.0f, 1.0f}, 0.003f);
}

// What a death effect needs to know of the last hit. Consume... also forgets it.
void RememberImpactDir(const SceneNode* target, Vector2 dir);
Vector2 ConsumeImpactDir(const SceneNode* target);  // zero when none
void RememberKillPresentation(const SceneNode* target, float mul);
float ConsumeKillPresentation(const SceneNode* target);  // at least 1

}  // namespace CombatImpactFeedback
