/*
 * Shortens a push to what the map leaves free and teleports the body there. ClipWalkable first
 * picks a direction by the end point alone, then the way to it is sampled from the start, so that
 * a push stops in front of rock instead of landing behind it.
 */
#include "Battle/Units/CombatKnockback.h"

#include <algorithm>

#include "Battle/Map/BattleMap.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/SceneNode.h"

namespace {

Vector2 ClipAlongWalkableRay(Vector2 from, Vector2 delta, float spacing, const BattleMap& map) {
    if (delta.Length() < 0.00001f || !map.IsWalkableForMovement(from)) return {};
    // Rounds up, so that samples lie no farther apart than the spacing: 0.5 at 0.15 gives 4
    // samples, 0.125 apart.
    const int samples = std::max(Math::CeilToInt(delta.Length() / spacing), 1);
    Vector2 free;
    for (int i = 1; i <= samples; ++i) {
        const Vector2 sample = delta * (static_cast<float>(i) / static_cast<float>(samples));
        if (!map.IsWalkableForMovement(from + sample)) return free;
        free = sample;
    }
    return delta;
}

}  // namespace

bool CombatKnockback::ApplyDisplacement(SceneNode* target, Vector2 dir, float dist, float probeSpacing) {
    auto* body = target ? target->Get<PhysicsBody>() : nullptr;
    if (!body || dist <= 0.001f) return false;
    const Vector2 direction = dir.SqrLength() > 0.000001f ? dir / dir.Length() : Vector2{1.0f, 0.0f};
    const Vector2 displacement = ClipWalkable(body->Position(), direction * dist, probeSpacing);
    if (displacement.SqrLength() < 1e-8f) return false;
    body->Teleport(body->Position() + displacement);
    return true;
}

Vector2 CombatKnockback::ClipWalkable(Vector2 from, Vector2 delta, float probeSpacing) {
    if (delta.SqrLength() < 1e-8f) return {};
    const BattleMap* map = BattleMapCache::Current();
    if (!map) return delta;
    // When neither axis ends on the floor, the delta stays as it was, and the ray below cuts it
    // off at the rock.
    if (!map->IsWalkableForMovement(from + delta)) {
        const Vector2 alongX{delta.x, 0.0f}, alongY{0.0f, delta.y};
        if (map->IsWalkableForMovement(from + alongX)) {
            delta = alongX;
        } else if (map->IsWalkableForMovement(from + alongY)) {
            delta = alongY;
        }
    }
    return ClipAlongWalkableRay(from, delta, probeSpacing, *map);
}
