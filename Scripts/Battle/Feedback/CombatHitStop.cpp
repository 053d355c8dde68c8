/*
 * Holds one pause reason for a stretch of real time: TryBegin pushes it and sets the end, OnFrame
 * pops it once that end has passed, and OnDisable pops it if the component goes first.
 */
#include "Battle/Feedback/CombatHitStop.h"

#include <algorithm>

#include "Core/BattleGameplayPause.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr double Cooldown = 0.09;  // from one beginning to the next

SceneState<Ref<CombatHitStop>> s_current;

}  // namespace

void CombatHitStop::TryBegin(float realSeconds) {
    using namespace BattleGameplayPause;
    if (realSeconds <= 0.0f || (IsFrozen() && !HasReason(Reason::CombatHitStop))) return;
    Ref<CombatHitStop>& stop = *s_current;
    if (!stop) stop = SceneNode::Create("CombatHitStop").Add<CombatHitStop>();

    const double now = Clock::RealNow();
    if (now < stop->_nextAt) return;
    stop->_nextAt = now + Cooldown;
    // A shorter stop never cuts a longer one: with 0.05 s left, a new 0.03 s changes nothing.
    stop->_endsAt = std::max(stop->_endsAt, now + realSeconds);
    stop->_holds = true;
    Push(Reason::CombatHitStop);
}

void CombatHitStop::OnFrame() {
    if (_holds && Clock::RealNow() >= _endsAt) End();
}

void CombatHitStop::OnDisable() {
    if (_holds) End();
}

void CombatHitStop::End() {
    _holds = false;
    BattleGameplayPause::Pop(BattleGameplayPause::CombatHitStop);
}
