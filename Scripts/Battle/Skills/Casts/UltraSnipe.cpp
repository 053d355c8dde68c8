// One very long, thin shot that goes through several enemies and ends at walls.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/SparkEmitter.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Engine/Scene/Delayed.h"

namespace {

// Works out the whole shot at the moment of the cast and then plays it out over time. The line is
// first cut at walls, then the units along the rest are collected and limited to the allowed
// number, and each is struck when a shot at Speed would reach it. The beam is made of particles
// and hurts nothing itself.
constexpr float MuzzleOffset = 0.48f, HalfWidth = 0.22f;
constexpr float Speed = 88.0f;
constexpr float FramingSeconds = 0.55f, FramingMinOrthoMul = 1.35f;

constexpr int SortingOrder = 77;
constexpr Color SunCore{1.0f, 0.98f, 0.82f}, SunGold{1.0f, 0.86f, 0.48f}, SunWarm{1.0f, 0.72f, 0.28f};
const Gradient Sunbeam({{0.0f, SunCore}, {0.45f, SunGold}, {1.0f, SunWarm}},
                       {{0.0f, 0.0f}, {0.08f, 1.0f}, {0.55f, 0.78f}, {1.0f, 0.0f}});

// What differs between the small flashes. The callers name the fields, and C++ wants them in the
// order declared here, so moving one means changing the calls.
struct Flash {
    const char* name;
    float duration;
    ParticleRange lifetime, speed, size;
    ParticleColor color;
    int count;
    ParticleShape shape;
};
// Starts the system only after all settings are made, so the burst at time 0 already uses them.
void Spawn(Vector2 place, const Flash& flash) {
    ParticleSystem& light = SparkEmitter::Create(flash.name, place, flash.duration, SortingOrder);
    light.lifetime = flash.lifetime;
    light.speed = flash.speed;
    light.size = flash.size;
    light.color = flash.color;
    light.bursts = {{0.0f, flash.count}};
    light.shape = flash.shape;
    light.Play();
}

void SpawnBeam(Vector2 origin, Vector2 direction, float range) {
    // The sparks live as long as the shot travels, plus a little: 17.6 units give 0.2 + 0.08 =
    // 0.28 s. Below about 3.5 units the lower limit holds, above about 50 the upper one.
    const float seconds = Math::Clamp(range / Speed + 0.08f, 0.12f, 0.65f);
    ParticleSystem& beam = SparkEmitter::Create("UltraSnipeBeam", origin, 0.55f * seconds, SortingOrder);
    beam.lifetime = {0.65f * seconds, seconds};
    beam.speed = {1.76f, 7.04f};
    beam.size = {0.08f, 0.18f};
    beam.color = {SunCore, SunGold};
    beam.maxParticles = 480;
    beam.bursts = {{0.0f, 32}};
    beam.shape = {
        .kind = ParticleShape::Kind::Cone, .radius = 0.077f, .angle = 2.2f, .direction = Math::AngleOf(direction)};
    // With the sparks' own 1.76 to 7.04 this makes about 85.4 to 90.6 units a second, around
    // Speed. Change them together, or the beam no longer meets the delayed hits.
    beam.velocity = ParticleVelocity{.x = 83.6f * direction.x, .y = 83.6f * direction.y, .world = true};
    beam.colorOverLife = Sunbeam;
    SparkEmitter::Stretch(beam, 3.8f, 0.08f);
    beam.Play();
}

void SpawnCastFlash(Vector2 place, Vector2 direction) {
    Spawn(place, {.name = "UltraSnipeCast",
                  .duration = 0.12f,
                  .lifetime = 0.1f,
                  .speed = {0.5f, 1.8f},
                  .size = {0.12f, 0.28f},
                  .color = SunCore,
                  .count = 12,
                  .shape = {.kind = ParticleShape::Kind::Cone,
                            .radius = 0.06f,
                            .angle = 4.0f,
                            .direction = Math::AngleOf(direction)}});
}

void SpawnPierceSpark(Vector2 place) {
    Spawn(place, {.name = "UltraSnipePierce",
                  .duration = 0.14f,
                  .lifetime = {0.08f, 0.14f},
                  .speed = {1.2f, 3.5f},
                  .size = {0.1f, 0.22f},
                  .color = {SunCore, SunWarm},
                  .count = 14,
                  .shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.05f}});
}

