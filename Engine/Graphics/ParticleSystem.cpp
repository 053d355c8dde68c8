/*
 * Runs particles from birth to death. AdvanceAll walks a list that systems enter when constructed
 * and leave when destroyed; Advance ages and moves the living, emits new ones, lets ribbons follow
 * and notes the node's place, from which the next frame measures its way. With worldSpace,
 * EmissionPose applies the node's pose at birth; without it, Pose does so while drawing, so it is
 * never applied twice. _trails runs parallel to _particles by index, so moving a particle within
 * its list means moving its trail too.
 */
#include "Engine/Graphics/ParticleSystem.h"

#include <algorithm>

#include "Engine/Base/Random.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float Gravity = 9.81f;

std::vector<ParticleSystem*>& All() {
    static std::vector<ParticleSystem*> s_systems;
    return s_systems;
}

float Pick(const ParticleRange& range) {
    return range.low == range.high ? range.low : Random::Range(range.low, range.high);
}

Color Pick(const ParticleColor& color) {
    switch (color.mode) {
        case ParticleColor::Mode::Constant: return color.a;
        case ParticleColor::Mode::BetweenTwo: return Math::Lerp(color.a, color.b, Random::Value());
        default: return color.gradient.At(Random::Value());
    }
}

struct Birth {
    Vector2 position, direction;
};

// Shapes have three dimensions and are seen from the front: what leaves a sphere towards the viewer hardly moves.
Birth Pick(const ParticleShape& shape) {
    switch (shape.kind) {
        case ParticleShape::Kind::Cone: {
            const Vector2 onBase = Random::InsideUnitCircle();
            const Vector2 axis = Math::DirectionOf(shape.direction);
            const Vector2 position =
                axis.Perpendicular() * (onBase.x * shape.radius) + axis * (shape.length * Random::Value());
            // The same x sets the place beside the axis and the tilt: x = 0.5 with an angle of 30
            // turns the direction by 15 degrees.
            return {position, Math::DirectionOf(shape.direction + shape.angle * onBase.x)};
        }
        case ParticleShape::Kind::Circle: {
            const Vector2 outward = Math::DirectionOf(Random::Range(0.0f, 360.0f));
            // Thickness 1 fills the disc, 0 leaves only the rim. At 0.5 the inner edge is 0.5, and
            // a random value of 0.5 gives the root of 0.625, about 0.79 of the radius.
            const float inner = 1.0f - Math::Clamp01(shape.thickness);
            // Even over the area: the outer parts of a ring hold more.
            const float distance = std::sqrt(Math::Lerp(inner * inner, 1.0f, Random::Value()));
            return {outward * (distance * shape.radius), outward};
        }
        case ParticleShape::Kind::Sphere: {
            const Vector2 around = Math::DirectionOf(Random::Range(0.0f, 360.0f));
            const float depth = Random::Range(-1.0f, 1.0f);
            const Vector2 outward = around * std::sqrt(1.0f - depth * depth);
            // The cube root spreads places evenly over the volume: half of them lie beyond 0.79 of
            // the radius, before depth is flattened away.
            return {outward * (std::cbrt(Random::Value()) * shape.radius), outward};
        }
        default: return {{}, {0.0f, 1.0f}};
    }
}

}  // namespace

ParticleSystem::ParticleSystem() { All().push_back(this); }
ParticleSystem::~ParticleSystem() { std::erase(All(), this); }

// --- Control ---

void ParticleSystem::Play() {
    if (_emitting) return;
    _playing = _emitting = true;
    _age = _toEmit = 0.0f;
    // Else the way from an old place would count as movement in the first frame and be filled with
    // particles.
    _lastPosition = Node().DrawnWorld().offset;
}

void ParticleSystem::StopAndClear() {
    _playing = _emitting = false;
    _particles.clear();
    _trails.clear();
}

void ParticleSystem::OnDisable() { StopAndClear(); }

void ParticleSystem::Emit(const Particle& particle) {
    _playing = true;
    if (static_cast<int>(_particles.size()) >= maxParticles) return;
    _particles.push_back(particle);
    // A particle handed in without life left starts with its full lifetime.
    if (particle.life <= 0.0f) _particles.back().life = particle.lifetime;
    _particles.back().drift += DrawDrift();
}

