// Stars that circle over the player's head while a stun lasts.
#pragma once

class SceneNode;

namespace PlayerStunnedStatusEffect {

void ApplyOrRefresh(SceneNode* player, float durationSec);

}  // namespace PlayerStunnedStatusEffect
