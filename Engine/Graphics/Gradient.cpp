/*
 * Evaluates colours and curves from lists of keys. Both At functions let Between find the two keys
 * around a moment, which needs ascending times; the Gradient constructor from key lists and
 * Curve::Keys sort for that.
 */
#include "Engine/Graphics/Gradient.h"

#include <algorithm>

namespace {

// The keys on both sides of a moment, and how far it is between them. Outside of all keys both are the same.
template <class Key>
struct Between {
    // Refers into the caller's vector, which must outlive this and stay unchanged.
    const Key& from;
    const Key& to;
    float t;

    Between(const std::vector<Key>& keys, float time) : Between(keys, Next(keys, time), time) {}

private:
    static size_t Next(const std::vector<Key>& keys, float time) {
        size_t next = 0;
        while (next < keys.size() && keys[next].time <= time) ++next;
        return next;
    }
    // The keys must not be empty, which both At functions check first. With keys at 0 and 1, time
    // 0.5 gives next = 1 and so both keys; time 1 gives next = 2 and the last key twice.
    Between(const std::vector<Key>& keys, size_t next, float time)
        : from(keys[next == 0 ? 0 : next - 1]),
          to(keys[std::min(next, keys.size() - 1)]),
          t(Math::InverseLerp(from.time, to.time, time)) {}
};

template <class Keys>
void SortByTime(Keys& keys) {
    // Stable, so that two keys at the same time keep their order and make a jump from the first to
    // the second.
    std::ranges::stable_sort(keys, {}, [](const auto& key) { return key.time; });
}

}  // namespace

Gradient::Gradient(Color from, Color to) : colors{{0.0f, from}, {1.0f, to}}, alphas{{0.0f, from.a}, {1.0f, to.a}} {}

Gradient::Gradient(std::vector<ColorKey> colorKeys, std::vector<AlphaKey> alphaKeys)
    : colors(std::move(colorKeys)), alphas(std::move(alphaKeys)) {
    SortByTime(colors);
    SortByTime(alphas);
}

Color Gradient::At(float time) const {
    Color color;
    if (!colors.empty()) {
        const Between between(colors, time);
        color = Math::Lerp(between.from.color, between.to.color, between.t);
    }
    // The alpha of the colour keys doesn't count; without alpha keys the result is opaque.
    color.a = 1.0f;
    if (!alphas.empty()) {
        const Between between(alphas, time);
        color.a = Math::Lerp(between.from.alpha, between.to.alpha, between.t);
    }
    return color;
}

Curve Curve::Linear(float from, float to) {
    const float slope = to - from;
    return Keys({{0.0f, from, slope, slope}, {1.0f, to, slope, slope}});
}

Curve Curve::Eased(std::initializer_list<Key> keys) {
    std::vector<Key> flat(keys);
    for (Key& key : flat) key.inTangent = key.outTangent = 0.0f;
    return Keys(std::move(flat));
}

Curve Curve::Keys(std::vector<Key> keys) {
    Curve curve;
    curve.keys = std::move(keys);
    SortByTime(curve.keys);
    return curve;
}

float Curve::At(float time) const {
    if (keys.empty()) return 1.0f;
    const Between between(keys, time);
    const float length = between.to.time - between.from.time;
    // Before the first key, after the last and with a single key, both are the same key: its value
    // is held.
    if (length <= 0.0f) return between.from.value;

    // Hermite: the values and slopes of both keys.
    const float t = between.t, t2 = t * t, t3 = t2 * t;
    // Tangents are slopes per unit of time while t runs from 0 to 1, hence the factor `length`.
    // With flat tangents from 0 to 1, t = 0.25 gives 0.1875 - 0.03125 = 0.15625.
    return between.from.value * (2.0f * t3 - 3.0f * t2 + 1.0f) +
           between.from.outTangent * length * (t3 - 2.0f * t2 + t) + between.to.value * (3.0f * t2 - 2.0f * t3) +
           between.to.inTangent * length * (t3 - t2);
}
