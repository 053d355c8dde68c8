/*
 * Makes short-lived nodes that fade on their own: lines for the streaks and rings for the bursts.
 * Each spawn function builds a node with its view, adds a fading component, sets that component's
 * values, starts its countdown and draws the first state by hand. From then on OnFrame turns the
 * remaining time into a share, which Show maps to width, radius and alpha. The effects share no
 * state, so several can overlap.
 */
#include "Battle/Enemies/LetterTraitDashVfx.h"

#include <array>

#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/RingView.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr Color TrailColor{0.55f, 0.95f, 1.0f, 0.95f};
constexpr float TrailEndAlpha = 0.05f;
constexpr float StartWidth = 0.38f, EndWidth = 0.06f;
constexpr float TrailSeconds = 0.28f;
constexpr int TrailOrder = 55;

constexpr float BossWidth = 3.6f, BossSeconds = 0.55f;
constexpr float SideWidth = 1.8f, SideSeconds = 0.42f, SideOffset = 0.22f;

constexpr float BurstSeconds = 0.28f, BurstStartRadius = 0.25f;
constexpr float BurstEndAlpha = 0.55f;  // where the line meets its start

// Counts real time down and tells what is left of it, from 1 to 0; then its node goes.
class Fading : public Component {
public:
    // Zero seconds is harmless: OnFrame destroys the node before it divides by the duration.
    void Begin(float seconds) { _left = _duration = seconds; }
    void OnFrame() final {
        _left -= Clock::RealDelta();
        if (_left <= 0.0f) return Node().Destroy();
        Show(_left / _duration);
    }

protected:
    virtual void Show(float rest) = 0;

private:
    float _left = 0.0f, _duration = 1.0f;
};

class Trail final : public Fading {
public:
    float widthScale = 1.0f;

    void Show(float rest) override {
        auto* line = Get<LineView>();
        // Only the starting end gets thinner. Halfway through, an ordinary streak is 0.19 wide at
        // its start and still 0.06 at its end.
        line->SetWidth(StartWidth * widthScale * rest, EndWidth * widthScale);
        line->SetColors(TrailColor.WithAlpha(TrailColor.a * rest), TrailColor.WithAlpha(TrailEndAlpha * rest));
    }
};

class Burst final : public Fading {
public:
    float endRadius = 1.0f;
    Color color;

    void Show(float rest) override {
        auto* ring = Get<RingView>();
        // The share runs from 1 down to 0, so the final radius comes first and the ring grows.
        // With an end radius of 1.15 it measures 0.7 at half time.
        ring->SetRadius(Math::Lerp(endRadius, BurstStartRadius, rest));
        ring->SetColors(color.WithAlpha(color.a * rest), color.WithAlpha(color.a * rest * BurstEndAlpha));
    }
};

void SpawnTrail(Vector2 from, Vector2 to, float widthScale, float duration, int sortingOrder) {
    SceneNode& node = SceneNode::Create("LetterDashVfx");
    auto& line = node.Add<LineView>();
    line.SetPoints(std::array<Vector3, 2>{from, to});
    line.SetSortingOrder(sortingOrder);
    auto& trail = node.Add<Trail>();
    trail.widthScale = widthScale;
    trail.Begin(duration);
    // Draws the full streak now instead of at the first OnFrame. The width scale has to be set
    // before this.
    trail.Show(1.0f);
}

void SpawnBurst(Vector2 center, float radius, Color color) {
    RingView& ring = LetterAuraRingVfx::CreateRing(nullptr, color, BurstStartRadius);
    ring.Node().SetPosition(center);
    auto& burst = ring.Node().Add<Burst>();
    burst.endRadius = radius;
    burst.color = color;
    burst.Begin(BurstSeconds);
    burst.Show(1.0f);
}

}  // namespace

namespace LetterTraitDashVfx {

void Play(Vector2 from, Vector2 to) { SpawnTrail(from, to, 1.0f, TrailSeconds, TrailOrder); }

void PlayBoss(Vector2 from, Vector2 to) {
    SpawnTrail(from, to, BossWidth, BossSeconds, TrailOrder + 1);
    // Two points that nearly coincide give no usable direction for the sideways offset. The main
    // streak and both rings appear even then.
    if (Distance(from, to) > 0.01f) {
        const Vector2 aside = (to - from).Normalized().Perpendicular() * SideOffset;
        SpawnTrail(from + aside, to + aside, SideWidth, SideSeconds, TrailOrder);
        SpawnTrail(from - aside, to - aside, SideWidth, SideSeconds, TrailOrder);
    }
    SpawnBurst(from, 0.85f, {0.55f, 0.95f, 1.0f, 0.9f});
    SpawnBurst(to, 1.15f, {0.75f, 1.0f, 1.0f, 0.95f});
}

}  // namespace LetterTraitDashVfx
