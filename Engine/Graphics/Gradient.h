// Values that change over a line's length or a particle's life (0..1).
#pragma once

#include <initializer_list>
#include <vector>

#include "Engine/Base/Math.h"

// Colour keys and alpha keys apart, linear between keys.
struct Gradient {
    struct ColorKey {
        float time;
        Color color;
    };  // alpha is ignored
    struct AlphaKey {
        float time;
        float alpha;
    };

    Gradient() = default;
    Gradient(Color from, Color to);
    Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas);
    Color At(float time) const;

    std::vector<ColorKey> colors;  // by time; none = white
    std::vector<AlphaKey> alphas;  // by time; none = opaque
};

// Cubic between its keys.
struct Curve {
    struct Key {
        float time, value, inTangent = 0.0f, outTangent = 0.0f;
    };

    Curve() = default;
    static Curve Linear(float from, float to);
    static Curve Eased(std::initializer_list<Key> keys);  // flat tangents: eases in and out of every key
    static Curve Keys(std::vector<Key> keys);             // tangents as given
    float At(float time) const;

    std::vector<Key> keys;  // by time; none = 1
};
