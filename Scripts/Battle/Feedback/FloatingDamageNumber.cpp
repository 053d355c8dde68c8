#include "Battle/Feedback/FloatingDamageNumber.h"

void FloatingDamageNumber::Show(const SceneNode*, float, DamageType, bool) {}
void FloatingDamageNumber::ShowMiss(const SceneNode*) {}
void FloatingDamageNumber::ShowPlayerDamage(const SceneNode*, float, DamageType) {}
void FloatingDamageNumber::ShowHeal(const SceneNode*, float) {}
void FloatingDamageNumber::ShowSpellImmune(const SceneNode*) {}
void FloatingDamageNumber::ShowSpellResist(const SceneNode*) {}
void FloatingDamageNumber::ShowExecute(const SceneNode*) {}
void FloatingDamageNumber::Prewarm() {}
