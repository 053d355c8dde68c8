// Laps around the shooter, which a shot, boomerang or black hole flies before it goes out: the effect of words with the
// letter x. The flying object holds the state and advances it in each frame.
#pragma once

#include <algorithm>

#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Engine/Scene/SceneNode.h"
#include "Word/RelicAdverbAuraDefs.h"

namespace RelicOrbitFlight {

inline constexpr float RadiusVersusAura = 0.9f;
inline constexpr float SmallestRadius = 0.25f;
inline constexpr float SlowestLinearSpeed = 10.0f, FastestLinearSpeed = 26.0f;
inline constexpr int CircleSteps = 16;  // in which a circle is searched for rock

inline float ResolveRadius(float scalePercent) {
    return (1.0f + std::max(0.0f, scalePercent)) * (RadiusVersusAura * RelicAdverbAuraDefs::BaseRadius);
}

inline float AngularSpeedDegPerSec(float linearSpeed, float radius) {
    return Math::Clamp(linearSpeed, SlowestLinearSpeed, FastestLinearSpeed) / std::max(SmallestRadius, radius) *
           Math::RadToDeg;
}

}  // namespace RelicOrbitFlight

struct RelicOrbitFlightState {
    int Laps = 0;  // none: doesn't circle
    float Radius = RelicOrbitFlight::SmallestRadius;
    float AngleDeg = 0.0f;  // around the owner
    float AccumulatedDeg = 0.0f;

    static RelicOrbitFlightState Create(int laps, float radius, Vector2 fromOwner) {
        return {.Laps = std::max(0, laps),
                .Radius = std::max(RelicOrbitFlight::SmallestRadius, radius),
                .AngleDeg = Math::AngleOf(fromOwner.NormalizedOr({1.0f, 0.0f}, 0.01f))};
    }
    // Without laps if there is rock anywhere on the circle or on the way to it: most shots would end there.
    static RelicOrbitFlightState CreateWhereFree(int laps, float radius, Vector2 fromOwner, const SceneNode& owner) {
        RelicOrbitFlightState orbit = Create(laps, radius, fromOwner);
        if (!orbit.IsWayFree(owner)) orbit.Laps = 0;
        return orbit;
    }
    bool IsWayFree(const SceneNode& owner) const {
        const Vector2 center = owner.Position();
        Vector2 from = center;
        for (int step = 0; step <= RelicOrbitFlight::CircleSteps; ++step) {
            const float angle = AngleDeg + 360.0f * static_cast<float>(step) / RelicOrbitFlight::CircleSteps;
            const Vector2 to = center + Math::DirectionOf(angle) * Radius;
            if (!ProjectileLinecastHelper::HasClearLineOfSight(from, to, &owner)) return false;
            from = to;
        }
        return true;
    }

    bool IsOrbiting() const { return Laps > 0 && AccumulatedDeg + 0.01f < static_cast<float>(Laps) * 360.0f; }
    // False once the last lap is flown; it may end a little beyond it.
    bool Advance(float linearSpeed, float dt) {
        if (!IsOrbiting()) return false;
        const float step = std::max(0.0f, dt) * RelicOrbitFlight::AngularSpeedDegPerSec(linearSpeed, Radius);
        AngleDeg += step;
        AccumulatedDeg += step;
        return IsOrbiting();
    }
    Vector2 WorldPosition(Vector2 ownerPos) const { return ownerPos + Math::DirectionOf(AngleDeg) * Radius; }
    Vector2 TangentDir() const { return Math::DirectionOf(AngleDeg + 90.0f); }
};
