// Where a text or another content lies in its rectangle.
#pragma once

#include <cstdint>

#include "Engine/Base/Math.h"

// clang-format off
enum class Alignment : uint8_t {
    TopLeft,    TopCenter,    TopRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    BottomLeft, BottomCenter, BottomRight,
};
// clang-format on

// How much of the free room lies before the content: x from the left, y from the top; 0, 0.5 or 1.
constexpr Vector2 ShareBefore(Alignment alignment) {
    const int place = static_cast<int>(alignment);
    return {static_cast<float>(place % 3) * 0.5f, static_cast<float>(place / 3) * 0.5f};
}