void ParticleSystem::SetParticles(std::span<const Particle> particles) {
    _playing = true;
    _particles.assign(particles.begin(), particles.end());
}

// --- A frame ---

void ParticleSystem::AdvanceAll() {
    auto& systems = All();
    for (size_t i = 0; i < systems.size(); ++i) {
        ParticleSystem& system = *systems[i];
        if (!system._playing || !system.IsActive()) continue;
        system.Advance(system.realTime ? Clock::RealDelta() : Clock::Delta());
        if (!system._playing && system.destroyWhenDone) system.Node().Destroy();
    }
}

void ParticleSystem::Advance(float frameDelta) {
    const float delta = frameDelta * _simulationSpeed;
    if (delta > 0.0f) {
        // Ageing comes first: Spawn moves newcomers by their own share of this frame, and they
        // must not be moved twice.
        Age(delta);
        EmitOverTime(delta);
    }
    if (ribbons) AdvanceTrails(frameDelta);
    _lastPosition = Node().DrawnWorld().offset;
    if (!_emitting && _particles.empty()) _playing = false;
}

void ParticleSystem::Age(float delta) {
    size_t kept = 0;
    for (size_t i = 0; i < _particles.size(); ++i) {
        _particles[i].life -= delta;
        if (_particles[i].life <= 0.0f) continue;
        Move(_particles[i], delta);
        // Closes gaps and keeps the order: if B of A, B, C dies, C takes slot 1 and its trail is
        // swapped along. Particles added since the last AdvanceTrails may have no trail yet.
        if (kept != i) {
            _particles[kept] = _particles[i];
            if (i < _trails.size()) std::swap(_trails[kept], _trails[i]);
        }
        ++kept;
    }
    _particles.resize(kept);
    if (_trails.size() > kept) _trails.resize(kept);
}

void ParticleSystem::EmitOverTime(float delta) {
    if (!_emitting) return;
    const float from = _age;
    // Without a loop the last frame counts only in part: duration 1, age 0.9 and delta 0.2 leave
    // 0.1.
    const float active = loop ? delta : Math::Clamp(duration - from, 0.0f, delta);
    const Affine pose = EmissionPose();

    // The particles that are due are spread over the frame's time and over the way that the node has moved.
    const Vector2 moved = Node().DrawnWorld().offset - _lastPosition, way = worldSpace ? moved : Vector2{};
    _toEmit += rate * active + ratePerUnit * moved.Length();
    const int count = std::min(Math::ToInt(_toEmit), maxParticles);
    // The fraction waits for the next frame: rate 10 over 0.125 seconds gives 1.25, so one is born
    // and 0.25 stays. Whole particles cut off by maxParticles are dropped, not owed.
    _toEmit -= std::floor(_toEmit);
    for (int i = 0; i < count; ++i) {
        // The middles of equal slices: two particles lie 0.25 and 0.75 of the way back.
        const float back = (static_cast<float>(i) + 0.5f) / static_cast<float>(count);
        Affine there = pose;
        there.offset -= way * back;
        Spawn(there, delta * back);
    }

    // Bursts begin at full life: after a slow frame a short flash would otherwise never be seen.
    const auto burst = [&](float begin, float end) {
        for (const ParticleBurst& one : bursts) {
            // The end is left out, so a burst at 0.1 fires in the frame that begins there and not
            // also in the one that ends there.
            if (one.time < begin || one.time >= end) continue;
            for (int i = 0; i < one.count; ++i) Spawn(pose, 0.0f);
        }
    };
    _age += delta;
    burst(from, _age);
    if (_age < duration) return;
    if (!loop) {
        _emitting = false;
        return;
    }
    // The rest carries over into the next round: 1.03 with a duration of 1 becomes 0.03, and
    // bursts before 0.03 still fire in this frame.
    _age = duration > 0.0f ? std::fmod(_age, duration) : 0.0f;
    burst(0.0f, _age);
}

