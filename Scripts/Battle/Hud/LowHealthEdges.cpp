#include "Battle/Hud/LowHealthEdges.h"

#include <cmath>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Player/PlayerHealth.h"
#include "Engine/Graphics/Pictures.h"
#include "UI/UiPalette.h"

namespace {

constexpr float LittleLife = 0.35f;  // share of the largest amount
constexpr float LeastDanger = 0.4f;  // at that share; it is 1 with no life left
constexpr float ChangePerSecond = 2.5f;

constexpr float StrongestAlpha = 0.75f, AlphaBetweenBeats = 0.55f;  // the second is a share of the first
constexpr float SlowBeat = 1.1f, QuickBeat = 0.65f;                 // seconds from one to the next

float DangerOf(const PlayerHealth* health) {
    if (!health || health->IsDead() || health->HpNormalized() >= LittleLife) return 0.0f;
    return Math::Lerp(1.0f, LeastDanger, health->HpNormalized() / LittleLife);
}

}  // namespace

void LowHealthEdges::Build() {
    _edges = Ui::Panel("LowHealthEdges", *this, {}, Color::Clear, Pictures::Vignette());
    _edges->SetHitTarget(false);
}

// On the game clock, so that nothing pulses in a pause.
void LowHealthEdges::OnLateFrame() {
    const float delta = Clock::Delta();
    _danger = Math::MoveTowards(_danger, DangerOf(Hud().OfPlayer<PlayerHealth>()), ChangePerSecond * delta);
    _beat = std::fmod(_beat + delta, Math::Lerp(SlowBeat, QuickBeat, _danger));
    const float light = Math::Lerp(1.0f, AlphaBetweenBeats, _beat / QuickBeat);
    _edges->SetColor(UiPalette::Danger.WithAlpha(StrongestAlpha * _danger * light));
}
