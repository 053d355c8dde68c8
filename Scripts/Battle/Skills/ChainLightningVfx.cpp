/*
 * Draws a lightning bolt that runs from the caster through a list of stops. Play schedules one
 * delayed callback per stop, which creates an Arc from the previous stop, throws a burst of sparks
 * at the new one and lets its unit crackle if it still exists. An Arc follows its two ends from
 * frame to frame, while Jitter picks new random offsets at a fixed interval and Draw lays them
 * along the current line between the ends. It destroys its own node when its time is up, so the
 * caller has nothing to clean up.
 */
#include "Battle/Skills/ChainLightningVfx.h"

#include <algorithm>
#include <array>

#include "Battle/Feedback/SparkEmitter.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/Delayed.h"

namespace {

using ChainLightningVfx::Stop;

constexpr Color Core{0.95f, 1.0f, 1.0f}, Cyan{0.384f, 0.941f, 1.0f}, DeepCyan{0.05f, 0.7f, 0.95f};
constexpr float JumpDelay = 0.045f;     // from one arc to the next
constexpr float IntensityLoss = 0.38f;  // over the whole bolt
constexpr float Weakest = 0.55f, Strongest = 1.2f;

// --- Sparks ---

void SpawnBurst(Vector2 place, float size, int count) {
    static const Gradient s_colors({{0.0f, Core}, {0.55f, Cyan}, {1.0f, DeepCyan}}, {});
    ParticleSystem& burst = SparkEmitter::Create("ChainLightningBurst", place, 0.16f, 77);
    burst.lifetime = {0.12f, 0.3f};
    burst.speed = {4.5f * size, 9.5f * size};
    burst.size = {0.28f * size, 0.72f * size};
    burst.color = s_colors;
    burst.maxParticles = 160;
    // With the count held to 10 to 72, one burst stays under the limit of 160 particles.
    burst.bursts = {{0.0f, Math::Clamp(count, 10, 72)}};
    burst.shape = {.kind = ParticleShape::Kind::Sphere, .radius = 0.14f * size};
    burst.sizeOverLife = Curve::Linear(1.0f, 0.1f);
    // Holds opacity keys without colours, so the fade is separate from the hue that s_colors
    // gives.
    burst.colorOverLife = Gradient({}, {{0.0f, 1.0f}, {0.5f, 0.9f}, {1.0f, 0.0f}});
    burst.Play();
}

// Takes 95% of half the longer side of the collider's bounds: 1.2 by 2.0 gives 0.95, and a side of
// 4 gives 1.9, which is cut to 1.6. A unit without a collider counts as 0.5.
float BodyRadius(const SceneNode& unit) {
    const auto* body = unit.GetInChildren<Collider>();
    if (!body) return 0.5f;
    const Vector2 size = body->WorldBounds().Size();
    return Math::Clamp(0.95f * std::max(size.x, size.y) / 2.0f, 0.25f, 1.6f);
}

// Sparks all over a struck body, for a while.
void AttachCrackle(SceneNode& unit, float intensity) {
    static const Gradient s_colors({{0.0f, Core}, {0.6f, Cyan}, {1.0f, {0.1f, 0.75f, 1.0f}}}, {});
    SceneNode& node = SceneNode::Create("ChainLightningShock", &unit);
    auto& crackle = node.Add<ParticleSystem>();
    crackle.SetMaterial(CombatSoftParticle::AdditiveMaterial());
    crackle.SetSortingOrder(79);
    crackle.duration = 1.6f;
    crackle.loop = false;
    crackle.destroyWhenDone = true;
    // The emitter is a child of the unit and moves with it, but sparks already thrown stay where
    // they arose.
    crackle.worldSpace = true;
    crackle.lifetime = {0.08f, 0.2f};
    crackle.speed = {0.6f, 2.4f};
    crackle.size = {0.12f * intensity, 0.3f * intensity};
    crackle.color = s_colors;
    crackle.maxParticles = 120;
    // At intensity 1, 55 sparks a second that live 0.2 seconds at most make about 11 at once, far
    // below the limit of 120.
    crackle.rate = 55.0f * intensity;
    crackle.shape = {.kind = ParticleShape::Kind::Circle, .radius = BodyRadius(unit)};
    crackle.sizeOverLife = Curve::Linear(1.0f, 0.05f);
    crackle.colorOverLife = Gradient({}, {{0.0f, 1.0f}, {1.0f, 0.0f}});
    crackle.Play();
}

// --- One arc between two units, which it follows. It fades at once when one of them is gone. ---

class Arc : public Component {
public:
    // Has to run before the first OnFrame, which uses the lines made here. The order counts:
    // Jitter needs the ends from Follow, the intensity and the forks, and Draw needs the offsets
    // from Jitter.
    void Begin(const Stop& from, const Stop& to, float intensity) {
        _from = from;
        _to = to;
        Follow();
        _intensity = intensity;
        // The sorting orders rise from the halo through the glow and the forks to the core, so the
        // bright core lies in front.
        _halo = &AddLine("ArcHalo", 75, HaloWidth * intensity);
        _glow = &AddLine("ArcGlow", 76, GlowWidth * intensity);
        _core = &AddLine("ArcCore", 78, CoreWidth * intensity);
        for (LineView*& fork : _forks) fork = &AddLine("ArcFork", 77, 0.7f * CoreWidth * intensity);
        Jitter();
        Draw();
        Fade(1.0f);
    }
    void OnFrame() override {
        _age += Clock::Delta();
        // Takes 0.16 seconds from 1 to 0. A stop that had no unit from the start counts as gone
        // too, so the arc to an enemy that the bolt has killed is a short flash.
        if (!_from.unit || !_to.unit) _deadFade = std::max(0.0f, _deadFade - Clock::Delta() / DeadFadeSeconds);
        if (_age >= LifeSeconds || _deadFade <= 0.0f) return Node().Destroy();
        Follow();
        _untilJitter -= Clock::Delta();
        if (_untilJitter <= 0.0f) Jitter();
        // Runs even without a new jitter because the ends may have moved. The forks are placed in
        // Jitter and keep their place until the next one.
        Draw();
        // Full for the first half of the life, then falling evenly: 1 at 0.85 seconds, 0.5 at
        // 1.275 and 0 at 1.7.
        Fade(Math::Clamp01((1.0f - _age / LifeSeconds) * 2.0f) * _deadFade);
        const float flicker = 0.78f + 0.22f * Math::Noise(45.0f * _age, 0.0f);
        for (LineView* line : {_halo, _glow, _core}) line->SetWidthFactor(flicker);
    }

private:
    static constexpr float LifeSeconds = 1.7f, DeadFadeSeconds = 0.16f;
    static constexpr float JitterInterval = 0.045f, JitterAmplitude = 0.55f;
    static constexpr float PointSpacing = 0.42f;
    static constexpr int FewestPoints = 3, MostPoints = 26;
    static constexpr float HaloWidth = 1.05f, GlowWidth = 0.55f, CoreWidth = 0.24f;
    static constexpr float ForkChance = 0.7f;
    static constexpr float Depth = -0.03f;

