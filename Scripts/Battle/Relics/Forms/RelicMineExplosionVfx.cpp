/*
 * Draws the explosion of a mine as four one-time particle bursts at the same spot: flash, fire,
 * sparks and smoke. Play turns the mine's radius into a visual one and scales each layer by it,
 * then sets up a layer completely before starting it.
 */
#include "Battle/Relics/Forms/RelicMineExplosionVfx.h"

#include "Battle/Feedback/SparkEmitter.h"

namespace {

constexpr float SmallestRadius = 1.8f;
constexpr float VisualRadiusMul = 2.35f;  // × that of the blast
constexpr float SmallestScale = 0.2f;
constexpr int SortingOrder = 60;

constexpr Color Flash{1.0f, 0.95f, 0.72f}, FireCore{1.0f, 0.55f, 0.12f}, FireEdge{0.92f, 0.18f, 0.08f};
constexpr Color Ember{1.0f, 0.78f, 0.28f}, Smoke{0.38f, 0.44f, 0.5f};

// Sets only colors and no alpha, while Fading below sets only alpha, so a layer can use the first
// at birth and the second over its life.
Gradient FireColors() { return {{{0.0f, Flash}, {0.4f, FireCore}, {1.0f, FireEdge}}, {}}; }
Gradient Fading() { return {{}, {{0.0f, 0.15f}, {0.12f, 1.0f}, {0.55f, 0.7f}, {1.0f, 0.0f}}}; }
Curve Shrinking() { return Curve::Eased({{0.0f, 0.7f}, {0.2f, 1.0f}, {1.0f, 0.12f}}); }
// Smoke goes on growing past its full size while it fades, whereas fire and sparks shrink.
Curve Expanding() { return Curve::Eased({{0.0f, 0.45f}, {0.35f, 1.0f}, {1.0f, 1.35f}}); }

ParticleSystem& Burst(const char* name, Vector2 center, float duration, int count) {
    ParticleSystem& burst = SparkEmitter::Create(name, center, duration, SortingOrder);
    burst.bursts = {{0.0f, count}};
    return burst;
}

}  // namespace

void RelicMineExplosionVfx::Play(Vector2 worldPos, float mineRadius, float scaleMul) {
    using Kind = ParticleShape::Kind;
    // A mine of radius 1 counts as 1.8, so at scale 1 the visual radius is 1.8 * 2.35 = 4.23. The
    // lower bounds keep small mines visible.
    const float radius = std::max(SmallestRadius, mineRadius) * VisualRadiusMul * std::max(SmallestScale, scaleMul);

    ParticleSystem& flash = Burst("RelicMineFlash", worldPos, 0.12f, 5);
    flash.lifetime = {0.08f, 0.14f};
    flash.speed = {0.2f, 0.6f};
    // The flash hardly moves, so its size has to carry the radius.
    flash.size = {0.85f * radius, 1.15f * radius};
    flash.color = {Flash, FireCore};
    flash.shape = {.kind = Kind::Sphere, .radius = 0.08f};
    flash.Play();

    ParticleSystem& fire = Burst("RelicMineFire", worldPos, 0.18f, 36);
    fire.lifetime = {0.22f, 0.38f};
    // Here speed carries the radius and the size stays fixed: at 4.23 the flames start at 6.8 to
    // 11.8, so a bigger blast throws them further.
    fire.speed = {1.6f * radius, 2.8f * radius};
    fire.size = {0.28f, 0.62f};
    fire.color = FireColors();
    fire.shape = {.kind = Kind::Circle, .radius = 0.16f};
    fire.sizeOverLife = Shrinking();
    fire.colorOverLife = Fading();
    fire.Play();

    ParticleSystem& sparks = Burst("RelicMineSparks", worldPos, 0.16f, 28);
    sparks.lifetime = {0.18f, 0.32f};
    // Faster than the fire, so the sparks run ahead of it.
    sparks.speed = {2.4f * radius, 4.2f * radius};
    sparks.size = {0.1f, 0.22f};
    sparks.color = {Flash, Ember};
    sparks.gravity = 0.35f;
    sparks.shape = {.kind = Kind::Circle, .radius = 0.1f};
    sparks.sizeOverLife = Shrinking();
    SparkEmitter::Stretch(sparks, 1.8f, 0.1f);
    sparks.Play();

    ParticleSystem& smoke = Burst("RelicMineSmoke", worldPos, 0.2f, 16);
    // Smoke is the slowest of the three spreading layers and lives longest, so it is what remains
    // at the end.
    smoke.lifetime = {0.32f, 0.5f};
    smoke.speed = {0.55f * radius, 1.1f * radius};
    smoke.size = {0.42f, 0.85f};
    smoke.color = {Smoke, FireEdge};
    smoke.shape = {.kind = Kind::Circle, .radius = 0.22f};
    smoke.sizeOverLife = Expanding();
    smoke.colorOverLife = Fading();
    smoke.Play();
}
