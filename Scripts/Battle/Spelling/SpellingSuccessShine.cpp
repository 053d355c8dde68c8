/*
 * Plays a golden celebration on a text: it pops up in size, light sweeps over its letters, and
 * halos, streaks and sparks spread around it. Play must come first, when the text has its final
 * content and size, because it measures the text and makes all the lights, still transparent. From
 * then on OnLateFrame advances one clock, from which the effects compute their state anew; only
 * the sparks carry their movement from frame to frame.
 */
#include "Battle/Spelling/SpellingSuccessShine.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Engine/Base/Random.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/UI/Ui.h"

namespace {

constexpr Color BaseGold{1.0f, 0.8f, 0.26f};
constexpr Color HighlightGold{1.0f, 0.98f, 0.82f};
constexpr Color StreakWhite{1.0f, 1.0f, 0.95f};
// A lower bound for the measured size, so that a very short message still gets lights of a visible
// extent.
constexpr Vector2 SmallestText{60.0f, 28.0f};

constexpr float PopDuration = 0.3f, PopFrom = 0.62f;
constexpr float SweepDuration = 0.46f, SweepBandChars = 2.6f;
// Three sweeps of 0.46 seconds end after 1.38, within the 2.1 seconds that a solved challenge
// stays open.
constexpr int SweepCount = 3;

constexpr int SparkCount = 22;
constexpr float SparkGravity = 300.0f;
constexpr float BackwardsShare = 0.22f;  // sparks that fly to the left, at half speed
constexpr int DotPixels = 32;

// Overshoots before it settles at 1.
float EaseOutBack(float t) { return 1.0f + 2.70158f * std::pow(t - 1.0f, 3.0f) + 1.70158f * std::pow(t - 1.0f, 2.0f); }
float EaseOutCubic(float t) { return 1.0f - std::pow(1.0f - t, 3.0f); }

// How far an effect is, 0..1; below 0 before it begins.
float ProgressOf(float time, float delay, float duration) {
    // The value stays at 1 when the effect is over. The formulas for streaks and halos give no
    // opacity there, so nothing has to be removed.
    return time < delay ? -1.0f : Math::Clamp01((time - delay) / duration);
}

}  // namespace

void SpellingSuccessShine::Play(UiRect& fxParent) {
    _text = Get<UiText>();
    _fxParent = fxParent;
    _text->SetColor(BaseGold);
    _text->SetBold(true);
    // Kept so that Pop scales from the original size each frame and not from its own last result.
    _baseScale = Node().LocalScale().x;
    _textSize = Math::Max(SmallestText, _text->RenderedSize());
    // Measured from the parent's centre, because AddLight anchors the lights there.
    _fxOrigin = fxParent.BoundsOf(_text->Rect()).Center() - fxParent.LocalRect().Center();

    const float width = _textSize.x, height = _textSize.y;
    const auto addHalo = [this](Color tint, float delay, float duration, float from, float to, float alpha) {
        Image& halo = AddLight("GoldHalo", Pictures::SoftDot(DotPixels), {}, tint);
        halo.Node().MoveToFirst();
        _halos.push_back({halo, delay, duration, from, to, alpha});
    };
    // Sizes follow the text: at 200 wide and 40 high this halo grows from 36 to 340.
    addHalo(HighlightGold, 0.0f, 0.55f, 0.9f * height, 1.7f * width, 0.5f);
    addHalo(BaseGold, 0.2f, 0.6f, 0.7f * height, 1.35f * width, 0.42f);

    Image& slow = AddLight("GoldStreakA", Pictures::SoftBar(), {0.5f * width, 1.5f * height}, HighlightGold);
    _streaks.push_back({slow, 0.05f, 0.64f, -0.78f * width, 0.98f * width, 0.85f});
    Image& quick = AddLight("GoldStreakB", Pictures::SoftBar(), {0.5f * width, 0.72f * height}, StreakWhite);
    _streaks.push_back({quick, 0.24f, 0.46f, -0.95f * width, 1.08f * width, 0.95f});

    for (int i = 0; i < SparkCount; ++i) AddSpark();
}

Image& SpellingSuccessShine::AddLight(const char* name, const SpritePtr& sprite, Vector2 size, Color tint) {
    // Transparent until its effect begins, as a delayed light would otherwise show at once. It is
    // a child of the parent and not of the text, so Pop doesn't scale it.
    Image& light = Ui::Panel(name, *_fxParent, Ui::Place::At({0.5f, 0.5f}, size, _fxOrigin), tint.WithAlpha(0.0f));
    light.SetSprite(sprite);
    light.SetHitTarget(false);
    return light;
}

