#include "Engine/Base/Math.h"

namespace Math {

namespace {

// The slope at a grid point: one of 256 directions, picked by a hash of the point.
Vector2 SlopeAt(uint32_t x, uint32_t y) {
    uint32_t h = x * 0x85EBCA6Bu ^ y * 0xC2B2AE35u;
    h = (h ^ (h >> 15)) * 0x2C1B3C6Du;
    h ^= h >> 13;
    return DirectionOf(static_cast<float>(h & 255) * (360.0f / 256.0f));
}

float Ease(float t) { return t * t * t * (t * (t * 6.0f - 15.0f) + 10.0f); }

}  // namespace

float Noise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    const float fx = x - left, fy = y - bottom;
    const auto column = static_cast<uint32_t>(ToInt(left)), row = static_cast<uint32_t>(ToInt(bottom));
    const auto corner = [&](uint32_t dx, uint32_t dy) {
        return Dot(SlopeAt(column + dx, row + dy), {fx - static_cast<float>(dx), fy - static_cast<float>(dy)});
    };
    const float below = LerpUnclamped(corner(0, 0), corner(1, 0), Ease(fx));
    const float above = LerpUnclamped(corner(0, 1), corner(1, 1), Ease(fx));
    constexpr float Highest = 0.70710678f;  // all four slopes pointing at the middle of the cell
    return Clamp01(0.5f + 0.5f * LerpUnclamped(below, above, Ease(fy)) / Highest);
}

}  // namespace Math
