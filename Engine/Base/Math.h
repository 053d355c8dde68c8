// Small value types and the arithmetic of the game: vectors, colours, rectangles, and the one helper each for
// rounding, clamping and blending. Everything is single precision and computed in the written order, because
// balance numbers must come out the same on every machine.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

struct Vector2 {
    float x = 0.0f, y = 0.0f;

    constexpr Vector2() = default;
    constexpr Vector2(float px, float py) : x(px), y(py) {}

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float f) { return *this = *this * f; }
    constexpr Vector2& operator/=(float f) { return *this = *this / f; }
    constexpr bool operator==(const Vector2&) const = default;

    constexpr float SqrLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SqrLength()); }
    // A zero vector stays zero.
    Vector2 Normalized() const { return NormalizedOr({}); }
    // `otherwise` when the vector is no longer than `shortest`.
    Vector2 NormalizedOr(Vector2 otherwise, float shortest = 1e-5f) const {
        const float length = Length();
        return length > shortest ? Vector2{x / length, y / length} : otherwise;
    }
    constexpr Vector2 Perpendicular() const { return {-y, x}; }  // a quarter turn counter-clockwise
};
constexpr Vector2 operator*(float f, Vector2 v) { return v * f; }
constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
constexpr float SqrDistance(Vector2 a, Vector2 b) { return (a - b).SqrLength(); }

// Of each coordinate by itself.
namespace Math {
constexpr Vector2 Min(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
constexpr Vector2 Max(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
}  // namespace Math

struct Vector3 {
    float x = 0.0f, y = 0.0f, z = 0.0f;

    constexpr Vector3() = default;
    constexpr Vector3(float px, float py, float pz) : x(px), y(py), z(pz) {}
    constexpr Vector3(Vector2 v, float pz = 0.0f) : x(v.x), y(v.y), z(pz) {}
    constexpr operator Vector2() const { return {x, y}; }  // the game plane

    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vector3&) const = default;
    // No Length() on purpose, for it would include z. Distance(a, b) measures x and y alone.
};

// Red, green, blue, alpha as floats. Tints may exceed 1: they are clamped only at output.
struct Color {
    float r = 1.0f, g = 1.0f, b = 1.0f, a = 1.0f;

    constexpr Color() = default;
    constexpr Color(float pr, float pg, float pb, float pa = 1.0f) : r(pr), g(pg), b(pb), a(pa) {}
    static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
        return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
    }

    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr bool operator==(const Color&) const = default;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    static const Color White, Black, Clear;
};
inline constexpr Color Color::White{1.0f, 1.0f, 1.0f, 1.0f};
inline constexpr Color Color::Black{0.0f, 0.0f, 0.0f, 1.0f};
inline constexpr Color Color::Clear{0.0f, 0.0f, 0.0f, 0.0f};

// Half-open: the lower edges belong to the rectangle, the upper ones don't.
struct Rect {
    float x = 0.0f, y = 0.0f, width = 0.0f, height = 0.0f;

