/*
 * Throws one burst of sparks in a narrow cone along the blow. ContactPoint finds where they start,
 * and Play sets up a new emitter there. The emitter is started last, once all its settings are
 * made.
 */
#include "Battle/Feedback/CritHitSparkVfx.h"

#include "Battle/Feedback/SparkEmitter.h"

namespace {

constexpr int SparkCount = 9, MostSparks = 11;
constexpr float ConeHalfDeg = 24.0f;
constexpr float SpeedMin = 8.2f, SpeedMax = 17.0f;
constexpr float LifeMin = 0.12f, LifeMax = 0.26f;
constexpr float SizeMin = 0.07f, SizeMax = 0.16f;
constexpr float Gravity = 1.35f;
constexpr float ContactInset = 0.12f;
constexpr int SortingOrder = 88;
constexpr Color HotWhite{1.0f, 0.96f, 0.82f};
constexpr Color Ember{1.0f, 0.45f, 0.12f};
constexpr float FaintestDirection = 1e-3f;  // a shorter vector counts as no direction

}  // namespace

Vector3 CritHitSparkVfx::ContactPoint(Vector3 bodyCenter, Vector2 impactDir) {
    // Steps back against the blow: one flying right strikes 0.12 to the left of the centre.
    // Without a direction it is the centre itself.
    return bodyCenter - Vector3(impactDir.NormalizedOr({}, FaintestDirection) * ContactInset);
}

void CritHitSparkVfx::Play(Vector3 contact, Vector2 impactDir) {
    ParticleSystem& sparks = SparkEmitter::Create("CritHitSparks", contact, LifeMin, SortingOrder);
    sparks.realTime = true;  // they fly while the hit-stop holds everything else
    sparks.maxParticles = MostSparks;
    sparks.bursts = {{0.0f, SparkCount}};
    // Without a direction the cone points right.
    sparks.shape = {.kind = ParticleShape::Kind::Cone,
                    .radius = 0.03f,
                    .angle = ConeHalfDeg,
                    .direction = Math::AngleOf(impactDir.NormalizedOr({1.0f, 0.0f}, FaintestDirection)),
                    .length = 0.02f};
    sparks.lifetime = {LifeMin, LifeMax};
    sparks.speed = {SpeedMin, SpeedMax};
    sparks.size = {SizeMin, SizeMax};
    sparks.gravity = Gravity;
    sparks.color = {HotWhite, Ember};
    sparks.colorOverLife = Gradient({}, {{0.0f, 1.0f}, {0.45f, 0.85f}, {1.0f, 0.0f}});
    // A spark of size 0.1 is down to 0.07 at 35% of its life and to 0.005 at the end.
    sparks.sizeOverLife = Curve::Eased({{0.0f, 1.0f}, {0.35f, 0.7f}, {1.0f, 0.05f}});
    SparkEmitter::Stretch(sparks, 2.2f, 0.12f);
    sparks.Play();
}
