/*
 * Hands a monster's stun to the player's combat state, which is added to the node if it has none
 * yet.
 */
#include "Battle/Enemies/MonsterHitPlayer.h"

#include "Battle/Player/PlayerCombatState.h"
#include "Battle/Units/BattleUnit.h"

void MonsterHitPlayer::ApplyStun(BattleUnit& target, float rawSeconds) {
    if (!target.IsPlayer() || rawSeconds <= 0.0f) return;
    target.Node().GetOrAdd<PlayerCombatState>().ApplyStun(rawSeconds, DamageElement::None);
}
