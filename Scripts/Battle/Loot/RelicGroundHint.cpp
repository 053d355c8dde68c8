/*
 * Makes a relic on the ground pulse and plays its drop sound once, shortly after it appears. Each
 * frame turns the elapsed time into a brightness, which drives an additive overlay on the picture
 * or, without an overlay, the colour of the plain square.
 */
#include "Battle/Loot/RelicGroundHint.h"

#include <cmath>

#include "Audio/GameAudio.h"
#include "Engine/Graphics/AdditiveSpriteFlash.h"
#include "Engine/Graphics/MeshView.h"

namespace {

constexpr float FirstPulseDelay = 0.4f, PulsePeriod = 1.05f, PulseWidth = 0.4f;
constexpr float RiseShare = 0.35f;  // of a pulse
constexpr float OverlayPeakScale = 1.42f;
constexpr int FlashSortingOrder = 22;
constexpr float DropSfxDelay = 0.18f;

}  // namespace

float RelicGroundHint::PulseAlpha(float elapsed) {
    if (elapsed < FirstPulseDelay) return 0.0f;
    // The first pulse runs from 0.4 to 0.8 s and peaks at 0.54 s; then it stays dark until 1.45 s.
    const float t = std::fmod(elapsed - FirstPulseDelay, PulsePeriod) / PulseWidth;
    if (t > 1.0f) return 0.0f;
    return Math::Clamp01(t < RiseShare ? t / RiseShare : 1.0f - (t - RiseShare) / (1.0f - RiseShare));
}

float RelicGroundHint::OverlayScale(float pulseAlpha) { return Math::Lerp(1.0f, OverlayPeakScale, pulseAlpha); }

void RelicGroundHint::OnCreate() {
    _overlay = AdditiveSpriteFlash::EnsureOverlay(Get<SpriteView>());
    // Kept because each frame blends from the first colour; blending from the current one would
    // drift to white.
    if (const auto* square = Get<MeshView>()) _squareColor = square->GetColor();
}

void RelicGroundHint::OnFrame() {
    _elapsed += Clock::RealDelta();
    if (!_dropSfxPlayed && _elapsed >= DropSfxDelay) {
        // Set even without audio, so a sound that was missed isn't played late.
        _dropSfxPlayed = true;
        if (GameAudio* audio = GameAudio::Instance()) audio->PlayRelicDrop();
    }
    Show(PulseAlpha(_elapsed));
}

void RelicGroundHint::Show(float alpha) {
    if (_overlay) {
        AdditiveSpriteFlash::Apply(_overlay.Get(), Get<SpriteView>(), alpha, FlashSortingOrder);
        _overlay->Node().SetLocalScale(OverlayScale(alpha));
    } else if (auto* square = Get<MeshView>()) {
        square->SetColor(Math::Lerp(_squareColor, Color::White, alpha));
    }
}
