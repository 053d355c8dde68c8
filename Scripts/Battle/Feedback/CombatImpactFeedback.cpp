#include "Battle/Feedback/CombatImpactFeedback.h"

void CombatImpactFeedback::Notify(BattleUnit&, CombatImpactTier, Vector2, bool) {}
CombatImpactTier CombatImpactFeedback::ResolveTier(bool isCritical, bool killed) {
    if (isCritical) return CombatImpactTier::Crit;
    return killed ? CombatImpactTier::Kill : CombatImpactTier::Light;
}
void CombatImpactFeedback::NotifyExplosionImpulse(RelicDeliveryForm, bool, Vector2) {}
void CombatImpactFeedback::RememberImpactDir(const SceneNode*, Vector2) {}
Vector2 CombatImpactFeedback::ConsumeImpactDir(const SceneNode*) { return {}; }
void CombatImpactFeedback::RememberKillPresentation(const SceneNode*, float) {}
float CombatImpactFeedback::ConsumeKillPresentation(const SceneNode*) { return 1.0f; }
