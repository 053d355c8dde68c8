/*
 * Works out how a floating number looks at a given time: its scale, spacing, speed factor and
 * opacity, all from its kind's row in one table. Nothing is remembered between calls, so the
 * caller keeps the timer and passes the same spec to each function. FadeStart links them, as
 * fading and the shrinking of a held peak both begin there.
 */
#include "Battle/Feedback/DamageFloatMotion.h"

#include <algorithm>
#include <array>

namespace {

constexpr float NumberSpacing = 8.0f, WordSpacing = 3.0f;

// By kind. The order of values is that of DamageFloatSpec.
constexpr std::array<DamageFloatSpec, 7> Specs = {{
    {0.94f, {0, 2.55f}, 0, 0.78f, 1.14f, 0.04f, 0.9f, true, 0.28f, 0.38f, NumberSpacing, NumberSpacing, 0, 0.26f},
    {0.92f, {0, 3.2f}, 0, 0.32f, 1.82f, 0.016f, 1.08f, true, 0.26f, 0.38f, NumberSpacing, NumberSpacing, 0, 0.32f},
    {1.1f, {0, 1.35f}, 11, 0.42f, 1.92f, 0.05f, 1.15f, true, 0.22f, 0.48f, 0, 18, 0.18f, 0.3f},
    {0.7f, {1.25f, -0.95f}, 0, 0.9f, 1.06f, 0.045f, 0.8f, false, 0, 0, WordSpacing, WordSpacing, 0, 0.2f},
    {0.96f, {0, 2.35f}, 0, 0.72f, 1.22f, 0.04f, 0.88f, true, 0.26f, 0.4f, NumberSpacing, NumberSpacing, 0, 0.26f},
    {0.96f, {0, 1.35f}, 0, 0.8f, 1.18f, 0.05f, 0.9f, true, 0.22f, 0.42f, 0, 0, 0, 0.28f},
    {0.94f, {0, 1.85f}, 0, 0.78f, 1.16f, 0.045f, 0.92f, true, 0.26f, 0.38f, NumberSpacing, NumberSpacing, 0, 0.26f},
}};

constexpr float FanFromDeg = 155.0f, ZoneDeg = 26.0f;

float EaseOutQuad(float t) {
    const float rest = 1.0f - Math::Clamp01(t);
    return 1.0f - rest * rest;
}
float EaseOutCubic(float t) {
    const float rest = 1.0f - Math::Clamp01(t);
    return 1.0f - rest * rest * rest;
}

}  // namespace

// The kind is the index, unchecked, so each kind needs a row at its own number.
const DamageFloatSpec& DamageFloatMotion::Spec(DamageFloatKind kind) { return Specs[static_cast<size_t>(kind)]; }

int DamageFloatMotion::DisplayAmount(float amount) { return amount > 0.0f ? std::max(Math::RoundToInt(amount), 1) : 0; }

float DamageFloatMotion::FadeStart(const DamageFloatSpec& spec) {
    const float settled = spec.RiseDuration + spec.HangDuration;
    if (settled > 0.001f) return settled;
    // Reached by kinds that neither rise nor hang: Miss fades from 0.045 + 0.08 = 0.125 s.
    return spec.HoldPeak ? spec.Life * 0.42f : spec.PopPeakAt + 0.08f;
}

float DamageFloatMotion::VelocityMul(float timer, const DamageFloatSpec& spec) {
    // A kind without a rise drifts all its life; the others stop at once when the rise ends.
    return spec.RiseDuration <= 0.0f || timer < spec.RiseDuration ? 1.0f : 0.0f;
}

float DamageFloatMotion::ScaleAt(float timer, const DamageFloatSpec& spec) {
    if (timer < spec.PopPeakAt) {
        return Math::Lerp(spec.PopStartScale, spec.PeakScale, EaseOutCubic(timer / spec.PopPeakAt));
    }
    // Until then the easing clamps to 0 and the peak stays: Normal holds 1.14 from 0.04 s to 0.66
    // s, then shrinks to 0.9 at 0.94 s.
    const float shrinkAt = spec.HoldPeak ? FadeStart(spec) : spec.PopPeakAt;
    return Math::Lerp(spec.PeakScale, spec.EndScale, EaseOutQuad((timer - shrinkAt) / (spec.Life - shrinkAt)));
}

float DamageFloatMotion::SpacingAt(float timer, const DamageFloatSpec& spec) {
    // Also keeps the division below from a zero duration.
    if (spec.SpacingExpandDuration <= 0.0f) return spec.SpacingStart;
    return Math::Lerp(spec.SpacingStart, spec.SpacingEnd, EaseOutQuad(timer / spec.SpacingExpandDuration));
}

float DamageFloatMotion::ComputeAlpha(float timer, const DamageFloatSpec& spec) {
    const float fadeStart = FadeStart(spec);
    // Life must exceed the fade's start, as it does in each row, or this divides by zero or less.
    const float rest = 1.0f - Math::Clamp01((timer - fadeStart) / (spec.Life - fadeStart));
    return rest * rest;
}

Vector2 DamageFloatFan::ZoneDirection(int zone) {
    // The half aims at the middle of a zone: zone 0 at 142 degrees, zone 2 straight up at 90, zone
    // 4 at 38.
    return Math::DirectionOf(FanFromDeg - ZoneDeg * (static_cast<float>(zone) + 0.5f));
}
