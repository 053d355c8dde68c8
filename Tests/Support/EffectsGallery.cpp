/*
 * Builds a scene of demanding effects: a black hole that keeps running, four letter pictures with
 * lightning between them, and a hero picture with a level-up effect. BuildEffectsGallery makes the
 * lasting nodes once, then hands an action to Again that starts Strike and the level-up effect
 * anew. What the black hole moves by code goes through EveryFrame, whose lambda gets the frame's
 * delta. Strike's nodes are fresh on each call and clean up after themselves: an Arc destroys its
 * node at 1.7 seconds, a Burst is set to go when it is done.
 */
#include "Tests/Support/EffectsGallery.h"

#include <array>
#include <functional>

#include "Battle/Feedback/LevelUpVfx.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "Tests/Support/Again.h"
#include "Tests/Support/CaveFloor.h"

namespace {

// Runs a lambda once a frame, so that a small movement needs no class of its own. Both uses
// capture only a reference to the node it sits on or to another component of that node, which
// keeps the reference from outliving its target.
class EveryFrame : public Component {
public:
    // Must be set right after Add: calling an empty std::function throws.
    std::function<void(float)> action;
    void OnLateFrame() override { action(Clock::Delta()); }
};

MaterialPtr SoftLight() {
    // Made at the first call and then shared by the emitters and the arcs. The pointer is never
    // deleted, so no destructor releases the texture at program exit, when the graphics may
    // already be gone.
    static const MaterialPtr& s_light = *new MaterialPtr(Material::Additive(Pictures::SoftDot(64)->GetTexture()));
    return s_light;
}

SceneNode& Child(const char* name, SceneNode* parent, Vector3 place) {
    SceneNode& node = SceneNode::Create(name, parent);
    node.SetLocalPosition(place);
    return node;
}

SpriteView& Show(const char* path, Vector2 place, float width, int order) {
    SpriteView& view = Child(path, nullptr, place).Add<SpriteView>();
    view.SetSprite(Resources::LoadSprite(path));
    view.SetSortingOrder(order);
    Pictures::FitWidth(view, width);
    return view;
}

ParticleSystem& Emitter(SceneNode& node, int order, MaterialPtr material = SoftLight()) {
    ParticleSystem& system = node.Add<ParticleSystem>();
    system.SetMaterial(std::move(material));
    system.SetSortingOrder(order);
    // Without a rate nothing flows by itself; the caller sets a rate, gives bursts, or writes the
    // particles.
    system.rate = 0.0f;
    return system;
}

// A burst that is over by itself.
ParticleSystem& Burst(const char* name, Vector2 place, int order, float duration) {
    // The caller still fills in bursts, shape and colors, and calls Play last.
    ParticleSystem& system = Emitter(Child(name, nullptr, place), order);
    system.duration = duration;
    system.loop = false;
    system.worldSpace = true;
    system.destroyWhenDone = true;
    return system;
}

// --- A black hole: written particles with ribbons, orbits, meshes, a ring ---

MaterialPtr RoundPicture(Material::Blend blend, int side, Color (*at)(float)) {
    const TexturePtr texture = Texture::Create(side, side);
    const float half = static_cast<float>(side - 1) * 0.5f;
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            // The argument is the distance from the middle, where 1 is the edge of the picture. In
            // the corners it reaches about 1.41, so the function passed in has to cope with more
            // than 1.
            texture->Set(x, y, at(Vector2{static_cast<float>(x) - half, static_cast<float>(y) - half}.Length() / half));
        }
    }
    return blend == Material::Blend::Alpha ? Material::Alpha(texture) : Material::Additive(texture);
}

void BuildSpiral(SceneNode& node, float radius) {
    struct Mote {
        float age, angle;
    };
    constexpr float Life = 1.85f;
    // Static, so the lambda below can use it after this function has returned. It also means one
    // spiral at a time: two would share these motes and age them twice a frame.
    static std::array<Mote, 54> s_motes;
    // Random ages spread the motes over the whole path from the first frame, instead of sending
    // them all off from the rim together.
    for (Mote& mote : s_motes) mote = {Random::Range(0.0f, Life), Random::Range(0.0f, Math::Pi * 2.0f)};

    ParticleSystem& system = Emitter(node, -2);
    // The system must not move or age anything itself, because the action below writes all 54
    // particles anew in each frame.
    system.SetSimulationSpeed(0.0f);
    system.ribbons = ParticleRibbons{};
    system.ribbons->color = Gradient({1, 0.96f, 0.3f, 0.95f}, {1, 0.72f, 0.12f, 0});
    node.Add<EveryFrame>().action = [&system, radius](float delta) {
        std::array<Particle, 54> particles;
        for (size_t i = 0; i < particles.size(); ++i) {
            Mote& mote = s_motes[i];
            mote.age += delta;
            const bool begins = mote.age >= Life;
            // Keeps what is left over beyond the lifetime, so the rhythm doesn't depend on the
            // frame rate: an age of 1.86 starts again at 0.01, at a new angle.
            if (begins) mote = {mote.age - Life, Random::Range(0.0f, Math::Pi * 2.0f)};
            const float t = mote.age / Life;
            // The cubic part makes a mote turn faster the further in it gets. Of its 1.55 turns it
            // has done about 0.32 at half its life (0.22 * 0.5 + 0.78 * 0.125 = 0.2075, times
            // 1.55).
            const float angle = 1.55f * (0.22f * t + 0.78f * t * t * t) * Math::Pi * 2.0f + mote.angle;
            // The distance shrinks from 0.93 to 0.06 of the radius, slowly at first. Color stays
            // full until 0.72 of the life and then fades to nothing, while the size goes from 0.2
            // to 0.045.
            particles[i] = {.position = Math::DirectionOf(angle * Math::RadToDeg) * ((0.93f - 0.87f * t * t) * radius),
                            .color = {1, 0.96f, 0.28f, t < 0.72f ? 1.0f : 1.0f - (t - 0.72f) / 0.28f},
                            .size = 0.2f - 0.155f * t * t,
                            .life = begins ? 0.001f : std::max(0.04f, Life - mote.age),
                            .lifetime = Life};
        }
        system.SetParticles(particles);
    };
}

