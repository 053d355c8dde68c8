// Questions about what is where. Answers hold solid colliders and triggers alike, never switched-off ones, each
// once; touching counts. Positions set earlier in the same frame are seen.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Engine/Physics/Collider.h"

struct Hit {
    Collider* collider = nullptr;
    float distance = 0.0f;  // along the line or the movement
    Vector2 point;          // of the surface; the start when that lies inside
    Vector2 normal;         // out of the surface
};

namespace Physics {

// Oldest collider first.
std::vector<Collider*> OverlapCircle(Vector2 center, float radius);
int OverlapCircle(Vector2 center, float radius, std::span<Collider*> found);  // the oldest, as many as fit
std::vector<Collider*> OverlapBox(Vector2 center, Vector2 size, float degrees = 0.0f);
std::vector<Collider*> SweepCircle(Vector2 from, Vector2 to, float radius);  // all that it touches on its way

// Every collider crossed, nearest first. One that contains the start is reported at distance 0; one whose surface
// the start lies on is left out when the line leads away from it.
std::vector<Hit> Line(Vector2 from, Vector2 to);
std::vector<Hit> LineThroughFixed(Vector2 from, Vector2 to);  // walls, not units: a crowd costs nothing

// Moves the collider's own shape along a vector: the nearest solid ones in its way, as many as fit, itself left out.
// What it touches or overlaps already counts, at distance 0, only when the movement leads deeper into it, so that nobody
// is locked in; what it would merely slide along does not count.
inline constexpr int MaxCastHits = 24;  // what callers make room for
int Cast(const Collider& shape, Vector2 movement, std::span<Hit> found);
// Whether this one collider is in the way, solid or not. Costs the same however many others are around.
std::optional<Hit> CastAgainst(const Collider& shape, Vector2 movement, Collider& other);

}  // namespace Physics