void SpellingSuccessShine::AddSpark() {
    const float size = Random::Range(6.0f, 16.0f);
    const Color tint = Math::Lerp(BaseGold, HighlightGold, Random::Value());
    Image& dot = AddLight("GoldSpark", Pictures::SoftDot(DotPixels), {size, size}, tint);
    dot.Rect().SetAnchoredPosition(_fxOrigin +
                                   Vector2{Random::Range(-0.3f, 0.3f) * _textSize.x, Random::Range(-8.0f, 8.0f)});

    // The cosine is positive over this whole range, so a spark starts out to the right, and those
    // chosen below are turned to the left.
    const float angle = Random::Range(-40.0f, 80.0f) * Math::DegToRad;
    const float speed = Random::Range(220.0f, 520.0f);
    Vector2 velocity = Vector2{std::cos(angle), std::sin(angle)} * speed;
    if (Random::Chance(BackwardsShare)) velocity.x = -0.5f * std::fabs(velocity.x);
    _sparks.push_back({.Img = dot,
                       .Vel = velocity,
                       .Life = Random::Range(0.5f, 0.95f),
                       .TwinklePhase = Random::Range(0.0f, 2.0f * Math::Pi),
                       .TwinkleSpeed = Random::Range(18.0f, 30.0f)});
}

void SpellingSuccessShine::OnLateFrame() {
    // Nothing to do before Play has set the text.
    if (!_text) return;
    _t += Clock::RealDelta();
    Pop();
    Shimmer();
    MoveStreaks();
    SpreadHalos();
    FlySparks(Clock::RealDelta());
}

void SpellingSuccessShine::Pop() const {
    // EaseOutBack starts at 0 and peaks near 1.1, so the text grows from 0.62 to about 1.04 of its
    // size and settles at 1.
    const float grown = _t < PopDuration ? PopFrom + (1.0f - PopFrom) * EaseOutBack(_t / PopDuration) : 1.0f;
    Node().SetLocalScale(_baseScale * grown);
}

// A band of light runs over the letters, a few times.
void SpellingSuccessShine::Shimmer() {
    const int count = _text->CharacterCount();
    const float phase = std::fmod(_t, SweepDuration) / SweepDuration;
    // The band starts and ends its own width outside the text: with 10 characters its centre runs
    // from -2.6 to 12.6, so it enters and leaves without a jump. After the last sweep the centre
    // is infinitely far away, which leaves each letter in the base gold.
    const float centre = _t < SweepCount * SweepDuration
                             ? (static_cast<float>(count) + 2.0f * SweepBandChars) * phase - SweepBandChars
                             : std::numeric_limits<float>::infinity();
    for (int i = 0; i < count; ++i) {
        if (!_text->IsCharacterVisible(i)) continue;
        const float near = Math::Clamp01(1.0f - std::fabs(static_cast<float>(i) - centre) / SweepBandChars);
        const Color color = Math::Lerp(BaseGold, HighlightGold, near * near);
        _text->SetCharacterColors(i, {color, color, color, color});
    }
}

void SpellingSuccessShine::MoveStreaks() const {
    for (const Streak& streak : _streaks) {
        const float k = ProgressOf(_t, streak.Delay, streak.Duration);
        if (!streak.Img || k < 0.0f) continue;
        const float x = Math::Lerp(streak.FromX, streak.ToX, EaseOutCubic(k));
        streak.Img->Rect().SetAnchoredPosition(_fxOrigin + Vector2{x, 0.0f});
        // Rises from 0 to the maximum halfway and falls back. At the end rounding can bring the
        // sine just below 0, hence the bound in the next line.
        const float alpha = streak.MaxAlpha * std::sin(Math::Pi * k);
        streak.Img->SetColor(streak.Img->GetColor().WithAlpha(std::max(alpha, 0.0f)));
    }
}

void SpellingSuccessShine::SpreadHalos() const {
    for (const Halo& halo : _halos) {
        const float k = ProgressOf(_t, halo.Delay, halo.Duration);
        if (!halo.Img || k < 0.0f) continue;
        const float size = Math::Lerp(halo.FromSize, halo.ToSize, EaseOutCubic(k));
        halo.Img->Rect().SetSizeBeyondAnchors({size, size});
        halo.Img->SetColor(halo.Img->GetColor().WithAlpha(halo.MaxAlpha * (1.0f - k)));
    }
}

void SpellingSuccessShine::FlySparks(float seconds) {
    for (Spark& spark : _sparks) {
        if (!spark.Img) continue;
        spark.Age += seconds;
        // Speed changes before position, and both by the frame's seconds, so the flight looks much
        // the same at any frame rate. Half a second takes 150 off the upward speed.
        spark.Vel.y -= SparkGravity * seconds;
        UiRect& dot = spark.Img->Rect();
        dot.SetAnchoredPosition(dot.AnchoredPosition() + spark.Vel * seconds);
        const float k = Math::Clamp01(spark.Age / spark.Life);
        // Shrinks from 1.15 to 0.12 over its life. The twinkle moves between 0.5 and 1, and the
        // factor before it reaches 0 at the end, so a spent spark is invisible though it still
        // moves.
        dot.Node().SetLocalScale(1.15f - 1.03f * k);
        const float twinkle = 0.75f + 0.25f * std::sin(spark.TwinklePhase + spark.Age * spark.TwinkleSpeed);
        spark.Img->SetColor(spark.Img->GetColor().WithAlpha((1.0f - k * k) * twinkle));
    }
}
