// Finds room for a text among others, so that the numbers of many hits stay readable.
#pragma once

#include <span>

#include "Engine/Base/Math.h"

namespace FreePlace {

struct Taken {
    Bounds room;
    float age = 0.0f;  // the older, the sooner it may be covered
};

// How far to move a box until it lies free: outward or aside, as near as possible, within the view. Where there is no
// room, it covers what has been there longest.
Vector2 Find(const Bounds& wanted, Vector2 outward, const Bounds& view, std::span<const Taken> taken);

inline constexpr float FarthestWay = 4.4f;

}  // namespace FreePlace
