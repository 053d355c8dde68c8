// Short texts that pop out over a unit and fade: damage, misses, heals, immunity, an execution. They hang on
// LabelsCanvas and run on real time. The texts of units off the screen stand at its edge. None without a target.
#pragma once

#include "Battle/Units/CombatTypes.h"

class SceneNode;

namespace FloatingDamageNumber {

void Show(const SceneNode* target, float amount, DamageType damageType, bool isCritical);
void ShowMiss(const SceneNode* target);
void ShowPlayerDamage(const SceneNode* target, float amount, DamageType damageType);
void ShowHeal(const SceneNode* target, float amount);
void ShowSpellImmune(const SceneNode* target);
void ShowSpellResist(const SceneNode* target);
void ShowExecute(const SceneNode* target);
void Prewarm();  // draws the letters before the first hit needs them

}  // namespace FloatingDamageNumber
