/*
 * Lights up, squashes and shakes the body of a unit that is hit. Play and PlayJitter only set
 * strengths and timers; OnLateFrame then runs the timers down and writes colours, scale and
 * position. Flash, flinch and tremble run side by side, because each has its own timer and changes
 * another property. _scale and _place keep the body's own values apart from the shown ones, so
 * that the effects never pile up and OnDisable can put the body back.
 */
#include "Battle/Feedback/EnemyHitFlash.h"

#include <algorithm>
#include <cmath>

#include "Battle/Units/NonBodyOverlay.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/AdditiveSpriteFlash.h"
#include "Engine/Graphics/MeshView.h"

namespace {

constexpr float ShortestFlash = 0.02f, ShortestJitter = 0.04f;
constexpr float FadingShare = 0.4f;  // of a flash, at its end
constexpr float FaintestLevel = 0.001f;

constexpr float SustainBlinkPeriod = 0.15f;
constexpr float SustainBlinkOnFrac = 0.48f;
constexpr float SustainBlinkHigh = 0.95f, SustainBlinkLow = 0.06f;

constexpr float FlinchDurationSec = 0.14f;
constexpr float FlinchRise = 0.28f;  // share of the flinch until its peak
constexpr float FlinchStrengthMin = 0.05f, FlinchStrengthMax = 0.42f;
constexpr float FlinchStretch = 0.85f;  // across the blow, for each part lost along it

constexpr float JitterStrengthMin = 0.02f, JitterStrengthMax = 0.24f;
constexpr float JitterHz = 28.0f;
constexpr float JitterReach = 0.85f;

float Ease(float t) { return Math::SmoothStep(0.0f, 1.0f, t); }

}  // namespace

void EnemyHitFlash::OnCreate() {
    // Without a moving part the whole unit still flashes, but OnLateFrame skips flinch and
    // tremble.
    _movingPart = UnitBody::MovingPart(&Node());
    const SceneNode& body = _movingPart ? *_movingPart : Node();
    for (SpriteView* view : body.GetAllInChildren<SpriteView>(true)) {
        if (UnitBody::IsNonBodyOverlay(view->Node(), Node())) continue;
        SpriteView* overlay = AdditiveSpriteFlash::EnsureOverlay(view);
        overlay->Node().GetOrAdd<NonBodyOverlay>();
        _sprites.push_back({view, overlay});
    }
    for (MeshView* view : body.GetAllInChildren<MeshView>(true)) {
        // The colour found here counts as the mesh's own from now on: Show blends from it and
        // returns to it.
        if (!UnitBody::IsNonBodyOverlay(view->Node(), Node())) _meshes.push_back({view, view->GetColor()});
    }
}

// Switching off never adds the component, and a null unit is ignored.
void EnemyHitFlash::SetSustainGlowOn(SceneNode* unit, bool on) {
    EnemyHitFlash* flash = unit ? unit->Get<EnemyHitFlash>() : nullptr;
    if (unit && on && !flash) flash = &Of(*unit);
    if (flash) flash->_sustainGlow = on;
}

void EnemyHitFlash::Play(float intensity, float duration, Vector2 impactDir, float flinchStrength) {
    // The lower limit also keeps FlashLevel from dividing by zero.
    _flashDuration = std::max(duration, ShortestFlash);
    _flashIntensity = Math::Clamp01(intensity);
    _flashRemaining = std::max(_flashRemaining, _flashDuration);

    // Up to 0.001 means a flash without a flinch; anything above is raised to at least
    // FlinchStrengthMin.
    if (flinchStrength <= 0.001f) return;
    _flinchStrength = std::max(_flinchStrength, Math::Clamp(flinchStrength, FlinchStrengthMin, FlinchStrengthMax));
    _flinchRemaining = FlinchDurationSec;
    _flinchDir = impactDir;
}

// A unit keeps the strongest tremble that it ever had for all later ones.
void EnemyHitFlash::PlayJitter(float strength, float duration) {
    if (strength <= 0.001f) return;
    _jitterStrength = std::max(_jitterStrength, Math::Clamp(strength, JitterStrengthMin, JitterStrengthMax));
    _jitterDuration = std::max(duration, ShortestJitter);
    _jitterRemaining = std::max(_jitterRemaining, _jitterDuration);
    // Moves on to another stretch of the noise, so that a new tremble doesn't continue the old
    // path.
    _jitterSeed += 1.7f;
}

// --- Every frame ---

void EnemyHitFlash::OnLateFrame() {
    const float delta = Clock::RealDelta();
    Show(FlashLevel(delta));
    if (!_movingPart) return;
    if (_flinchRemaining > 0.0f) Flinch(delta);
    if (_jitterRemaining > 0.0f) Jitter(delta);
}

