/*
 * Turns a shot's direction a little for each fixed stretch it has flown, away from a deflector
 * ahead of it. Deflectors register in a list that belongs to the scene and holds bare pointers, so
 * each must be removed before it goes away. Bend splits the flight into stretches, and BendOnce
 * works out a single turn.
 */
#include "Battle/Units/ShotDeflection.h"

#include <vector>

#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"

namespace {

constexpr float Stretch = 0.06f;         // units flown between two bends
constexpr float HeadingTowards = 0.35f;  // least dot product of the shot's direction and the one to the deflector
constexpr float BendShare = 0.65f;

SceneState<std::vector<const ShotDeflection::Deflector*>> s_deflectors;

}  // namespace

void ShotDeflection::Add(const Deflector* deflector) { s_deflectors->push_back(deflector); }

void ShotDeflection::Remove(const Deflector* deflector) { std::erase(*s_deflectors, deflector); }

ShotDeflection::ShotDeflection() : _strength(Random::Value()) {}

Vector2 ShotDeflection::Bend(Vector2 direction, Vector2 position, float distanceFlown) {
    if (s_deflectors->empty()) return direction;
    // With 0.05 left over and 0.10 flown, it bends twice, at points 0.09 and 0.03 behind the
    // position, and carries 0.03 on.
    for (_flown += distanceFlown; _flown >= Stretch; _flown -= Stretch) {
        direction = BendOnce(direction, position - direction * (_flown - Stretch));
    }
    return direction;
}

// Only one deflector acts: of those in reach the one that was added last.
Vector2 ShotDeflection::BendOnce(Vector2 direction, Vector2 position) const {
    for (size_t i = s_deflectors->size(); i-- > 0;) {
        const Deflector& deflector = *(*s_deflectors)[i];
        if (!deflector.unit || deflector.unit->IsDead() || deflector.unit->IsCharmAlly()) continue;
        const Vector2 way = deflector.unit->Node().Position() - position;
        const float distance = way.Length();
        if (distance < 0.01f || distance > deflector.radius) continue;
        const Vector2 towards = way / distance;
        // Leaves alone shots that pass by or fly away, more than about 70 degrees off the
        // deflector.
        if (Dot(direction, towards) < HeadingTowards) continue;

        Vector2 aside = towards.Perpendicular();
        // Takes the side the shot already leans to, so that it isn't pulled across the deflector.
        if (Dot(aside, direction) < 0.0f) aside = -aside;
        // Runs from 0 at the rim towards 1 at the centre. Halfway in, 45 degrees add 0.25 of the
        // sideways direction.
        const float closeness = (deflector.radius - distance) / deflector.radius;
        const Vector2 goal = (direction + aside * (deflector.maxDegrees / 90.0f * closeness)).Normalized();
        return (direction + (goal - direction) * (BendShare * _strength)).Normalized();
    }
    return direction;
}