    void Follow() {
        _start = _from.Follow();
        _end = _to.Follow();
    }

    LineView& AddLine(const char* name, int order, float width) {
        auto& line = SceneNode::Create(name, &Node()).Add<LineView>();
        line.SetMaterial(CombatSoftParticle::AdditiveMaterial());
        line.SetSortingOrder(order);
        line.SetRoundness(2, 2);
        line.SetWidth(std::max(0.04f, width), std::max(0.04f, width));
        return line;
    }

    // Moves the arc's points sideways from the straight line, but not its ends.
    void Jitter() {
        // Set anew instead of added to, so a long frame causes one jitter and not several to catch
        // up.
        _untilJitter = JitterInterval;
        // A distance of 4 gives 10 pieces and so 11 points. At least 3 leave one inner point to
        // move; beyond a distance of 10.5 the limit of 26 holds and the points lie further apart.
        const int points =
            Math::Clamp(Math::CeilToInt(Distance(_start, _end) / PointSpacing) + 1, FewestPoints, MostPoints);
        _offsets.assign(static_cast<size_t>(points), 0.0f);
        const float most = JitterAmplitude * _intensity;
        for (int i = 1; i < points - 1; ++i) {
            // The sine lets the middle swing widest. With 11 points at intensity 1, point 5 moves
            // by up to 0.55 and point 1 by up to 0.17.
            const float along = static_cast<float>(i) / static_cast<float>(points - 1);
            _offsets[static_cast<size_t>(i)] = std::sin(Math::Pi * along) * Random::Range(-most, most);
        }
        // Comes after the offsets are filled, since a fork takes its root from them.
        for (LineView* fork : _forks) Fork(*fork);
    }

