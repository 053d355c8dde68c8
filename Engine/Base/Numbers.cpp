/*
 * Turns floats into text by way of their decimal digits, and text back into numbers. Formatting
 * takes the shortest text of a value apart, rounds it as a string of digits and prints the
 * decimals asked for, so binary arithmetic can't disturb a half. Parsing trims the text and
 * accepts it only when from_chars uses all of it.
 */
#include "Engine/Base/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "Engine/Base/Text.h"

namespace Numbers {

namespace {

constexpr int SureDigits = 6;  // digits of a float that are still exact after a few multiplications

// The shortest decimal text of a value, taken apart: ±0.d₁d₂d₃… × 10^Point.
struct Decimal {
    bool IsNegative = false;
    std::string Digits;
    int Point = 0;
};

Decimal TakeApart(float value) {
    char text[32];
    const auto end = std::to_chars(text, text + sizeof(text), std::fabs(value), std::chars_format::scientific).ptr;
    const char* const exponent = std::find(text, end, 'e');

    Decimal decimal;
    decimal.IsNegative = value < 0.0f;
    for (const char* c = text; c != exponent; ++c) {
        if (*c != '.') decimal.Digits.push_back(*c);
    }
    const char* power = exponent + 1;
    // from_chars takes a minus but no plus, and the exponent of 1 is written +00.
    if (*power == '+') ++power;
    std::from_chars(power, end, decimal.Point);
    // Scientific text has one digit before the point, a Decimal has none: 3.85e+00 becomes the
    // digits 385 with Point 1.
    decimal.Point += 1;
    return decimal;
}

// Keeps so many decimals; halves go away from zero.
void Round(Decimal& decimal, int decimals) {
    // Counts digits, not decimals. At 0 the first digit decides alone: 0.07 to one decimal keeps
    // nothing, rounds up and becomes 0.1. Below 0 the value is too small to round up.
    const int kept = decimal.Point + decimals;
    if (kept >= static_cast<int>(decimal.Digits.size())) return;
    const bool up = kept >= 0 && decimal.Digits[static_cast<size_t>(kept)] >= '5';
    decimal.Digits.resize(static_cast<size_t>(std::max(kept, 0)));
    if (!up) return;

    for (size_t i = decimal.Digits.size(); i-- > 0;) {
        if (decimal.Digits[i] != '9') {
            ++decimal.Digits[i];
            return;
        }
        decimal.Digits[i] = '0';
    }
    // No digit took the carry: 9.96 to one decimal turns 99 into 00, then into 100 with Point 2,
    // which prints as 10.0.
    decimal.Digits.insert(0, "1");
    ++decimal.Point;
}

std::string Print(const Decimal& decimal, int atLeast, int atMost) {
    const auto digitAt = [&](int i) {
        return i >= 0 && i < static_cast<int>(decimal.Digits.size()) ? decimal.Digits[static_cast<size_t>(i)] : '0';
    };
    std::string text;
    for (int i = 0; i < decimal.Point; ++i) text.push_back(digitAt(i));
    if (text.empty()) text = "0";

    std::string fraction;
    for (int i = 0; i < atMost; ++i) fraction.push_back(digitAt(decimal.Point + i));
    while (static_cast<int>(fraction.size()) > atLeast && fraction.back() == '0') fraction.pop_back();
    if (!fraction.empty()) text += "." + fraction;

    // Looks at the rounded text, since -0.04 to one decimal must give 0.0.
    const bool isZero = text.find_first_not_of("0.") == text.npos;
    return decimal.IsNegative && !isZero ? "-" + text : text;
}

std::string Format(float value, int atLeast, int atMost) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0.0f ? "Infinity" : "-Infinity";
    Decimal decimal = TakeApart(value);
    // A first rounding to six digits removes what arithmetic left behind: 3.8499997 becomes
    // 3.85000, then 3.9. It is skipped when the result keeps six digits or more, which it could
    // blunt.
    if (decimal.Point + atMost < SureDigits) Round(decimal, SureDigits - decimal.Point);
    Round(decimal, atMost);
    return Print(decimal, atLeast, atMost);
}

template <class T>
std::optional<T> Parse(std::string_view text) {
    const std::string trimmed = Text::Trim(text);
    const char* first = trimmed.data();
    const char* const end = first + trimmed.size();
    if (first != end && *first == '+') {
        ++first;
        // Without this, +-5 would pass as -5.
        if (first != end && *first == '-') return std::nullopt;
    }
    T value{};
    const auto [last, problem] = std::from_chars(first, end, value);
    return last == end && problem == std::errc() ? std::optional(value) : std::nullopt;
}

}  // namespace

std::string Fixed(float value, int decimals) { return Format(value, decimals, decimals); }
std::string UpTo(float value, int decimals) { return Format(value, 0, decimals); }

std::optional<int> ParseInt(std::string_view text) { return Parse<int>(text); }
std::optional<int64_t> ParseLong(std::string_view text) { return Parse<int64_t>(text); }
std::optional<float> ParseFloat(std::string_view text) {
    const std::optional<float> value = Parse<float>(text);
    return value && std::isfinite(*value) ? value : std::nullopt;
}

}  // namespace Numbers