void ParticleSystem::Spawn(const Affine& pose, float secondsAgo) {
    if (static_cast<int>(_particles.size()) >= maxParticles) return;

    Birth birth = Pick(shape);
    if (shape.randomDirection > 0.0f) {
        const Vector2 random = Math::DirectionOf(Random::Range(0.0f, 360.0f));
        birth.direction = Math::Lerp(birth.direction, random, shape.randomDirection).Normalized();
    }
    Particle particle;
    particle.position = pose.Apply(birth.position);
    particle.velocity = pose.ApplyDirection(birth.direction * Pick(speed));
    // Particles in the world aren't scaled by the node when drawn, so its scale goes in at birth;
    // the others get it from Pose.
    particle.size = Pick(size) * (worldSpace ? pose.yAxis.Length() : 1.0f);
    particle.rotation = Pick(rotation);
    particle.spin = Pick(spin);
    particle.color = Pick(color);
    particle.lifetime = Pick(lifetime);
    particle.drift = DrawDrift();
    particle.life = particle.lifetime - secondsAgo;
    if (particle.life <= 0.0f) return;
    // Catches up on the time since birth. Velocity, drift and life must be set by now, as Move
    // reads them all.
    Move(particle, secondsAgo);
    _particles.push_back(particle);
}

Vector2 ParticleSystem::DrawDrift() const {
    if (!velocity) return {};
    const Vector2 drift{Pick(velocity->x), Pick(velocity->y)};
    // `velocity` may be given in world directions while the particles live in the node's space, or the other way round.
    if (velocity->world == worldSpace) return drift;
    return Math::Rotate(drift, worldSpace ? Node().Rotation() : -Node().Rotation());
}

float ParticleSystem::FactorOf(const Particle& particle) const {
    return speedOverLife ? speedOverLife->At(particle.Age()) : 1.0f;
}

Vector2 ParticleSystem::VelocityOf(const Particle& particle) const {
    Vector2 total = particle.velocity + particle.drift;
    if (velocity && (velocity->radial != 0.0f || velocity->orbital != 0.0f)) {
        const Vector2 fromCenter = particle.position - (worldSpace ? Node().DrawnWorld().offset : Vector2{});
        // The radial part has the same speed everywhere. The orbital one grows with distance, so
        // that the angle per second stays equal: 3 at a distance of 2 makes 6 units per second.
        total += fromCenter.Normalized() * velocity->radial + fromCenter.Perpendicular() * velocity->orbital;
    }
    return total * FactorOf(particle);
}

void ParticleSystem::Move(Particle& particle, float delta) const {
    if (gravity != 0.0f) {
        const Vector2 pull{0.0f, -Gravity * gravity * delta};
        particle.velocity += worldSpace ? pull : Math::Rotate(pull, -Node().Rotation());
    }
    if (velocity && velocity->orbital != 0.0f) {
        // Turning about the centre keeps the distance; a straight step along the circle would not.
        const Vector2 center = worldSpace ? Node().DrawnWorld().offset : Vector2{};
        // orbital is in radians per second, while Rotate takes degrees: 1 over 0.1 seconds turns
        // by about 5.7.
        const float turn = velocity->orbital * FactorOf(particle) * delta * Math::RadToDeg;
        particle.position = center + Math::Rotate(particle.position - center, turn);
        // VelocityOf still holds the orbital part, which the turn has already covered. It is taken
        // at the new position, as VelocityOf does below, so the two cancel and the particle's own
        // velocity, drift and radial part remain.
        const Vector2 along = (particle.position - center).Perpendicular() * (velocity->orbital * FactorOf(particle));
        particle.position += (VelocityOf(particle) - along) * delta;
    } else {
        particle.position += VelocityOf(particle) * delta;
    }
    particle.rotation += particle.spin * delta;
}

// --- Poses ---

Affine ParticleSystem::EmissionPose() const {
    const Vector2 scale = scaleWithParents ? Node().WorldScale() : Node().LocalScale();
    if (worldSpace) return Affine::Pose(Node().DrawnWorld().offset, Node().Rotation(), scale);
    return {};
}

Affine ParticleSystem::Pose() const {
    if (worldSpace) return {};
    const Vector2 scale = scaleWithParents ? Node().WorldScale() : Node().LocalScale();
    return Affine::Pose(Node().DrawnWorld().offset, Node().Rotation(), scale);
}