// The sparks fly back towards the player.
void SpawnEndFlash(Vector2 place, Vector2 direction) {
    // The wider angle, 18 degrees against 4 in the cast flash, lets the sparks spray apart.
    Spawn(place, {.name = "UltraSnipeEnd",
                  .duration = 0.18f,
                  .lifetime = {0.1f, 0.18f},
                  .speed = {0.8f, 2.6f},
                  .size = {0.14f, 0.32f},
                  .color = {SunCore, SunGold},
                  .count = 22,
                  .shape = {.kind = ParticleShape::Kind::Cone,
                            .radius = 0.05f,
                            .angle = 18.0f,
                            .direction = Math::AngleOf(-direction)}});
}

// 44 units take half a second. The lower limit keeps a distance below 0 from giving a negative
// delay.
double TravelSeconds(float distance) { return std::max(0.0f, distance / Speed); }

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::UltraSnipe);
    SkillAudio::PlayUltraSnipeFire();
    const Vector2 direction = cast.Direction;
    const Vector2 origin = cast.Origin + direction * MuzzleOffset;
    const float range = UltraSnipeRules::ResolveMaxRange(cast.Power.attackRange, cast.Level, cast.Power.range);
    // Starts at the muzzle, not at the player, so the range is counted from there too.
    const Vector2 end =
        ProjectileLinecastHelper::ClipEndToWallOrRange(origin, origin + direction * range, range, cast.Player.Get());
    // May be shorter than the range when a wall is in the way. Beam, hits and end flash all use
    // this length, so nothing behind the wall is struck; only the camera is given the full range.
    const float length = Distance(origin, end);
    // Without a main camera follower the shot goes on unframed. Otherwise the view is asked for
    // the travel time plus 0.55 s, which makes 1.05 s for 44 units.
    if (CameraFollow* follow = CameraFollow::Main()) {
        follow->FrameDirectionalSpellCast(direction, range, static_cast<float>(TravelSeconds(length)) + FramingSeconds,
                                          FramingMinOrthoMul);
    }
    SpawnBeam(origin, direction, length);
    SpawnCastFlash(origin, direction);

    const float damage = UltraSnipeRules::ResolveDamage(cast.Power, cast.Level);
    auto hits = SkillStrikes::AlongBeam(origin, direction, length, HalfWidth);
    // Of five units with three allowed, the last two are dropped, so the hits must come nearest
    // first. The minimum matters when fewer were met: resizing to a larger number would add empty
    // hits.
    hits.resize(std::min(hits.size(), static_cast<size_t>(UltraSnipeRules::GetMaxPierceTargets(cast.Level))));
    for (const SkillStrikes::BeamHit& hit : hits) {
        // The delay may outlive the target, hence the Ref. The spark still shows where the unit
        // was met, but damage and sound are left out.
        Delayed::Run(TravelSeconds(hit.distance), [cast, damage, place = hit.place, target = Ref(hit.target)] {
            SpawnPierceSpark(place);
            if (!target) return;
            SkillStrikes::Land(cast, *target, damage, CombatImpactSkillKind::UltraSnipe);
            SkillAudio::PlayUltraSnipeHit();
        });
    }
    // Comes at the end of the line even when nothing was hit or the allowed number was reached
    // earlier.
    Delayed::Run(TravelSeconds(length), [end, direction] { SpawnEndFlash(end, direction); });
}

}  // namespace

const ActiveSkill SkillCasts::UltraSnipe = {.Cast = OnCast};
