/*
 * Builds the picture of a black hole from layers attached to its node, so that they move with it,
 * and sizes most of them by its radius. Build is called once; after that the discs, the ring and
 * two particle systems need no more calls. The golden spiral is different: its component computes
 * each mote from its age in every late frame and hands over the whole set. Burst takes a position
 * instead of the hole, because the hole is destroyed right after it.
 */
#include "Battle/Relics/Forms/RelicBlackHoleVisual.h"

#include <vector>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Feedback/SparkEmitter.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"

namespace {

using CombatSoftParticle::Shape;
using Kind = ParticleShape::Kind;

// Drawn from low to high: mist at the bottom, then the mass, the halo, the particles, and the ring
// of light on top. All are below zero.
constexpr int MistOrder = -7, MassOrder = -6, HaloOrder = -5, SuckOrder = -4, SpiralOrder = -2, HorizonOrder = -1;
constexpr float HaloScale = 1.32f, HorizonScale = 1.12f;
constexpr int HorizonPoints = 64;
constexpr float HorizonWidth = 0.042f;
constexpr Color SuckColor{0.55f, 0.18f, 0.95f, 0.55f}, MistColor{0.45f, 0.18f, 0.95f, 0.55f};
constexpr Color BurstColor{0.55f, 0.2f, 0.9f, 0.8f};

constexpr float MoteSeconds = 1.85f;
constexpr float MoteTurns = 1.55f;
// The fading begins after 0.72 × 1.85 = 1.33 s.
constexpr float MoteFadesAt = 0.72f;  // of its life
constexpr Color MoteColor{1.0f, 0.96f, 0.28f};
constexpr Color RibbonFrom{1.0f, 0.96f, 0.3f, 0.95f}, RibbonTo{1.0f, 0.72f, 0.12f, 0.0f};

void AddDisc(SceneNode& hole, const char* name, float radius, Color color, const MaterialPtr& material, int order) {
    MeshView& disc = Pictures::FlatQuad(SceneNode::Create(name, &hole), radius, radius, color);
    disc.SetMaterial(material);
    disc.SetSortingOrder(order);
}

void AddHorizonRing(SceneNode& hole, float radius, Color color) {
    std::vector<Vector3> circle;
    // The points are 5.625 degrees apart. The last one stops short of 360, as SetClosed joins it
    // to the first.
    for (int i = 0; i < HorizonPoints; ++i) {
        circle.emplace_back(Math::DirectionOf(360.0f * static_cast<float>(i) / HorizonPoints) * radius);
    }
    auto& ring = SceneNode::Create("HorizonBand", &hole).Add<LineView>();
    ring.SetPoints(circle);
    // The points lie around the hole's own origin, so the ring follows it without new points.
    ring.SetInWorldSpace(false);
    ring.SetClosed(true);
    ring.SetWidth(HorizonWidth, HorizonWidth);
    ring.SetColors(color, color);
    ring.SetMaterial(Material::Additive());
    ring.SetSortingOrder(HorizonOrder);
}

void AddInwardSuck(SceneNode& hole, float radius) {
    auto& suck = hole.Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(suck, SuckOrder, Shape::Round);
    suck.rate = 28.0f;
    suck.maxParticles = 72;
    suck.lifetime = 1.05f;
    // Without a speed of their own, the particles move only by the velocity below: inwards, with a
    // slight turn around the centre.
    suck.speed = 0.0f;
    suck.size = {0.07f, 0.16f};
    suck.color = SuckColor;
    suck.shape = {.kind = Kind::Circle, .radius = 0.92f * radius, .thickness = 0.22f};
    suck.velocity = ParticleVelocity{.orbital = 0.65f, .radial = -1.85f};
    suck.Play();
}

void AddOuterMist(SceneNode& hole, float radius) {
    // Sits on its own child, since the hole's node already carries the particle system from
    // AddInwardSuck.
    auto& mist = SceneNode::Create("Mist", &hole).Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(mist, MistOrder, Shape::Round);
    mist.rate = 18.0f;
    mist.maxParticles = 36;
    mist.lifetime = 1.1f;
    mist.speed = 0.05f;
    mist.size = {0.35f, 0.7f};
    mist.color = MistColor;
    mist.shape = {.kind = Kind::Circle, .radius = 0.95f * radius};
    mist.Play();
}

}  // namespace

