// What is done to colours besides multiplying them: blends, hue, hexadecimal texts.
// Math::Lerp blends all four channels.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Engine/Base/Math.h"

namespace Colors {

// 0xRRGGBB, opaque.
constexpr Color FromRgb(uint32_t rgb) { return Color::FromBytes((rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255); }
// Hue, saturation and value from 0 to 1; the hue wraps.
Color FromHsv(float hue, float saturation, float value);

// All four channels move towards white.
Color Brighten(Color color, float towardWhite);
// Red, green and blue times a factor, alpha stays.
constexpr Color Scale(Color color, float factor) {
    return {color.r * factor, color.g * factor, color.b * factor, color.a};
}
// How bright it looks, 0 to 1.
constexpr float Luminance(Color color) { return 0.299f * color.r + 0.587f * color.g + 0.114f * color.b; }

// A channel from 0 to 1 as 0 to 255, clamped and rounded.
inline int ToByte(float channel) { return Math::RoundToInt(Math::Clamp01(channel) * 255.0f); }
// "RRGGBB" in capitals, without "#".
std::string ToHex(Color color);
// "RRGGBB", with or without "#", in any case.
std::optional<Color> FromHex(std::string_view text);

}  // namespace Colors