// The parts are children of one node, so they move and turn with it. Their sorting orders run from
// -7 for the mist to -1 for the horizon, below the letters at 1.
void BuildBlackHole(Vector2 place) {
    constexpr float Radius = 2.255f;
    SceneNode& hole = Child("BlackHole", nullptr, place);
    MeshView& halo = Child("Halo", &hole, {}).Add<MeshView>();
    halo.SetMesh(Mesh::Quad(Radius * 1.32f, Radius * 1.32f));
    halo.SetSortingOrder(-5);
    halo.SetMaterial(RoundPicture(Material::Blend::Additive, 128, [](float d) {
        // A thin ring: u is 1 at a distance of 0.875 and falls to 0 at 0.84 inwards and at 0.92
        // outwards. Elsewhere it is negative, which SmoothStep clamps.
        const float u = d <= 0.875f ? (d - 0.84f) / 0.035f : (0.92f - d) / 0.045f;
        return Color::White.WithAlpha(Math::SmoothStep(0.0f, 0.22f, u));
    }));
    MeshView& mass = Child("Mass", &hole, {}).Add<MeshView>();
    mass.SetMesh(Mesh::Quad(Radius, Radius));
    mass.SetSortingOrder(-6);
    mass.SetMaterial(RoundPicture(Material::Blend::Alpha, 96, [](float d) {
        const float t = 1.0f - d, k = 0.05f * d;
        // Nearly black, with an alpha of 1 in the middle, 0.325 halfway out and 0.1 at the rim.
        // The check for 1 is needed because t * t would grow again towards the corners.
        return d >= 1.0f ? Color::Clear : Color{0.1f * k, 0.0f, 0.16f * k, 0.1f + 0.9f * t * t};
    }));

    ParticleSystem& suck = Emitter(hole, -4);
    suck.rate = 28.0f;
    suck.maxParticles = 72;
    suck.lifetime = 1.05f;
    // With no speed of their own, the particles get their movement from the velocity below. At
    // 1.85 inwards for 1.05 seconds they cover about 1.94, so one from the rim at 2.07 is gone
    // just before the middle.
    suck.speed = 0.0f;
    suck.size = {0.07f, 0.16f};
    suck.color = Color{0.55f, 0.18f, 0.95f, 0.55f};
    suck.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.92f * Radius, .thickness = 0.22f};
    suck.velocity = ParticleVelocity{.orbital = 0.65f, .radial = -1.85f};
    suck.Play();

    ParticleSystem& mist = Emitter(Child("Mist", &hole, {}), -7);
    mist.rate = 18.0f;
    mist.maxParticles = 36;
    mist.lifetime = 1.1f;
    mist.speed = 0.05f;
    mist.size = {0.35f, 0.7f};
    mist.color = Color{0.45f, 0.18f, 0.95f, 0.55f};
    mist.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.95f * Radius};
    mist.Play();

    LineView& horizon = Child("Horizon", &hole, {}).Add<LineView>();
    std::vector<Vector3> circle;
    // 64 steps of 5.625 degrees make 360. The first point isn't repeated at the end, as SetClosed
    // joins the last one to it.
    for (int i = 0; i < 64; ++i) circle.push_back(Math::DirectionOf(static_cast<float>(i) * 5.625f) * (1.12f * Radius));
    horizon.SetPoints(circle);
    // The points are relative to the node; in world space the ring would lie around the origin and
    // not around the hole.
    horizon.SetInWorldSpace(false);
    horizon.SetClosed(true);
    horizon.SetWidth(0.042f, 0.042f);
    horizon.SetRoundness(2, 2);
    horizon.SetColors({1, 1, 1, 0.7f}, {1, 1, 1, 0.7f});
    horizon.SetMaterial(Material::Additive());
    horizon.SetSortingOrder(-1);

    BuildSpiral(Child("Spiral", &hole, {}), Radius);
    hole.Add<EveryFrame>().action = [&hole](float delta) { hole.Turn(20.0f * delta); };
}

