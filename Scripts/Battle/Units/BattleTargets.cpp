/*
 * Turns the colliders that a physics query finds into units to strike. The shape searches differ
 * only in their query; they all end in Among, which finds the unit behind each collider, leaves
 * out repeats and spared units, and keeps the order in which the colliders came.
 */
#include "Battle/Units/BattleTargets.h"

#include <utility>

bool BattleTargets::IsSpared(const BattleUnit& unit, Spare spare) {
    if (unit.IsDead() || unit.IsPlayer()) return true;
    // The overloaded & gives a bool and binds tighter than &&, so the flag is tested before the
    // unit is asked.
    if (spare & Spare::Summons && unit.IsPlayerSummon()) return true;
    if (spare & Spare::Crystals && unit.UnitKind() == BattleUnit::Kind::Crystal) return true;
    if (spare & Spare::Charmed && unit.IsCharmAlly()) return true;
    return spare & Spare::Hidden && unit.IsPassedByProjectiles();
}

std::vector<BattleUnit*> BattleTargets::Among(std::span<Collider* const> colliders, Spare spare) {
    static uint32_t s_search = 0;
    // Each search gets its own number. Counting up before use makes the first one 1, as units
    // start with 0 and would otherwise pass for already found.
    ++s_search;
    std::vector<BattleUnit*> units;
    units.reserve(colliders.size());
    for (const Collider* collider : colliders) {
        if (collider->IsTrigger()) continue;
        BattleUnit* unit = BattleUnits::Of(collider);
        // Marks the unit while testing it. In search 7 a unit's first solid collider swaps an
        // older number for 7 and goes on; its second finds 7 and is skipped.
        if (!unit || std::exchange(unit->lastSearch, s_search) == s_search || IsSpared(*unit, spare)) continue;
        units.push_back(unit);
    }
    return units;
}

std::vector<BattleUnit*> BattleTargets::InCircle(Vector2 center, float radius, Spare spare) {
    return Among(Physics::OverlapCircle(center, radius), spare);
}

std::vector<BattleUnit*> BattleTargets::InBox(Vector2 center, Vector2 size, float degrees, Spare spare) {
    return Among(Physics::OverlapBox(center, size, degrees), spare);
}

std::vector<BattleUnit*> BattleTargets::AlongLine(Vector2 from, Vector2 to, Spare spare) {
    std::vector<Collider*> crossed;
    for (const Hit& hit : Physics::Line(from, to)) crossed.push_back(hit.collider);
    return Among(crossed, spare);
}

std::vector<BattleUnit*> BattleTargets::AlongSweep(Vector2 from, Vector2 to, float radius, Spare spare) {
    return Among(Physics::SweepCircle(from, to, radius), spare);
}
