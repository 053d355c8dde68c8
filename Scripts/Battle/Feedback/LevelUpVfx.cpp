/*
 * Builds the level-up effect out of short particle systems that share one additive soft-dot
 * material. Emitter sets what they have in common; each Spawn function then overrides the rest and
 * calls Play last. LevelUpVfx::Play starts six of them at once and schedules seven more. Schedule
 * and particles both run on real time, so they stay in step while game time stands still.
 */
#include "Battle/Feedback/LevelUpVfx.h"

#include "Battle/Feedback/SparkEmitter.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Scene/Delayed.h"
#include "UI/UiPalette.h"

namespace {

using namespace UiPalette;

constexpr int SortingOrder = 120;
constexpr float Depth = -0.05f;
constexpr int DotPixels = 64;
// Hundreds of lights overlap: stronger ones would add up to white and hide the hero.
constexpr Color Tint{0.5f, 0.5f, 0.5f, 0.3f};
constexpr Color Highlight = P21, LightGold = P35, Gold = P17, DeepGold = P18;

// Each particle takes one colour out of these.
const Gradient Bright({{0.0f, Highlight}, {0.5f, LightGold}, {1.0f, Gold}}, {});
const Gradient Golden({{0.0f, Highlight}, {0.3f, LightGold}, {0.7f, Gold}, {1.0f, DeepGold}}, {});

// Over a particle's life.
const Gradient Fade({}, {{0.0f, 0.0f}, {0.12f, 1.0f}, {0.6f, 0.85f}, {1.0f, 0.0f}});
const Gradient HaloFade({}, {{0.0f, 0.0f}, {0.18f, 0.7f}, {0.6f, 0.55f}, {1.0f, 0.0f}});
const Curve Shrink = Curve::Eased({{0.0f, 0.6f}, {0.25f, 1.0f}, {1.0f, 0.1f}});
// Reaches full size after 12% of the life and then sinks to almost nothing, which makes a flash
// out of a few large dots.
const Curve Bloom = Curve::Eased({{0.0f, 0.15f}, {0.12f, 1.0f}, {0.4f, 0.7f}, {1.0f, 0.02f}});
const Curve HaloPulse = Curve::Eased({{0.0f, 0.5f}, {0.35f, 1.1f}, {0.7f, 0.95f}, {1.0f, 0.6f}});

const MaterialPtr& Light() {
    // Built once, on first use, and shared by all emitters; it is never freed, so no destructor
    // runs for it at exit.
    static const MaterialPtr& s_light = *new MaterialPtr([] {
        MaterialPtr light = Material::Additive(Pictures::SoftDot(DotPixels)->GetTexture());
        light->tint = Tint;
        return light;
    }());
    return s_light;
}

// One burst of light that is over by itself.
ParticleSystem& Emitter(const char* name, Vector2 place, float duration, ParticleColor color) {
    ParticleSystem& light = SparkEmitter::Create(name, place, duration, SortingOrder);
    // Create gets only a flat place; this adds the depth.
    light.Node().SetPosition(Vector3{place, Depth});
    light.SetMaterial(Light());
    light.realTime = true;
    light.color = std::move(color);
    // Defaults for both curves: the halo replaces the two of them, the light burst only the size.
    light.colorOverLife = Fade;
    light.sizeOverLife = Shrink;
    return light;
}

void SpawnLightBurst(Vector2 center, float sizeMul) {
    ParticleSystem& burst = Emitter("LevelUpLightBurst", center, 0.35f, Bright);
    burst.lifetime = {0.32f, 0.5f};
    // Five big dots start almost on one spot and hardly move, so the growth that is seen comes
    // from Bloom, not from speed.
    burst.speed = {0.0f, 0.6f * sizeMul};
    burst.size = {6.5f * sizeMul, 10.0f * sizeMul};
    burst.bursts = {{0.0f, 5}};
    burst.shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.05f};
    burst.sizeOverLife = Bloom;
    burst.Play();
}

void SpawnGlowHalo(Vector2 center) {
    ParticleSystem& halo = Emitter("LevelUpGlowHalo", center, 0.9f, {LightGold, Gold});
    halo.lifetime = {0.85f, 0.95f};
    // The dots stand still; HaloPulse alone brings them to 1.1 times their size and back to 0.6.
    halo.speed = 0.0f;
    halo.size = {4.2f, 5.2f};
    halo.bursts = {{0.0f, 2}};
    halo.shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.02f};
    halo.sizeOverLife = HaloPulse;
    halo.colorOverLife = HaloFade;
    halo.Play();
}

void SpawnStarburstRays(Vector2 center, int count, float sizeMul) {
    ParticleSystem& rays = Emitter("LevelUpRays", center, 0.3f, Bright);
    rays.lifetime = {0.28f, 0.46f};
    rays.speed = {9.0f * sizeMul, 14.0f * sizeMul};
    rays.size = {0.5f * sizeMul, 0.85f * sizeMul};
    rays.bursts = {{0.0f, count}};
    rays.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.1f, .thickness = 0.0f};
    SparkEmitter::Stretch(rays, 3.8f, 0.16f);
    rays.Play();
}

