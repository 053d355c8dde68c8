// Whom monsters attack: the player and the player's turrets and minions. At equal distance the player comes first, then
// turrets, then minions, the newest first. Summons are forgotten when they are gone, all of them with the scene.
#pragma once

#include "Battle/Units/BattleUnit.h"

class Collider;

namespace BattlePlayerSideThreatQueries {

void RegisterTurret(BattleUnit* turret);
void RegisterMinion(BattleUnit* minion);
void ForEachRegisteredThreat(const std::function<void(BattleUnit&)>& action);

bool IsThreatAlive(const BattleUnit* target);  // on the player's side, and not dead

// The nearest living one that is strictly closer than the range.
BattleUnit* FindNearestThreatTarget(Vector2 from, float maxRange, BattleUnit* player);
// Touching: the shapes overlap, or lie no farther apart than the slack.
bool IsInPhysicalContact(const Collider* selfHitbox, const BattleUnit* target, float slack);
BattleUnit* FindNearestThreatInContact(const Collider* selfHitbox, BattleUnit* player, float slack);

// A monster's hit. False when it missed or nobody was there to take it.
bool TryApplyThreatDamage(BattleUnit* target, float amount, DamageType damageType, SceneNode* attacker,
                          DamageElement element);

}  // namespace BattlePlayerSideThreatQueries
