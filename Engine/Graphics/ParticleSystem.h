// Many small pictures that fly, fade and are gone. Set up wholly in code, then played:
//
//     auto& sparks = node.Add<ParticleSystem>();
//     sparks.duration = 0.1f;
//     sparks.loop = false;
//     sparks.lifetime = {0.2f, 0.5f};
//     sparks.bursts = {{0.0f, 24}};
//     sparks.destroyWhenDone = true;
//     sparks.Play();
//
// Settings are plain members; change them before Play, or any time for what is emitted afterwards.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Engine/Graphics/Gradient.h"
#include "Engine/Graphics/WorldView.h"

// A constant, or drawn anew for each particle.
struct ParticleRange {
    float low = 0.0f, high = 0.0f;
    ParticleRange() = default;
    ParticleRange(float constant) : low(constant), high(constant) {}
    ParticleRange(float a, float b) : low(a), high(b) {}
};

struct Particle {
    Vector2 position;  // in the system's space
    Vector2 velocity;
    Color color;  // at birth; the colour over life is multiplied with it
    float size = 1.0f;
    float rotation = 0.0f, spin = 0.0f;  // degrees, degrees a second
    float life = 0.0f, lifetime = 1.0f;  // seconds left (0 when emitted = all), and at birth
    Vector2 drift;                       // added to the velocity; drawn at birth from the system's `velocity`

    float Age() const { return lifetime > 0.0f ? 1.0f - life / lifetime : 1.0f; }  // 0 = born, 1 = gone
};

struct ParticleColor {
    enum class Mode : uint8_t { Constant, BetweenTwo, FromGradient };
    Mode mode = Mode::Constant;
    Color a, b;
    Gradient gradient;
    ParticleColor() = default;
    ParticleColor(Color constant) : a(constant), b(constant) {}
    // One random fraction for all channels.
    ParticleColor(Color from, Color to) : mode(Mode::BetweenTwo), a(from), b(to) {}
    ParticleColor(Gradient g) : mode(Mode::FromGradient), gradient(std::move(g)) {}
};

struct ParticleShape {
    enum class Kind : uint8_t { None, Cone, Circle, Sphere };
    Kind kind = Kind::Cone;
    float radius = 1.0f;
    float angle = 25.0f;           // cone: half-angle in degrees
    float direction = 90.0f;       // cone: where it opens to, degrees from +x
    float length = 0.02f;          // cone: how deep its base is
    float thickness = 1.0f;        // circle: 0 = the rim, 1 = the whole disc
    float randomDirection = 0.0f;  // 0..1
};

struct ParticleBurst {
    float time = 0.0f;
    int count = 0;
};

struct ParticleVelocity {  // added over life
    ParticleRange x, y;
    bool world = false;
    float orbital = 0.0f;  // radians a second about the centre
    float radial = 0.0f;   // units a second away from it
};

// A ribbon behind every particle, which ends with it. When SetParticles gives a particle a longer life than it had, or
// almost none, its ribbon begins anew.
struct ParticleRibbons {
    float lifetime = 0.28f;  // share of the particle's
    float minDistance = 0.03f;
    Curve width = Curve::Linear(1.0f, 0.12f);  // × the particle's size
    Gradient color;
};

class ParticleSystem : public WorldView {
public:
    enum class Facing : uint8_t { View, Velocity, Flat };  // Flat: an ellipse, 0.3 as high as wide

    // --- Emission ---
    float duration = 5.0f;
    bool loop = true;
    bool destroyWhenDone = false;  // its node, once emission is over and the last particle gone
    bool realTime = false;         // runs on during a pause
    int maxParticles = 1000;       // emission beyond it is dropped
    float rate = 10.0f;            // a second
    float ratePerUnit = 0.0f;      // for each unit that the node moves
    std::vector<ParticleBurst> bursts;
    ParticleShape shape;

    // --- At birth ---
    ParticleRange lifetime = 5.0f, speed = 5.0f, size = 1.0f;
    ParticleRange rotation, spin;
    ParticleColor color;
    float gravity = 0.0f;  // × 9.81 downwards

    // --- Over life ---
    bool worldSpace = false;        // particles stay where they are when the node moves
    bool scaleWithParents = false;  // size, speed and shape too, not only the position; else the node's own
    std::optional<ParticleVelocity> velocity;
    std::optional<Curve> speedOverLife, sizeOverLife;
    std::optional<Gradient> colorOverLife;

    // --- Look ---
    Facing facing = Facing::View;
    float lengthScale = 1.0f, speedScale = 0.0f;  // Velocity: length = size × lengthScale + speed × speedScale
    std::optional<ParticleRibbons> ribbons;

    // --- Control ---
    ParticleSystem();
    ~ParticleSystem() override;
    void Play();  // from its start, unless it is emitting already
    void StopAndClear();
    bool IsPlaying() const { return _playing; }  // emitting, or particles left
    void SetSimulationSpeed(float speed) { _simulationSpeed = speed; }
    void Emit(const Particle& particle);                    // now, exactly this one
    std::span<Particle> Particles() { return _particles; }  // may be rewritten
    void SetParticles(std::span<const Particle> particles);

    // Advances all systems; once per frame, after the late callbacks.
    static void AdvanceAll();

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;
    void OnDisable() override;

private:
    struct Trail {
        struct Point {
            Vector2 position;
            float age;
        };
        std::vector<Point> points;  // oldest first; the particle itself is the end
        float life = 0.0f;          // the particle's, when it was last seen
    };

    Affine Pose() const;          // from the particles' space to the world, where it is drawn this frame
    Affine EmissionPose() const;  // the same for new particles: those in world space start at the node
    void Advance(float delta);
    void EmitOverTime(float delta);
    void Move(Particle& particle, float delta) const;
    void Age(float delta);
    void Spawn(const Affine& pose, float secondsAgo);
    Vector2 DrawDrift() const;
    void AdvanceTrails(float delta);
    void DrawTrails(Painter& painter, const Affine& toScreen) const;
    float FactorOf(const Particle& particle) const;      // of the speed, at its age
    Vector2 VelocityOf(const Particle& particle) const;  // all that moves it now
    Bounds Around(const Affine& pose) const;

    std::vector<Particle> _particles;
    std::vector<Trail> _trails;  // by particle, when there are ribbons
    Vector2 _lastPosition;
    float _age = 0.0f, _toEmit = 0.0f, _simulationSpeed = 1.0f;
    bool _playing = false, _emitting = false;
};