// Full until the last 40 percent, then fading: a flash of 0.1 s stays full until 0.04 s are left,
// and at 0.02 s it has half its intensity.
float EnemyHitFlash::FlashLevel(float delta) {
    float level = 0.0f;
    if (_flashRemaining > 0.0f) {
        _flashRemaining -= delta;
        level = _flashIntensity * Ease(_flashRemaining / _flashDuration / FadingShare);
    }
    if (!_sustainGlow) return level;
    // The phase comes from the common clock, so all held units blink in step: 0.072 s bright,
    // 0.078 s dim.
    const double phase = std::fmod(Clock::RealNow(), SustainBlinkPeriod) / SustainBlinkPeriod;
    return std::max(level, phase < SustainBlinkOnFrac ? SustainBlinkHigh : SustainBlinkLow);
}

void EnemyHitFlash::Show(float flashLevel) {
    const bool isLit = flashLevel > FaintestLevel;
    // The first dark frame still passes, to take the light off; later ones have nothing to do.
    if (!isLit && !_isLit) return;
    _isLit = isLit;
    for (const auto& [view, overlay] : _sprites) {
        // A sprite that was hidden meanwhile, for example by death, doesn't light up.
        const bool isSeen = view && view->IsActive() && view->IsVisible();
        AdditiveSpriteFlash::Apply(overlay.Get(), view.Get(), isSeen ? flashLevel : 0.0f);
    }
    for (const auto& [view, own] : _meshes) {
        if (view) view->SetColor(Math::Lerp(own, Color::White, flashLevel));
    }
}

void EnemyHitFlash::Flinch(float delta) {
    // Must come before shown changes, since Own() tells a foreign change by comparing with the
    // last shown value.
    const Vector2 own = _scale.Own(_movingPart->LocalScale());
    _flinchRemaining -= delta;
    const float progress = 1.0f - Math::Clamp01(_flinchRemaining / FlinchDurationSec);
    // A quick sine up to the peak after about 0.04 s, then a soft return over the remaining 0.1 s.
    const float squash = progress < FlinchRise ? std::sin(progress / FlinchRise * Math::Pi / 2.0f)
                                               : 1.0f - Ease((progress - FlinchRise) / (1.0f - FlinchRise));
    _scale.shown = ComputeFlinchScale(own, _flinchDir, squash * _flinchStrength);
    if (_flinchRemaining <= 0.0f) {
        // Ends exactly on the own scale, and clears the strength so that the next flinch isn't
        // held up by this one.
        _scale.shown = own;
        _flinchStrength = 0.0f;
    }
    _movingPart->SetLocalScale(_scale.shown);
}

void EnemyHitFlash::Jitter(float delta) {
    const Vector2 own = _place.Own(_movingPart->LocalPosition());
    _jitterRemaining -= delta;
    // After a shorter second hit more time can be left than the new duration: 0.5 s of 0.2 s
    // counts as 1, so the fading starts at 0.2 s.
    const float fading = Math::Clamp01(_jitterRemaining / _jitterDuration);
    // Starts again at 4096: after hours a growing float would be too coarse for smooth noise.
    const auto t = static_cast<float>(std::fmod(Clock::RealNow() * JitterHz, 4096.0)) + _jitterSeed;
    // Noise from 0 to 1 becomes -1 to 1. Each axis reads another line of it, so that they move
    // independently.
    const Vector2 noise{2.0f * Math::Noise(t, 0.31f) - 1.0f, 2.0f * Math::Noise(0.73f, t) - 1.0f};
    _place.shown = own + noise * (_jitterStrength * fading * JitterReach);
    _movingPart->SetLocalPosition(_place.shown);
}

Vector2 EnemyHitFlash::ComputeFlinchScale(Vector2 pose, Vector2 impactDir, float amount) {
    // A blow without a clear direction counts as horizontal.
    const Vector2 direction = impactDir.NormalizedOr({1.0f, 0.0f}, 0.01f);
    const float x = std::fabs(direction.x), y = std::fabs(direction.y);
    const float stretch = 1.0f + FlinchStretch * amount, squash = 1.0f - amount;
    // Each axis is squashed by its share of the direction. With amount 0.4 a horizontal blow gives
    // 0.6 by 1.34, a diagonal one 0.97 on both axes.
    return pose * Vector2{Math::Lerp(stretch, squash, x / (x + y)), Math::Lerp(stretch, squash, y / (x + y))};
}

void EnemyHitFlash::OnDisable() {
    _flashRemaining = _flinchRemaining = _jitterRemaining = 0.0f;
    _sustainGlow = false;
    Show(0.0f);
    if (!_movingPart) return;
    // Own() leaves a scale or position that other code has set since the last frame as it is.
    _movingPart->SetLocalScale(_scale.Own(_movingPart->LocalScale()));
    _movingPart->SetLocalPosition(_place.Own(_movingPart->LocalPosition()));
}