void SpawnExpandingRing(Vector2 center, float speed, int count, float size) {
    ParticleSystem& ring = Emitter("LevelUpRing", center, 0.3f, Golden);
    ring.lifetime = {0.42f, 0.66f};
    // 15% either way: a speed of 6.5 becomes 5.525 to 7.475, so the ring widens as it grows
    // instead of staying a thin line.
    ring.speed = {0.85f * speed, 1.15f * speed};
    ring.size = {0.7f * size, size};
    ring.bursts = {{0.0f, count}};
    ring.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.2f};
    SparkEmitter::Stretch(ring, 2.4f, 0.08f);
    ring.Play();
}

void SpawnLightPillar(Vector2 center) {
    ParticleSystem& pillar = Emitter("LevelUpPillar", center - Vector2{0.0f, 0.2f}, 0.4f, Bright);
    pillar.lifetime = {0.4f, 0.6f};
    pillar.speed = {10.0f, 16.0f};
    pillar.size = {0.7f, 1.2f};
    // Fourteen at once and eight a tenth of a second later, so the pillar thins out rather than
    // ending in one piece.
    pillar.bursts = {{0.0f, 14}, {0.1f, 8}};
    pillar.shape = {.kind = ParticleShape::Kind::Cone, .radius = 0.28f, .angle = 5.0f};
    SparkEmitter::Stretch(pillar, 5.5f, 0.2f);
    pillar.Play();
}

void SpawnRisingSparks(Vector2 center) {
    ParticleSystem& sparks = Emitter("LevelUpSparks", center - Vector2{0.0f, 0.25f}, 0.6f, Golden);
    sparks.lifetime = {0.6f, 1.05f};
    sparks.speed = {4.2f, 8.0f};
    sparks.size = {0.22f, 0.5f};
    sparks.gravity = 0.8f;
    // 82 sparks in three waves, each smaller than the one before.
    sparks.bursts = {{0.0f, 40}, {0.12f, 26}, {0.26f, 16}};
    sparks.shape = {.kind = ParticleShape::Kind::Cone, .radius = 0.55f, .angle = 22.0f};
    SparkEmitter::Stretch(sparks, 2.8f, 0.12f);
    sparks.Play();
}

// Streams back to the hero, so that something happens between the burst and the opening of the cards.
void SpawnGatheringLight(Vector2 center) {
    ParticleSystem& light = Emitter("LevelUpGathering", center, 0.9f, Golden);
    light.lifetime = {0.42f, 0.5f};
    // Negative, so particles fly from the circle inward. In 0.42 to 0.5 seconds at 9 to 10.5 units
    // a second they cover 3.78 to 5.25 units, about the radius of 4.8, and so go out near the
    // hero.
    light.speed = {-10.5f, -9.0f};
    light.size = {0.3f, 0.6f};
    // Waves start every 0.05 seconds from 0 to 0.85, just inside the duration of 0.9; that makes
    // 18 * 7 = 126 particles.
    for (int wave = 0; wave < 18; ++wave) light.bursts.push_back({0.05f * static_cast<float>(wave), 7});
    light.shape = {.kind = ParticleShape::Kind::Circle, .radius = 4.8f, .thickness = 0.25f};
    SparkEmitter::Stretch(light, 2.4f, 0.12f);
    light.Play();
}

}  // namespace

void LevelUpVfx::Play(Vector2 position) {
    SpawnLightBurst(position, 1.0f);
    SpawnGlowHalo(position);
    SpawnStarburstRays(position, 22, 1.0f);
    SpawnExpandingRing(position, 6.5f, 56, 0.85f);
    SpawnLightPillar(position);
    SpawnRisingSparks(position);

    // The lambdas copy the position, because they run after Play has returned. Repeated pieces
    // have smaller particles than the opening ones, and rings and rays also fewer.
    Delayed::RunReal(0.10, [position] { SpawnLightBurst(position, 0.7f); });
    Delayed::RunReal(0.12, [position] { SpawnExpandingRing(position, 8.5f, 44, 0.65f); });
    Delayed::RunReal(0.28, [position] { SpawnStarburstRays(position, 16, 0.85f); });
    Delayed::RunReal(0.30, [position] { SpawnExpandingRing(position, 6.0f, 34, 0.5f); });
    Delayed::RunReal(0.48, [position] { SpawnLightBurst(position, 0.85f); });
    // Its last wave starts at 0.70 + 0.85 = 1.55 seconds, right before the closing burst at 1.60
    // and within CeremonyDuration.
    Delayed::RunReal(0.70, [position] { SpawnGatheringLight(position); });
    Delayed::RunReal(1.60, [position] { SpawnLightBurst(position, 0.6f); });
}
