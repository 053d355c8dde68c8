/*
 * Builds a short golden light on the player from two particle systems: streaks that rise from the
 * feet and a glow at the head when they arrive. Both hang on one node, so a single delayed call
 * removes the whole effect. Particles and removal run on real time, as do the waits in
 * PlayerRevival that this has to match.
 */
#include "Battle/Player/PlayerRevivalBeamVfx.h"

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Scene/Delayed.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float FeetLocalY = -0.42f, HeadLocalY = 0.95f;
constexpr float RiseSpeed = 6.5f;
constexpr float BeamRadius = 0.209f;
constexpr int SortingOrder = 88;

// Common setup for both parts. With a rate of 0 and no loop, particles come from the bursts that
// the caller sets, and nothing appears until the caller has filled in the rest and called Play.
ParticleSystem& Add(SceneNode& light, const char* name, Vector3 place, int sortingOrder) {
    SceneNode& node = SceneNode::Create(name, &light);
    node.SetLocalPosition(place);
    auto& particles = node.Add<ParticleSystem>();
    particles.realTime = true;
    particles.scaleWithParents = true;  // it fills the hero, however large the pictures are
    particles.loop = false;
    particles.rate = 0.0f;
    particles.SetMaterial(CombatSoftParticle::SpriteMaterial());  // added light would be white, not golden
    particles.SetSortingOrder(sortingOrder);
    return particles;
}

void AddRisingBeam(SceneNode& light) {
    ParticleSystem& beam = Add(light, "RisingBeam", {0.0f, FeetLocalY, -0.05f}, SortingOrder);
    beam.duration = 0.63f;
    beam.maxParticles = 220;
    // Three bursts, each smaller than the one before, make the column thin out. Together they are
    // 82 particles, well under the limit of 220.
    beam.bursts = {{0.0f, 36}, {0.18f, 28}, {0.36f, 18}};
    beam.shape = {.kind = ParticleShape::Kind::Cone, .radius = BeamRadius, .angle = 4.0f};
    // Lifetime and speed belong together: the slowest, shortest-lived streak covers 0.92 * 6.5 *
    // 0.238, about 1.42 units, just more than the 1.37 from feet to head. A lower value in either
    // would let some streaks fade before they reach the head.
    beam.lifetime = {0.238f, 0.294f};
    beam.speed = {0.92f * RiseSpeed, 1.08f * RiseSpeed};
    beam.size = {0.2f, 0.38f};
    beam.color = {{1.0f, 1.0f, 0.96f, 0.92f}, {1.0f, 0.9f, 0.58f, 0.85f}};
    beam.colorOverLife = Gradient({{0.0f, {1.0f, 0.98f, 0.82f}}, {0.35f, Color::White}, {1.0f, {1.0f, 0.88f, 0.42f}}},
                                  {{0.0f, 0.2f}, {0.25f, 1.0f}, {0.75f, 0.85f}, {1.0f, 0.0f}});
    // Streaks make a column of light. With round dots each burst would look like a puff that flies by.
    beam.facing = ParticleSystem::Facing::Velocity;
    beam.lengthScale = 1.6f;
    beam.speedScale = 0.22f;
    beam.Play();
}

void AddHeadBloom(SceneNode& light) {
    // One step above the beam, so the glow is drawn over the streaks.
    ParticleSystem& bloom = Add(light, "HeadBloom", {0.0f, HeadLocalY, -0.04f}, SortingOrder + 1);
    bloom.duration = 1.1f;
    bloom.maxParticles = 64;
    // The bursts lie just before and just after the moment when PlayerRevival gives the hit points
    // back. Tied to the constant, they move along if it changes.
    bloom.bursts = {{PlayerRevivalBeamVfx::ReachBodySeconds - 0.06f, 26},
                    {PlayerRevivalBeamVfx::ReachBodySeconds + 0.08f, 16}};
    bloom.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.32f};
    bloom.lifetime = {0.35f, 0.62f};
    bloom.speed = {0.15f, 0.85f};
    bloom.size = {0.18f, 0.34f};
    bloom.color = {{1.0f, 1.0f, 0.92f}, {1.0f, 0.86f, 0.38f, 0.95f}};
    bloom.Play();
}

}  // namespace

void PlayerRevivalBeamVfx::Play(SceneNode& player, float seconds) {
    if (seconds <= 0.0f) return;
    SceneNode& light = SceneNode::Create("RevivalRisingLight", &player);
    AddRisingBeam(light);
    AddHeadBloom(light);
    // The time should cover the last glow particles, which can live until ReachBodySeconds + 0.08
    // + 0.62; a shorter one cuts them off. The Ref is checked because the light is a child of the
    // player and may be gone before the call comes.
    Delayed::RunReal(seconds, [light = Ref(light)] {
        if (light) light->Destroy();
    });
}
