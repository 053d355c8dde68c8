/*
 * Chooses whom a monster attacks and passes its hits on. Turrets and minions are kept in two scene
 * lists, while the player is handed in by the caller and may be null. Both searches for the
 * nearest share one routine and differ in range and in the extra condition. A target can die
 * between being chosen and being struck, so the damage call tests it again.
 */
#include "Battle/Units/BattlePlayerSideThreatQueries.h"

#include <limits>

#include "Battle/Units/UnitList.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Physics/Collider.h"

namespace {

struct Summons {
    UnitList turrets, minions;
};
SceneState<Summons> s_summons;

// The nearest living threat that `qualifies`, within the range around a point.
template <class Qualifies>
BattleUnit* FindNearest(Vector2 from, float maxSqrDistance, BattleUnit* player, Qualifies qualifies) {
    // The range shrinks with each find and equal distances are refused, so the order of the calls
    // below decides ties. With a squared range of 36, a player at distance 4 lowers it to 16, a
    // turret at 4 is refused, and a minion at 3 wins.
    BattleUnit* nearest = nullptr;
    const auto consider = [&](BattleUnit& unit) {
        const float distance = SqrDistance(unit.Node().Position(), from);
        // The condition comes last because it may measure the distance between colliders.
        if (distance >= maxSqrDistance || unit.IsDead() || !qualifies(unit)) return;
        maxSqrDistance = distance;
        nearest = &unit;
    };
    if (player) consider(*player);
    s_summons->turrets.ForEach(consider);
    s_summons->minions.ForEach(consider);
    return nearest;
}

}  // namespace

void BattlePlayerSideThreatQueries::RegisterTurret(BattleUnit* turret) { s_summons->turrets.Add(turret); }

void BattlePlayerSideThreatQueries::RegisterMinion(BattleUnit* minion) { s_summons->minions.Add(minion); }

// Visits summons only and doesn't test whether they are dead; callers who need the player add it
// themselves.
void BattlePlayerSideThreatQueries::ForEachRegisteredThreat(const std::function<void(BattleUnit&)>& action) {
    s_summons->turrets.ForEach(action);
    s_summons->minions.ForEach(action);
}

bool BattlePlayerSideThreatQueries::IsThreatAlive(const BattleUnit* target) {
    // Goes by the unit's kind, so a charmed monster isn't a threat in this sense although it
    // fights for the player.
    return target && (target->IsPlayer() || target->IsPlayerSummon()) && !target->IsDead();
}

BattleUnit* BattlePlayerSideThreatQueries::FindNearestThreatTarget(Vector2 from, float maxRange, BattleUnit* player) {
    return FindNearest(from, maxRange * maxRange, player, [](const BattleUnit&) { return true; });
}

bool BattlePlayerSideThreatQueries::IsInPhysicalContact(const Collider* selfHitbox, const BattleUnit* target,
                                                        float slack) {
    if (!selfHitbox || !target) return false;
    if (const auto* body = target->Node().GetInChildren<Collider>()) return selfHitbox->DistanceTo(*body) <= slack;
    // A target without a collider is treated as a point: with a slack of 0.5 the two positions may
    // lie at most 0.5 apart.
    return SqrDistance(target->Node().Position(), selfHitbox->Node().Position()) <= slack * slack;
}

BattleUnit* BattlePlayerSideThreatQueries::FindNearestThreatInContact(const Collider* selfHitbox, BattleUnit* player,
                                                                      float slack) {
    if (!selfHitbox) return nullptr;
    // No range limits this search, only the contact does. Among several that touch, the nearest is
    // judged by node positions and not by the gap between the shapes.
    return FindNearest(selfHitbox->Node().Position(), std::numeric_limits<float>::max(), player,
                       [&](const BattleUnit& unit) { return IsInPhysicalContact(selfHitbox, &unit, slack); });
}

bool BattlePlayerSideThreatQueries::TryApplyThreatDamage(BattleUnit* target, float amount, DamageType damageType,
                                                         SceneNode* attacker, DamageElement element) {
    // The order matters: an amount of zero or less never reaches the unit, and IsThreatAlive rules
    // out null before the target is used.
    return amount > 0.0f && IsThreatAlive(target) && target->TakeThreatDamage(amount, damageType, element, attacker);
}
