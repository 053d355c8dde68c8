/*
 * Draws a sudden change of place with short-lived components that remove themselves. PlayVanish
 * plays the first flash and starts a Ghost and a BlinkLine on nodes of their own, so they stay put
 * when the player moves. PlayArrive plays the second flash and starts PopIn on the player's node.
 * As PopIn changes the living hero, it keeps the scale it found and puts it back at the end,
 * together with the tint.
 */
#include "Battle/Skills/TeleportVfx.h"

#include <array>

#include "Battle/Feedback/SpriteTints.h"
#include "Engine/Graphics/LineView.h"

namespace {

// --- The image left behind ---

class Ghost : public Component {
public:
    static void Spawn(const SceneNode& player, Vector2 place, Color blend) {
        const auto* hero = player.Get<SpriteView>();
        if (!hero || !hero->GetSprite() || !hero->IsVisible()) return;
        SceneNode& node = SceneNode::Create("SkillTeleportGhost");
        node.SetPosition(Vector3{place, 0.0f});
        node.SetLocalScale(player.LocalScale());
        auto& view = node.Add<SpriteView>();
        view.SetSprite(hero->GetSprite());
        view.SetFlip(hero->FlipX(), hero->FlipY());
        // One below the hero, so that the image lies behind where the two overlap.
        view.SetSortingOrder(hero->SortingOrder() - 1);
        auto& ghost = node.Add<Ghost>();
        ghost._color = Math::Lerp(hero->GetColor(), blend, 0.65f);
        // Sets the faded color at once, or the copy would keep an untinted sprite until its first
        // frame.
        ghost.OnFrame();
    }
    void OnFrame() override {
        const float t = _elapsed / Seconds;
        // The cube holds the image at first and then drops it quickly: at half time 1 - 0.125 is
        // left, an alpha of about 0.61 for an opaque color.
        Get<SpriteView>()->SetColor(_color.WithAlpha(0.7f * _color.a * (1.0f - t * t * t)));
        _elapsed += Clock::Delta();
        if (t >= 1.0f) Node().Destroy();
    }

private:
    static constexpr float Seconds = 0.22f;
    Color _color;
    float _elapsed = 0.0f;
};

// --- The line of light ---

class BlinkLine : public Component {
public:
    static void Spawn(Vector2 from, Vector2 to, Color start, Color end) {
        // After a move this short there is no line worth drawing.
        if (Distance(from, to) < Shortest) return;
        auto& line = SceneNode::Create("SkillBlinkLine").Add<BlinkLine>();
        line._start = start;
        line._end = end;
        auto& view = line.Node().Add<LineView>();
        view.SetPoints(std::array{Vector3{from, Depth}, Vector3{to, Depth}});
        view.SetSortingOrder(71);
        line.Show(0.0f);
    }
    void OnFrame() override {
        _elapsed += Clock::Delta();
        Show(Math::Clamp01(_elapsed / Seconds));
        if (_elapsed >= Seconds) Node().Destroy();
    }

private:
    static constexpr float Seconds = 0.08f, Shortest = 0.05f, Depth = -0.01f;
    void Show(float t) {
        auto* view = Get<LineView>();
        // The start fades out completely while the end keeps 15% of its alpha, so the light seems
        // to run towards the arrival.
        view->SetColors(_start.WithAlpha(_start.a * (1.0f - t)), _end.WithAlpha(_end.a * (1.0f - 0.85f * t)));
        view->SetWidth(0.2f - 0.18f * t, 0.28f - 0.24f * t);
    }
    Color _start, _end;
    float _elapsed = 0.0f;
};

// --- The hero appears: in real time, so that a pause doesn't leave the hero invisible ---

class PopIn : public Component {
public:
    static constexpr int Order = 250;  // before PlayerBattleVisual, whose flashes lie over it

    void Begin(float tintSeconds, Color tint) {
        // A second teleport during the first finds the node at a scale of the animation. Taking
        // that as the base would leave the hero at the wrong size for good.
        if (!_isRunning) _baseScale = Node().LocalScale();
        _isRunning = true;
        _popUntil = Clock::RealNow() + PopSeconds;
        _tintUntil = Clock::Now() + tintSeconds;
        _tint = tint;
        // Invisible from this moment, not just from the next late frame.
        Show({.alpha = 0.0f});
    }
    void OnLateFrame() override {
        const double now = Clock::Now();
        if (now >= _tintUntil) return Destroy();
        const auto sincePop = static_cast<float>(Clock::RealNow() - _popUntil);
        if (sincePop < 0.0f) {
            // sincePop runs from -0.09 to 0 here, so p rises from 0 to 1. Halfway p is 0.5 and the
            // scale 0.94.
            const float p = Math::SmoothStep(0.0f, 1.0f, 1.0f + sincePop / PopSeconds);
            Node().SetLocalScale(_baseScale * (0.82f + 0.24f * p));
            return Show({.towards = _tint, .share = 0.55f, .alpha = p});
        }
        const float settled = Math::Clamp01(sincePop / SettleSeconds);
        // Starts at 1.06, where the pop ended (0.82 + 0.24), so there is no jump, and shrinks to
        // the base scale in 0.04 s.
        Node().SetLocalScale(_baseScale * (1.06f - 0.06f * settled));
        // The absolute value gives two peaks per period, so 8 Hz pulses 16 times a second, with
        // alpha between 0.82 and 1.
        const float pulse = 0.82f + 0.18f * std::abs(std::sin(2.0f * Math::Pi * PulseHz * static_cast<float>(now)));
        Show({.towards = _tint, .share = 0.28f, .alpha = pulse});
    }
    void OnDestroy() override {
        Node().SetLocalScale(_baseScale);
        if (auto* hero = Get<SpriteView>()) SpriteTints::Of(*hero).Clear(Name);
    }

private:
    static constexpr const char* Name = "Teleport";
    static constexpr float PopSeconds = 0.09f, SettleSeconds = 0.04f, PulseHz = 8.0f;
    void Show(const SpriteTints::Tint& tint) {
        if (auto* hero = Get<SpriteView>()) SpriteTints::Of(*hero).Set(Name, tint);
    }

    Vector2 _baseScale{1.0f, 1.0f};
    bool _isRunning = false;
    double _popUntil = 0.0;   // real time
    double _tintUntil = 0.0;  // game time
    Color _tint;
};

}  // namespace

void TeleportVfx::PlayVanish(const SceneNode& player, Vector2 from, Vector2 to) const {
    vanish.Play(from);
    Ghost::Spawn(player, from, ghost);
    BlinkLine::Spawn(from, to, lineStart, lineEnd);
}

void TeleportVfx::PlayArrive(SceneNode& player, Vector2 to, float tintSeconds) const {
    arrive.Play(to);
    // A PopIn that is still running is reused and begins again, instead of two of them working on
    // one scale.
    player.GetOrAdd<PopIn>().Begin(tintSeconds, arrive.look.tint.WithAlpha(1.0f));
}
