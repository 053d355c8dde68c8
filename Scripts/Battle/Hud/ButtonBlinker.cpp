#include "Battle/Hud/ButtonBlinker.h"

#include "Engine/UI/Ui.h"
#include "UI/UiPalette.h"

void ButtonBlinker::SetBlinking(bool blinking) {
    if (blinking == !_parts.empty()) return;
    for (const Part& part : _parts) {
        if (part.graphic) part.graphic->SetColor(part.rest);
    }
    _parts.clear();
    if (!blinking) return;
    const auto add = [this](Graphic* graphic, Color highlight) {
        if (graphic) _parts.push_back({*graphic, graphic->GetColor(), highlight});
    };
    add(Get<Button>()->Target(), UiPalette::Warning);
    add(Node().GetInChildren<UiText>(), UiPalette::White);
}

void ButtonBlinker::OnFrame() {
    const double beats = Clock::RealNow() / PeriodSeconds;
    const auto phase = static_cast<float>(beats - std::floor(beats));
    const float strength = 0.5f - 0.5f * std::cos(2.0f * Math::Pi * phase);
    for (const Part& part : _parts) {
        if (part.graphic) part.graphic->SetColor(Math::Lerp(part.rest, part.highlight, strength));
    }
}
