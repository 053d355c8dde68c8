/*
 * Draws numbers from a 64-bit state that steps by a constant and is mixed down to 32 bits. The
 * functions of Random share one generator, seeded by random_device until Seed replaces it, so the
 * order of calls decides what each one gets.
 */
#include "Engine/Base/Random.h"

#include <algorithm>
#include <random>

namespace {

SeededRandom& Shared() {
    static SeededRandom s_generator{std::random_device{}()};
    return s_generator;
}

}  // namespace

SeededRandom::SeededRandom(uint32_t seed) : _state(seed) {}

// SplitMix64: every seed, 0 included, starts a sequence of its own.
uint32_t SeededRandom::NextBits() {
    uint64_t z = _state += 0x9E3779B97F4A7C15u;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return static_cast<uint32_t>((z ^ (z >> 31)) >> 32);
}

int SeededRandom::Next(int n) { return Next(0, n); }

int SeededRandom::Next(int low, int high) {
    if (high <= low) return low;
    // Scales 32 random bits to the count and keeps the upper half: with 6 values, 0x80000000 gives
    // 3. The difference is taken in 64 bits because it can exceed an int.
    const auto count = static_cast<uint64_t>(static_cast<int64_t>(high) - low);
    return static_cast<int>(low + static_cast<int64_t>((NextBits() * count) >> 32));
}

// A float holds 24 bits exactly, so the largest result stays below 1.
float SeededRandom::NextFloat() { return static_cast<float>(NextBits() >> 8) * 0x1p-24f; }

namespace Random {

void Seed(uint32_t seed) { Shared() = SeededRandom(seed); }

float Value() {
    constexpr uint32_t Steps = (1u << 24) - 1;
    return static_cast<float>(Shared().NextBits() >> 8) / static_cast<float>(Steps);
}

float Range(float low, float high) {
    const float value = low + (high - low) * Value();
    // Rounding can step past an end, and the ends may come in either order.
    return Math::Clamp(value, std::min(low, high), std::max(low, high));
}

int Range(int low, int high) { return Shared().Next(low, high); }

int RangeInclusive(int low, int high) {
    if (high <= low) return low;
    // The full int range counts 2^32 values; the product still fits 64 bits.
    const auto count = static_cast<uint64_t>(static_cast<int64_t>(high) - low) + 1;
    return static_cast<int>(low + static_cast<int64_t>((Shared().NextBits() * count) >> 32));
}

Vector2 InsideUnitCircle() {
    const float angle = Value() * 360.0f;
    return Math::DirectionOf(angle) * std::sqrt(Value());  // the root spreads the points evenly over the area
}

// Value can reach 1, which would let Chance(1) fail.
bool Chance(float probability) { return Shared().NextFloat() < probability; }

}  // namespace Random