    static constexpr Rect FromMinMax(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    constexpr bool Overlaps(const Rect& o) const {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    constexpr Rect Including(const Rect& o) const {
        return FromMinMax(Math::Min(Min(), o.Min()), Math::Max(Max(), o.Max()));
    }
    constexpr Rect CutTo(const Rect& o) const {
        const Vector2 min = Math::Max(Min(), o.Min());
        return FromMinMax(min, Math::Max(min, Math::Min(Max(), o.Max())));
    }
    constexpr Rect GrownBy(Vector2 by) const { return {x - by.x, y - by.y, width + 2.0f * by.x, height + 2.0f * by.y}; }
    constexpr bool operator==(const Rect&) const = default;
};

// An axis-aligned box around something in the world; inclusive on all sides.
struct Bounds {
    Vector2 min, max;

    static constexpr Bounds Around(Vector2 a, Vector2 b) { return {Math::Min(a, b), Math::Max(a, b)}; }
    constexpr Vector2 Center() const { return (min + max) * 0.5f; }
    constexpr Vector2 Size() const { return max - min; }
    constexpr bool Contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x <= max.x && p.y <= max.y; }
    constexpr bool Overlaps(const Bounds& o) const {
        return min.x <= o.max.x && o.min.x <= max.x && min.y <= o.max.y && o.min.y <= max.y;
    }
    constexpr Bounds Including(Vector2 p) const { return {Math::Min(min, p), Math::Max(max, p)}; }
    constexpr Bounds Including(const Bounds& o) const { return {Math::Min(min, o.min), Math::Max(max, o.max)}; }
    constexpr Bounds CutTo(const Bounds& o) const { return {Math::Max(min, o.min), Math::Min(max, o.max)}; }
    constexpr Bounds GrownBy(Vector2 by) const { return {min - by, max + by}; }
};

namespace Math {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegToRad = Pi / 180.0f;
inline constexpr float RadToDeg = 180.0f / Pi;

template <class T>
constexpr T Clamp(T value, T low, T high) {
    return value < low ? low : value > high ? high : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0.0f, 1.0f); }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Color Lerp(Color a, Color b, float t) {
    const float f = Clamp01(t);
    return {a.r + (b.r - a.r) * f, a.g + (b.g - a.g) * f, a.b + (b.b - a.b) * f, a.a + (b.a - a.a) * f};
}
constexpr float InverseLerp(float a, float b, float value) { return a == b ? 0.0f : Clamp01((value - a) / (b - a)); }
constexpr float SmoothStep(float from, float to, float t) {
    const float f = Clamp01(t);
    return from + (to - from) * (f * f * (3.0f - 2.0f * f));
}
inline float MoveTowards(float from, float to, float maxStep) {
    return std::fabs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}
inline Vector2 MoveTowards(Vector2 from, Vector2 to, float maxStep) {
    const float distance = Distance(from, to);
    return distance <= maxStep || distance == 0.0f ? to : from + (to - from) / distance * maxStep;
}
// Shortened to a length when it is longer.
inline Vector2 ClampLength(Vector2 v, float maxLength) {
    return v.SqrLength() > maxLength * maxLength ? v.Normalized() * maxLength : v;
}
// Always in [0, length).
inline float Repeat(float value, float length) {
    const float rest = value - std::floor(value / length) * length;
    return rest > 0.0f && rest < length ? rest : 0.0f;  // rounding can reach the length itself
}

// Float to integer without undefined behaviour: out-of-range values saturate, NaN becomes 0. Truncates toward zero.
constexpr int ToInt(float value) {
    if (value != value) return 0;
    if (value >= 2147483648.0f) return 2147483647;
    if (value <= -2147483648.0f) return -2147483647 - 1;
    return static_cast<int>(value);
}
// A sum that stops at the ends of the range instead of overflowing: for numbers that were read from a file.
constexpr int AddSaturated(int a, int b) {
    constexpr int64_t Highest = 2147483647;
    return static_cast<int>(Clamp<int64_t>(int64_t{a} + b, -Highest - 1, Highest));
}
// Counts, prices and rewards: half to even.
inline int RoundToInt(float value) { return ToInt(std::nearbyint(value)); }
inline int FloorToInt(float value) { return ToInt(std::floor(value)); }
inline int CeilToInt(float value) { return ToInt(std::ceil(value)); }

// Degrees from one direction to another, −180 to 180, counter-clockwise positive.
inline float SignedAngle(Vector2 from, Vector2 to) { return std::atan2(Cross(from, to), Dot(from, to)) * RadToDeg; }
// The shortest turn from one angle to another, −180 to 180 degrees.
inline float DeltaAngle(float from, float to) {
    const float turn = Repeat(to - from, 360.0f);
    return turn > 180.0f ? turn - 360.0f : turn;
}
inline float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }
// Degrees of a direction, counter-clockwise from +x.
inline float AngleOf(Vector2 direction) { return std::atan2(direction.y, direction.x) * RadToDeg; }
inline Vector2 DirectionOf(float degrees) { return {std::cos(degrees * DegToRad), std::sin(degrees * DegToRad)}; }
inline Vector2 Rotate(Vector2 v, float degrees) {
    const Vector2 d = DirectionOf(degrees);
    return {v.x * d.x - v.y * d.y, v.x * d.y + v.y * d.x};
}
// Turns a direction towards another by at most so many degrees.
inline Vector2 RotateTowards(Vector2 from, Vector2 to, float maxDegrees) {
    return Rotate(from, Clamp(SignedAngle(from, to), -maxDegrees, maxDegrees));
}

// The point of a segment that is nearest to another point.
constexpr Vector2 NearestOnSegment(Vector2 point, Vector2 a, Vector2 b) {
    const Vector2 along = b - a;
    const float sqrLength = along.SqrLength();
    return sqrLength > 0.0f ? a + along * Clamp01(Dot(point - a, along) / sqrLength) : a;
}
inline float DistanceToSegment(Vector2 point, Vector2 a, Vector2 b) {
    return Distance(point, NearestOnSegment(point, a, b));
}

// Smooth 2D gradient noise in 0..1, the same everywhere and in every run.
float Noise(float x, float y);

}  // namespace Math
