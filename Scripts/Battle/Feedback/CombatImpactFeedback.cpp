#include "Battle/Feedback/CombatImpactFeedback.h"

#include <algorithm>
#include <unordered_map>

#include "Engine/Base/SharedState.h"

namespace {

// What the last hit left for the death effect, by the target's id.
struct LastHits {
    std::unordered_map<uint32_t, Vector2> directions;
    std::unordered_map<uint32_t, float> killPresentations;
};
SceneState<LastHits> s_lastHits;

template <class T>
T Take(std::unordered_map<uint32_t, T>& remembered, const SceneNode* target, T otherwise) {
    const auto found = target ? remembered.find(target->Id()) : remembered.end();
    if (found == remembered.end()) return otherwise;
    const T value = found->second;
    remembered.erase(found);
    return value;
}

}  // namespace

void CombatImpactFeedback::Notify(BattleUnit&, CombatImpactTier, Vector2, bool) {}
CombatImpactTier CombatImpactFeedback::ResolveTier(bool isCritical, bool killed) {
    if (isCritical) return CombatImpactTier::Crit;
    return killed ? CombatImpactTier::Kill : CombatImpactTier::Light;
}
void CombatImpactFeedback::NotifyExplosionImpulse(RelicDeliveryForm, bool, Vector2) {}

void CombatImpactFeedback::RememberImpactDir(const SceneNode* target, Vector2 dir) {
    if (target && dir.SqrLength() >= 1e-6f) s_lastHits->directions[target->Id()] = dir / dir.Length();
}
Vector2 CombatImpactFeedback::ConsumeImpactDir(const SceneNode* target) {
    return Take(s_lastHits->directions, target, Vector2{});
}

void CombatImpactFeedback::RememberKillPresentation(const SceneNode* target, float mul) {
    if (!target || mul <= 1.001f) return;
    float& remembered = s_lastHits->killPresentations[target->Id()];
    remembered = std::max(remembered, mul);
}
float CombatImpactFeedback::ConsumeKillPresentation(const SceneNode* target) {
    return Take(s_lastHits->killPresentations, target, 1.0f);
}
