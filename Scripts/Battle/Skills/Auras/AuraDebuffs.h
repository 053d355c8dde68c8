// The signs over enemies inside the player's area auras. Frost also tints the body.
#pragma once

#include "Battle/Units/BattleUnit.h"

class SpriteView;

namespace AuraDebuffs {

// Called in every frame while the aura reaches the unit. Soon after the last call the sign goes by itself.
void ShowCurse(BattleUnit& unit);
void ShowFrost(BattleUnit& unit);
void HideCurse(BattleUnit& unit);
void HideFrost(BattleUnit& unit);
const SpriteView* FrostSignOf(const SceneNode& unit);  // none without frost

}  // namespace AuraDebuffs
