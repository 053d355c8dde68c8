// A monster's stun reaches the player; summons are never stunned.
#pragma once

class BattleUnit;

namespace MonsterHitPlayer {

void ApplyStun(BattleUnit& target, float rawSeconds);  // nothing for 0 seconds and for others than the player

}  // namespace MonsterHitPlayer
