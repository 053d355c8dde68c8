/*
 * Builds four materials, each on first use, and shares them from then on. Two show a soft dot,
 * additive and alpha-blended; the other two show pictures that RoundPicture paints pixel by pixel,
 * asking an Evaluate function for the colour at each distance from the centre. ApplyRenderer gives
 * the additive dot to a particle system.
 */
#include "Battle/Feedback/CombatSoftParticle.h"

#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"

namespace {

constexpr int DotPixels = 64, MassPixels = 96, HorizonPixels = 128;
constexpr float StretchedLength = 1.6f, StretchedBySpeed = 0.08f;

// The event horizon, by distance from the centre: it begins, is brightest, and ends.
constexpr float RingFrom = 0.84f, RingPeak = 0.875f, RingTo = 0.92f;
constexpr float RingAlpha = 0.22f;

TexturePtr RoundPicture(int pixels, Color (*colorAt)(float distFromCenter01)) {
    const TexturePtr picture = Texture::Create(pixels, pixels);
    // With 96 pixels half is 47.5, so the middle of each edge lies at about 1 and the corners at
    // about 1.41. colorAt must therefore cope with distances above 1.
    const float half = static_cast<float>(pixels - 1) * 0.5f;
    for (int y = 0; y < pixels; ++y) {
        for (int x = 0; x < pixels; ++x) {
            const Vector2 fromCenter = Vector2{static_cast<float>(x) - half, static_cast<float>(y) - half} / half;
            picture->Set(x, y, colorAt(fromCenter.Length()));
        }
    }
    return picture;
}

}  // namespace

const MaterialPtr& CombatSoftParticle::AdditiveMaterial() {
    // Allocated once and never deleted, so the reference stays valid even while other statics are
    // destroyed at exit. The three below do the same.
    static const MaterialPtr& s_material =
        *new MaterialPtr(Material::Additive(Pictures::SoftDot(DotPixels)->GetTexture()));
    return s_material;
}

const MaterialPtr& CombatSoftParticle::SpriteMaterial() {
    static const MaterialPtr& s_material =
        *new MaterialPtr(Material::Alpha(Pictures::SoftDot(DotPixels)->GetTexture()));
    return s_material;
}

const MaterialPtr& CombatSoftParticle::BlackHoleMassMaterial() {
    static const MaterialPtr& s_material =
        *new MaterialPtr(Material::Alpha(RoundPicture(MassPixels, EvaluateBlackHoleMass)));
    return s_material;
}

const MaterialPtr& CombatSoftParticle::EventHorizonMaterial() {
    static const MaterialPtr& s_material =
        *new MaterialPtr(Material::Additive(RoundPicture(HorizonPixels, EvaluateEventHorizon)));
    return s_material;
}

Color CombatSoftParticle::EvaluateBlackHoleMass(float distFromCenter01) {
    // Beyond the rim the squared depth would grow again and darken the corners.
    if (distFromCenter01 >= 1.0f) return Color::Clear;
    if (distFromCenter01 <= 0.0f) return Color::Black;
    const float depth = 1.0f - distFromCenter01;
    const float violet = 0.05f * (1.0f - depth);
    // Halfway out the depth is 0.5 and the alpha 0.1 + 0.9 * 0.25 = 0.325.
    return {0.1f * violet, 0.0f, 0.16f * violet, 0.1f + 0.9f * depth * depth};
}

Color CombatSoftParticle::EvaluateEventHorizon(float distFromCenter01) {
    // Climbs from 0 at 0.84 to 1 at 0.875 and is back at 0 at 0.92. Elsewhere it is negative,
    // which the smooth step clamps to no light.
    const float light = distFromCenter01 <= RingPeak ? (distFromCenter01 - RingFrom) / (RingPeak - RingFrom)
                                                     : (RingTo - distFromCenter01) / (RingTo - RingPeak);
    return Color::White.WithAlpha(Math::SmoothStep(0.0f, RingAlpha, light));
}

void CombatSoftParticle::ApplyRenderer(ParticleSystem& particles, int sortingOrder, Shape shape) {
    particles.SetMaterial(AdditiveMaterial());
    particles.SetSortingOrder(sortingOrder);
    if (shape == Shape::Round) return;
    particles.facing = ParticleSystem::Facing::Velocity;
    particles.lengthScale = StretchedLength;
    particles.speedScale = StretchedBySpeed;
}
