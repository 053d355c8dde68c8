/*
 * Builds the column of light over a relic from particle systems: a bright core, a wider glow,
 * sparks and a flat ring at the foot. The tier decides the colour and one scale, from which the
 * measures of all layers follow. Build creates the systems as children of the relic, adjusts the
 * particle budget of the column, and starts them only once everything is set.
 */
#include "Battle/Loot/RelicLightBeam.h"

#include <algorithm>
#include <cmath>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Engine/Base/Colors.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/RelicTierColors.h"

namespace {

using CombatSoftParticle::Shape;

// Each tier is 15 percent larger than the one before.
constexpr float ScaleOfTier1 = 1.7f, ScaleStep = 1.15f;
constexpr float CoreWhitening = 0.55f;
constexpr float FootHeight = 0.02f;

// For a column of scale 1: lifetime, speed, size and radius are multiplied by the column's scale.
struct Layer {
    const char* name;
    float lifetime, speed, size;
    float rate;
    int most;  // particles
    float angle, radius;
    float alpha;
    int sortingOrder;
    Shape shape;
};
constexpr Layer Core{"BeamCore", 0.85f, 4.2f, 0.12f, 90.0f, 160, 1.2f, 0.045f, 1.0f, 15, Shape::Stretched};
constexpr Layer Glow{"BeamGlow", 1.05f, 3.0f, 0.32f, 40.0f, 90, 4.5f, 0.1f, 0.55f, 14, Shape::Stretched};
constexpr Layer Sparks{"BeamSparks", 1.25f, 1.4f, 0.14f, 10.0f, 36, 12.0f, 0.14f, 0.9f, 16, Shape::Round};
constexpr float SparksHeight = 0.08f, SparksGravity = -0.05f;

// Below the orders of the layers above: the glow lies over the ring, the core over the glow and
// the sparks over all.
constexpr int RingSortingOrder = 13;

ParticleSystem& Add(SceneNode& relic, const char* name, float height, int sortingOrder, Shape shape) {
    SceneNode& node = SceneNode::Create(name, &relic);
    node.SetLocalPosition(Vector2{0.0f, height});
    auto& light = node.Add<ParticleSystem>();
    light.scaleWithParents = true;  // better relics are drawn larger, and their column with them
    CombatSoftParticle::ApplyRenderer(light, sortingOrder, shape);
    return light;
}

ParticleSystem& AddRising(SceneNode& relic, const Layer& layer, float height, float scale, Color color) {
    ParticleSystem& light = Add(relic, layer.name, height, layer.sortingOrder, layer.shape);
    // Lifetime and speed both grow with the scale, so the climb grows with its square: the core's
    // 0.85 * 4.2 = 3.57 becomes about 10.3 at scale 1.7, before the relic's own scale.
    light.lifetime = layer.lifetime * scale;
    light.speed = layer.speed * scale;
    light.size = layer.size * scale;
    light.rate = layer.rate;
    light.maxParticles = layer.most;
    light.shape = {.kind = ParticleShape::Kind::Cone, .radius = layer.radius * scale, .angle = layer.angle};
    light.color = color.WithAlpha(layer.alpha);
    // The light fades in over the first 12 percent of a particle's life and is back at zero at its
    // end, so that no particle pops in or out.
    light.colorOverLife = Gradient({{0.0f, Colors::Brighten(color, 0.5f)}, {0.4f, color}, {1.0f, color}},
                                   {{0.0f, 0.0f}, {0.12f, layer.alpha}, {0.55f, 0.55f * layer.alpha}, {1.0f, 0.0f}});
    light.sizeOverLife = Curve::Eased({{0.0f, 1.0f}, {1.0f, 0.2f}});
    return light;
}

// Flat on the ground, around the column's foot.
ParticleSystem& AddRing(SceneNode& relic, float scale, Color color, Color bright) {
    ParticleSystem& ring = Add(relic, "BeamRing", FootHeight, RingSortingOrder, Shape::Round);
    ring.facing = ParticleSystem::Facing::Flat;
    ring.lifetime = 1.0f;
    // The particles don't travel; the ring spreads because each one grows from 0.55 to 1.45 of its
    // size while it fades.
    ring.speed = 0.0f;
    ring.size = 1.15f * scale;
    ring.rate = 5.0f;
    ring.maxParticles = 10;
    ring.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.12f * scale};
    ring.color = color.WithAlpha(0.45f);
    ring.colorOverLife = Gradient({{0.0f, color}, {1.0f, bright}}, {{0.0f, 0.0f}, {0.25f, 0.5f}, {1.0f, 0.0f}});
    ring.sizeOverLife = Curve::Linear(0.55f, 1.45f);
    return ring;
}

}  // namespace

float RelicLightBeam::ScaleForTier(int tier) {
    // Tiers outside 1 to 8 count as the nearest one. Tier 1 gives 1.7, tier 2 1.955 and tier 8
    // about 4.52.
    return ScaleOfTier1 * std::pow(ScaleStep, static_cast<float>(std::clamp(tier, 1, 8) - 1));
}

void RelicLightBeam::Build(SceneNode& relic, int tier) {
    const float scale = ScaleForTier(tier);
    const Color color = RelicTierColors::GetColor(tier), bright = Colors::Brighten(color, CoreWhitening);
    // Rises from 1.16 at tier 1 to its limit of 1.35, which is reached at tier 4, where the scale
    // passes 2.5.
    const float density = 1.0f + 0.35f * Math::Clamp01((scale - 1.0f) / 1.5f);

    ParticleSystem& core = AddRising(relic, Core, FootHeight, scale, bright);
    ParticleSystem& glow = AddRising(relic, Glow, FootHeight, scale, color);
    for (ParticleSystem* light : {&core, &glow}) {
        // At tier 8 the core may have 216 particles that live 3.84 s, so its rate falls from 90 to
        // about 56 a second. At tier 1 the budget would allow 129, and 90 stays.
        light->maxParticles = Math::RoundToInt(static_cast<float>(light->maxParticles) * density);
        // Tall columns use all particles: spread evenly, or there would be gaps in them.
        light->rate = std::min(light->rate, static_cast<float>(light->maxParticles) / light->lifetime.high);
    }
    ParticleSystem& sparks = AddRising(relic, Sparks, SparksHeight * scale, scale, bright);
    sparks.gravity = SparksGravity;
    // Replaces the shrinking curve from AddRising: sparks grow as they rise.
    sparks.sizeOverLife = Curve::Eased({{0.0f, 0.4f}, {1.0f, 1.2f}});
    for (ParticleSystem* light : {&core, &glow, &sparks, &AddRing(relic, scale, color, bright)}) light->Play();
}
