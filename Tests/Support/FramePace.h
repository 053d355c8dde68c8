// How long frames take: steady, as on a machine that keeps up, or uneven, as on a phone with other things to do.
#pragma once

#include <optional>

#include "Engine/Base/Random.h"

class FramePace {
public:
    explicit FramePace(double perSecond) : _steady(1.0 / perSecond) {}

    // Frames of 8 to 50 ms, and now and then one of 200. The same seed gives the same ones.
    static FramePace Uneven(uint32_t seed) {
        FramePace pace(60.0);
        pace._chance.emplace(seed);
        return pace;
    }

    double NextFrame() {  // seconds
        constexpr double Shortest = 0.008, Longest = 0.05, Hitch = 0.2;
        constexpr int HitchOneIn = 200;
        if (!_chance) return _steady;
        if (_chance->Next(HitchOneIn) == 0) return Hitch;
        return Shortest + (Longest - Shortest) * _chance->NextFloat();
    }

private:
    double _steady;
    std::optional<SeededRandom> _chance;
};