// --- Lightning from letter to letter ---

void AddSparks(Vector2 place, float size, int count) {
    ParticleSystem& sparks = Burst("Sparks", place, 77, 0.16f);
    sparks.lifetime = {0.12f, 0.3f};
    // Speed, size and radius grow with the size asked for, but not the times: all sparks start at
    // once and the last is gone after about 0.3 seconds.
    sparks.speed = {4.5f * size, 9.5f * size};
    sparks.size = {0.28f * size, 0.72f * size};
    sparks.color = Gradient({{0, {0.95f, 1, 1}}, {0.55f, {0.384f, 0.941f, 1}}, {1, {0.05f, 0.7f, 0.95f}}}, {});
    sparks.bursts = {{0.0f, count}};
    sparks.shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.14f * size};
    sparks.sizeOverLife = Curve::Eased({{0, 1}, {1, 0.1f}});
    sparks.colorOverLife = Gradient({}, {{0, 1}, {0.5f, 0.9f}, {1, 0}});
    sparks.Play();
}

// One flash between two places, drawn as three lines on the same points: a wide faint glow, a
// narrower one and a bright core. Strike sets from and to only after Add, so OnCreate doesn't use
// them; the first OnFrame shapes the lines.
class Arc : public Component {
public:
    Vector2 from, to;
    void OnCreate() override {
        AddLine(1.05f, {0.4f, 0.95f, 1, 0.35f}, 75);
        AddLine(0.55f, {0.384f, 0.941f, 1, 0.95f}, 76);
        AddLine(0.24f, {0.97f, 1, 1}, 78);
    }
    void OnFrame() override {
        _age += Clock::Delta();
        if (_age >= 1.7f) return Node().Destroy();
        // Full for the first half of its life, then fading evenly: at 1.275 seconds it is 0.5.
        const float alpha = std::min((1.0f - _age / 1.7f) * 2.0f, 1.0f);
        if (_age >= _reshapeAt) Reshape();
        for (const Layer& layer : _layers) {
            // Starts from the stored color, not from what the line shows now, or the fading would
            // multiply from frame to frame.
            const Color color = layer.color.WithAlpha(layer.color.a * alpha);
            layer.line->SetColors(color, color);
            // The layers read the same noise value, so they swell and shrink together.
            layer.line->SetWidthFactor(0.78f + 0.22f * Math::Noise(45.0f * _age, 0.0f));
        }
    }

private:
    struct Layer {
        LineView* line;
        Color color;
    };
    void AddLine(float width, Color color, int order) {
        LineView& line = SceneNode::Create("Line", &Node()).Add<LineView>();
        line.SetWidth(width, width);
        line.SetRoundness(2, 2);
        line.SetMaterial(SoftLight());
        line.SetSortingOrder(order);
        _layers.push_back({&line, color});
    }
    void Reshape() {
        _reshapeAt = _age + 0.045f;
        // About one point for every 0.42 units: a distance of 5.83 gives 14 + 1 = 15. The lower
        // limit of 3 leaves a point between the ends to bend and keeps count - 1 from being zero
        // below.
        const int count = Math::Clamp(Math::CeilToInt(Distance(from, to) / 0.42f) + 1, 3, 26);
        std::vector<Vector3> points;
        for (int i = 0; i < count; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(count - 1);
            // The sine is zero at both ends, which holds the flash to its two places, while the
            // middle may stray by up to 0.55.
            const float offset = std::sin(Math::Pi * t) * Random::Range(-0.55f, 0.55f);
            points.push_back(Math::Lerp(from, to, t) + (to - from).Normalized().Perpendicular() * offset);
        }
        for (const Layer& layer : _layers) layer.line->SetPoints(points);
    }

    std::vector<Layer> _layers;
    float _age = 0.0f, _reshapeAt = 0.0f;
};

// One arc for each pair of neighbours, with sparks where it arrives, so the first place gets none.
// Fewer than two places do nothing.
void Strike(std::span<const Vector2> places) {
    for (size_t i = 1; i < places.size(); ++i) {
        Arc& arc = SceneNode::Create("Arc").Add<Arc>();
        arc.from = places[i - 1];
        arc.to = places[i];
        AddSparks(places[i], 1.3f, 28);
    }
}

}  // namespace

void BuildEffectsGallery() {
    BuildCaveFloor();

    BuildBlackHole({-12, 6});
    // Static because the action below uses it long after this function has returned.
    static const std::array<Vector2, 4> s_chain{{{-19, -8}, {-14, -5}, {-9, -9}, {-5, -5}}};
    for (size_t i = 0; i < s_chain.size(); ++i) {
        // Takes one letter of the word for each place, so the word needs as many letters as the
        // chain has places.
        Show((std::string("Art/Monster/lowercase_letter/") + "bolt"[i]).c_str(), s_chain[i], 1.6f, 1);
    }
    Show("Art/Characters/Hero/blade_m1/blade_east_00", {10, 4}, 3.0f, 50);

    SceneNode::Create("Again").Add<Again>().action = [] {
        Strike(s_chain);
        LevelUpVfx::Play({10, 4});
    };
}
