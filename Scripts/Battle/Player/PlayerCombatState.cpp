#include "Battle/Player/PlayerCombatState.h"

#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/PlayerStunnedStatusEffect.h"
#include "Battle/Units/CombatMitigation.h"
#include "Engine/Scene/SceneNode.h"

namespace {

// Seconds after a stun without another one. Otherwise a few monsters that stun with every hit would hold the player for
// ever.
constexpr double StunPause = 1.0;

}  // namespace

float PlayerCombatState::ResolveControlDuration(float rawSeconds, ControlEffectKind kind, DamageElement element) const {
    return CombatMitigation::MitigatePlayerControlDuration(rawSeconds, kind, element,
                                                           _stats ? _stats->Totals().TotalResist : 0.0f,
                                                           _stats ? _stats->TotalDebuffBurdenReduction() : 0.0f);
}

void PlayerCombatState::ApplyStun(float rawSeconds, DamageElement element) {
    const float seconds = ResolveControlDuration(rawSeconds, ControlEffectKind::Stun, element);
    const double now = Clock::Now();
    if (seconds <= 0.0f || now < _stunnedUntil + StunPause) return;
    _stunnedUntil = now + seconds;
    PlayerStunnedStatusEffect::ApplyOrRefresh(&Node(), seconds);
}