void RelicBlackHoleVisual::Build(SceneNode& hole, float radius, int tier) {
    const Color light = RelicProjectileArt::TierLight(tier);
    AddDisc(hole, "Halo", radius * HaloScale, light, CombatSoftParticle::EventHorizonMaterial(), HaloOrder);
    AddDisc(hole, "Mass", radius, Color::White, CombatSoftParticle::BlackHoleMassMaterial(), MassOrder);
    AddInwardSuck(hole, radius);
    AddHorizonRing(hole, radius * HorizonScale, light);
    SceneNode::Create("AccretionSpiral", &hole).Add<RelicBlackHoleAccretionSpiral>().Configure(radius);
    AddOuterMist(hole, radius);
}

void RelicBlackHoleVisual::Burst(Vector2 worldPos) {
    ParticleSystem& burst = SparkEmitter::Create("BlackHoleBurst", worldPos, 0.28f, HorizonOrder);
    burst.bursts = {{0.0f, 22}};
    burst.lifetime = 0.32f;
    burst.speed = {1.6f, 3.4f};
    burst.size = {0.18f, 0.4f};
    burst.color = BurstColor;
    burst.shape = {.kind = Kind::Circle, .radius = 0.2f};
    burst.Play();
}

// --- The spiral ---

void RelicBlackHoleAccretionSpiral::Configure(float radius) {
    _radius = radius;
    // Random ages spread the motes over the whole spiral from the first frame; with equal ages
    // they would all leave the rim together.
    for (Mote& mote : _motes) mote = {Random::Range(0.0f, MoteSeconds), Random::Range(0.0f, 360.0f)};
    auto& particles = Node().Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(particles, SpiralOrder, Shape::Round);
    particles.SetSimulationSpeed(0.0f);  // OnLateFrame moves the motes
    particles.ribbons = ParticleRibbons{.color = {RibbonFrom, RibbonTo}};
    _particles = particles;
}

// Slowly along the rim, then faster and faster inwards.
void RelicBlackHoleAccretionSpiral::OnLateFrame() {
    // Every mote is written anew in each frame, so nothing that the particle system kept from the
    // last one matters.
    std::array<Particle, MoteCount> written;
    for (size_t i = 0; i < MoteCount; ++i) {
        Mote& mote = _motes[i];
        mote.age += Clock::Delta();
        const bool begins = mote.age >= MoteSeconds;
        // Carries the surplus over: an age of 1.86 s starts again at 0.01. The new angle keeps the
        // paths from repeating.
        if (begins) mote = {mote.age - MoteSeconds, Random::Range(0.0f, 360.0f)};
        // The clamp holds a mote at the end of its path if one frame was longer than its whole
        // life.
        const float t = Math::Clamp01(mote.age / MoteSeconds);
        // At half its life a mote has turned by 558 × (0.11 + 0.0975) = 116 degrees, at the end by
        // all 558.
        const float angle = mote.angle + 360.0f * MoteTurns * (0.22f * t + 0.78f * t * t * t);
        const float alpha = 1.0f - Math::InverseLerp(MoteFadesAt, 1.0f, t);
        // The distance shrinks from 0.93 of the radius to 0.06 and is still 0.71 at half the life.
        // Motes therefore vanish just before the centre.
        written[i] = {.position = Math::DirectionOf(angle) * ((0.93f - 0.87f * t * t) * _radius),
                      .color = MoteColor.WithAlpha(alpha),
                      .size = 0.2f - 0.155f * t * t,
                      .life = begins ? 0.001f : std::max(0.04f, MoteSeconds - mote.age),  // ends its trail
                      .lifetime = MoteSeconds};
    }
    _particles->SetParticles(written);
}
