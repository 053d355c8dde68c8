/*
 * Converts colours from hue, saturation and value, and to and from hexadecimal text.
 */
#include "Engine/Base/Colors.h"

#include <fmt/format.h>

#include <charconv>

namespace Colors {

Color FromHsv(float hue, float saturation, float value) {
    // Six sectors around the colour circle; in each, one channel stays at value, one at low, and
    // the third rises or falls. Hue 0.5 with full saturation and value gives sector 3 and fraction
    // 0, so falling is 1 and the result (0, 1, 1).
    const float sector = Math::Repeat(hue, 1.0f) * 6.0f;
    const float fraction = sector - std::floor(sector);
    const float low = value * (1.0f - saturation);
    const float falling = value * (1.0f - saturation * fraction);
    const float rising = value * (1.0f - saturation * (1.0f - fraction));
    switch (static_cast<int>(sector)) {
        case 0: return {value, rising, low};
        case 1: return {falling, value, low};
        case 2: return {low, value, rising};
        case 3: return {low, falling, value};
        case 4: return {rising, low, value};
        default: return {value, low, falling};
    }
}

Color Brighten(Color color, float towardWhite) { return Math::Lerp(color, Color::White, towardWhite); }

std::string ToHex(Color color) {
    return fmt::format("{:02X}{:02X}{:02X}", ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

std::optional<Color> FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t rgb = 0;
    const auto [last, problem] = std::from_chars(text.data(), text.data() + text.size(), rgb, 16);
    // from_chars stops quietly at the first character that is no digit and also takes shorter
    // numbers, so both the length and the end are checked.
    if (text.size() != 6 || problem != std::errc() || last != text.data() + text.size()) return std::nullopt;
    return FromRgb(rgb);
}

}  // namespace Colors
