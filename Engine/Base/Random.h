// Chance. Random is the one generator that the whole game draws from, on the main thread; tests seed it.
// A SeededRandom is a generator of its own, for results that must repeat.
#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>

#include "Engine/Base/Math.h"

// Small, fast and the same on every machine.
class SeededRandom {
public:
    explicit SeededRandom(uint32_t seed);

    // 0 to n − 1; 0 when n is below 1.
    int Next(int n);
    // From low to below high; low when there is nothing between them.
    int Next(int low, int high);
    // At least 0 and below 1.
    float NextFloat();

    uint32_t NextBits();

private:
    uint64_t _state;
};

namespace Random {

void Seed(uint32_t seed);

// 0 to 1, both included.
float Value();
// Both ends included.
float Range(float low, float high);
// From low to below high; low when there is nothing between them.
int Range(int low, int high);
int RangeInclusive(int low, int high);
// Uniform over the disc of radius 1.
Vector2 InsideUnitCircle();
// True in this share of all cases: never for 0, always for 1.
bool Chance(float probability);

// Every order is equally likely.
template <class List>
void Shuffle(List& list) {
    for (size_t n = list.size(); n > 1; --n) {
        using std::swap;
        swap(list[n - 1], list[static_cast<size_t>(Range(0, static_cast<int>(n)))]);
    }
}

}  // namespace Random
