// Numbers as the player reads them, and back. Every text starts from the shortest decimal text of the 32-bit value
// and rounds that, halves away from zero: 3.85 shows as 3.9 although its binary value lies a hair below, and so does what
// a formula has made 3.8499997. Always a point, no grouping, never "-0".
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Numbers {

// Exactly n decimals: Fixed(2.5f, 2) is "2.50".
std::string Fixed(float value, int decimals);
// At most n decimals, without closing zeros ("0.#", "0.##"): UpTo(2.5f, 2) is "2.5", UpTo(3.0f, 1) is "3".
std::string UpTo(float value, int decimals);

// Whole numbers with an optional sign; white space around them is allowed, anything else gives none, and so does a
// number out of range.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);
// Decimal numbers with a point and an optional exponent; no infinities.
std::optional<float> ParseFloat(std::string_view text);

}  // namespace Numbers
