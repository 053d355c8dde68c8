#include "Battle/Hud/ButtonBlinker.h"

#include "Engine/UI/Ui.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

void ButtonBlinker::SetBlinking(bool blinking) {
    if (blinking == static_cast<bool>(_highlight)) return;
    if (!blinking) return _highlight->Node().Destroy();
    // A tint of the button itself would only darken it: its picture has a colour of its own.
    _highlight = Ui::Panel("Highlight", *this, {}, Color::Clear, GameButtonSprite::CreateButton(UiPalette::Warning));
    _highlight->SetHitTarget(false);
    _highlight->Node().MoveToFirst();
}

void ButtonBlinker::OnFrame() {
    if (!_highlight) return;
    const double beats = Clock::RealNow() / PeriodSeconds;
    const auto phase = static_cast<float>(beats - std::floor(beats));
    _highlight->SetColor(Color::White.WithAlpha(0.5f - 0.5f * std::cos(2.0f * Math::Pi * phase)));
}
