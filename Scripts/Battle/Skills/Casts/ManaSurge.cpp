// A short, broad stream of mana that hurts all enemies in its way, each when it reaches them.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SparkEmitter.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Engine/Scene/Delayed.h"

namespace {

// Shows a stream of particles that hurts nothing itself, while the hits are found at once along a
// beam with the same origin, direction and range. Each hit is then held back by its distance
// divided by Speed, so that damage and burst come as the stream gets there.
constexpr float MuzzleOffset = 0.52f, HalfWidth = 0.58f;
constexpr float Speed = 30.0f;
constexpr float BeyondLastHit = 0.35f;
constexpr float BaseRange = 9.6f;

constexpr int SortingOrder = 76;
constexpr Color Highlight{0.9f, 0.96f, 1.0f}, Blue{0.114f, 0.624f, 1.0f};
constexpr Color Purple{0.541f, 0.357f, 1.0f}, DeepPurple{0.424f, 0.239f, 0.882f};
const Gradient Mana({{0.0f, Highlight}, {0.35f, Blue}, {0.7f, Purple}, {1.0f, DeepPurple}}, {});
const Gradient Fade({}, {{0.0f, 0.0f}, {0.12f, 1.0f}, {0.6f, 0.85f}, {1.0f, 0.0f}});
const Curve Swell = Curve::Eased({{0.0f, 0.55f}, {0.25f, 1.0f}, {1.0f, 0.15f}});

// The common last step for bursts and stream. Other settings have to be made before it, because it
// starts the system.
void Shine(ParticleSystem& sparks) {
    sparks.color = Mana;
    sparks.sizeOverLife = Swell;
    sparks.colorOverLife = Fade;
    sparks.Play();
}

// The size scales speed, sparks and starting radius but not the lifetime, so a larger burst also
// spreads farther in the same time.
void SpawnBurst(Vector2 place, float size, int count) {
    ParticleSystem& burst = SparkEmitter::Create("ManaSurgeBurst", place, 0.2f, SortingOrder);
    burst.lifetime = {0.18f, 0.34f};
    burst.speed = {2.2f * size, 4.8f * size};
    burst.size = {0.28f * size, 0.6f * size};
    burst.maxParticles = 80;
    burst.bursts = {{0.0f, count}};
    burst.shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.12f * size};
    Shine(burst);
}

void SpawnStream(Vector2 origin, Vector2 direction, float range) {
    // A range of 9.6 gives scale 1 and a life of 0.32 s. The floors hold for ranges under 4.8
    // (scale) and 6.6 (life).
    const float scale = std::max(0.5f, range / BaseRange);
    const float life = std::max(0.22f, range / Speed);
    ParticleSystem& stream = SparkEmitter::Create("ManaSurgeStream", origin, 0.18f * scale, SortingOrder);
    stream.lifetime = {0.75f * life, life};
    stream.speed = {19.932972f, 32.747025f};
    stream.size = {0.35f, 0.7f};
    stream.maxParticles = Math::Clamp(Math::RoundToInt(600.0f * scale), 400, 1200);
    stream.rate = 320.0f * scale;
    stream.bursts = {{0.0f, Math::Clamp(Math::RoundToInt(24.0f * scale), 16, 72)}};
    stream.shape = {
        .kind = ParticleShape::Kind::Cone, .radius = 0.261f, .angle = 9.0f, .direction = Math::AngleOf(direction)};
    // Added to the sparks' own speed, this gives about 23.6 to 36.4 units a second, with Speed in
    // the middle. Change them together, or the hits drift away from the stream.
    stream.velocity = ParticleVelocity{.x = 3.66f * direction.x, .y = 3.66f * direction.y, .world = true};
    SparkEmitter::Stretch(stream, 2.4f * std::sqrt(scale), 0.12f);
    Shine(stream);
}

double TravelSeconds(float distance) { return std::max(0.0f, distance / Speed); }

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::ManaSurge);
    SkillAudio::PlayManaSurgeFire();
    const Vector2 origin = cast.Origin + cast.Direction * MuzzleOffset;
    const float range = ManaSurgeRules::ResolveRange(cast.Level, cast.Power.range);
    const float damage = ManaSurgeRules::ResolveDamage(cast.Power, cast.Level);
    SpawnStream(origin, cast.Direction, range);
    SpawnBurst(origin + cast.Direction * 0.1f, 0.8f, 14);

    const auto hits = SkillStrikes::AlongBeam(origin, cast.Direction, range, HalfWidth);
    if (!hits.empty()) SkillAudio::PlayManaSurgeHit();
    for (const SkillStrikes::BeamHit& hit : hits) {
        // The target may be gone before the delay is over, so it is held as a Ref. The burst still
        // shows at the recorded place; only the strike is left out.
        Delayed::Run(TravelSeconds(hit.distance), [cast, damage, place = hit.place, target = Ref(hit.target)] {
            SpawnBurst(place, 0.9f, 16);
            if (target) SkillStrikes::Land(cast, *target, damage, CombatImpactSkillKind::ManaSurge);
        });
    }
    // Takes the last hit as the farthest, so the hits must come ordered by distance. With a last
    // hit at 5 the closing burst is at 5.35; with one at 9.5 and a range of 9.6, it is at 9.6.
    const float end = hits.empty() ? range : std::min(range, hits.back().distance + BeyondLastHit);
    Delayed::Run(TravelSeconds(end), [at = origin + cast.Direction * end] { SpawnBurst(at, 1.15f, 26); });
}

}  // namespace

const ActiveSkill SkillCasts::ManaSurge = {.Cast = OnCast};
