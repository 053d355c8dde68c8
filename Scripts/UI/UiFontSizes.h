// The smallest font sizes at which interface texts stay legible.
#pragma once

namespace UiFontSizes {

inline constexpr float Smallest = 14.7f;
inline constexpr float SecondSmallest = 15.75f;
inline constexpr float ReadabilityBump = 1.05f;  // screens enlarge a size by this factor

inline constexpr int SmallestPx = 15;
inline constexpr int SecondSmallestPx = 16;

}  // namespace UiFontSizes