    void Draw() {
        const Vector2 way = _end - _start, side = way.Normalized().Perpendicular();
        // Shared by all arcs, so its memory is reused. It is cleared on each call and carries
        // nothing over from another arc.
        static std::vector<Vector3> s_points;
        s_points.clear();
        for (size_t i = 0; i < _offsets.size(); ++i) {
            // Jitter leaves at least three offsets, so the divisor is 2 or more.
            const float along = static_cast<float>(i) / static_cast<float>(_offsets.size() - 1);
            s_points.emplace_back(_start + way * along + side * _offsets[i], Depth);
        }
        for (LineView* line : {_halo, _glow, _core}) line->SetPoints(s_points);
    }

    void Fork(LineView& fork) {
        const Vector2 way = _end - _start, direction = way.Normalized(), side = direction.Perpendicular();
        // Ends that coincide give no direction to branch off in. Otherwise the choice is made anew
        // at each jitter, which lets forks come and go.
        const bool isShown = way.Length() > 1e-4f && Random::Value() <= ForkChance;
        fork.SetVisible(isShown);
        if (!isShown) return;
        const float along = Random::Range(0.25f, 0.7f);
        // Rounds down to the point before: with 11 offsets, 0.47 along gives 4.7 and so offset 4.
        // As along ends at 0.7, the index stays in range.
        const float offset = _offsets[static_cast<size_t>(along * static_cast<float>(_offsets.size() - 1))];
        const float length = Random::Range(0.16f, 0.34f) * way.Length();
        const float turn = Random::Value() < 0.5f ? 1.0f : -1.0f;
        // The sideways part is 1 against -0.4 to 0.6 along the arc, so a fork leaves at roughly 59
        // to 112 degrees from the arc's direction.
        const Vector2 toTip = (direction * Random::Range(-0.4f, 0.6f) + side * turn).Normalized() * length;
        const Vector2 root = _start + way * along + side * offset;
        // Draws a new random value on each call, so the two middle points bend independently while
        // root and tip stay put.
        const auto bend = [&] { return side * (Random::Range(-0.18f, 0.18f) * _intensity); };
        fork.SetPoints(std::array{Vector3{root, Depth}, Vector3{root + toTip / 3.0f + bend(), Depth},
                                  Vector3{root + toTip * (2.0f / 3.0f) + bend(), Depth}, Vector3{root + toTip, Depth}});
    }

    void Fade(float alpha) {
        const auto paint = [](LineView& line, Color from, Color to, float visible) {
            line.SetColors(from.WithAlpha(visible), to.WithAlpha(visible));
        };
        paint(*_halo, HaloColor, HaloColor, 0.35f * alpha);
        paint(*_glow, Cyan, Cyan, 0.95f * alpha);
        paint(*_core, CoreStart, CoreEnd, alpha);
        for (LineView* fork : _forks) paint(*fork, ForkColor, ForkColor, 0.9f * alpha);
    }

    static constexpr Color HaloColor{0.4f, 0.95f, 1.0f}, ForkColor{0.75f, 0.99f, 1.0f};
    static constexpr Color CoreStart{0.97f, 1.0f, 1.0f}, CoreEnd{0.6f, 0.98f, 1.0f};

    // Own copies: Follow refreshes their place, which stays at the last known position once the
    // unit is gone.
    Stop _from, _to;
    Vector2 _start, _end;
    float _intensity = 1.0f, _age = 0.0f, _untilJitter = 0.0f;
    float _deadFade = 1.0f;  // runs out when one of them is gone
    LineView *_halo = nullptr, *_glow = nullptr, *_core = nullptr;
    std::array<LineView*, 2> _forks{};
    std::vector<float> _offsets;
};

}  // namespace

void ChainLightningVfx::Play(SceneNode& caster, const std::vector<Stop>& stops) {
    if (stops.empty()) return;
    SpawnBurst(caster.Position(), 1.0f, 18);
    Stop from{caster, caster.Position()};
    for (size_t i = 0; i < stops.size(); ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(stops.size());
        // With four stops the intensities are 1, 0.905, 0.81 and 0.715. The divisor is the number
        // of stops, so the full loss isn't quite reached.
        const float intensity = Math::Clamp(1.0f - IntensityLoss * along, Weakest, Strongest);
        // Captures copies because the caller's list may be gone when the delay ends. It is mutable
        // since Follow updates the place in the copy.
        Delayed::Run(JumpDelay * static_cast<float>(i), [from, to = stops[i], intensity]() mutable {
            SceneNode::Create("ChainLightningArc").Add<Arc>().Begin(from, to, intensity);
            SpawnBurst(to.Follow(), 1.1f * intensity + 0.35f, Math::RoundToInt(28.0f * intensity));
            if (to.unit) AttachCrackle(*to.unit, intensity);
        });
        // The next arc starts where this one ends. The callback above already holds its own copy
        // of the old start.
        from = stops[i];
    }
}
