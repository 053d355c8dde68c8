#include "Meta/MenuUpgradeAlertBounce.h"

#include <cmath>

#include "Engine/UI/Ui.h"
#include "UI/HudArt.h"

namespace {

constexpr double PeriodSeconds = 1.4;
constexpr float AmplitudePx = 7.0f;
constexpr float BallSizePx = 22.0f;
constexpr float Squash = 0.1f;           // at the lowest point
constexpr Vector2 Rest{-15.0f, -12.0f};  // from the button's upper right corner

}  // namespace

void MenuUpgradeAlertBounce::Bind(Button* button, bool visible) {
    if (!button) return;
    SceneNode* ball = button->Node().FindChild(ObjectName);
    if (visible == (ball != nullptr)) return;
    if (ball) return ball->Destroy();
    Ui::Picture(ObjectName, *button, Ui::Place::At({1.0f, 1.0f}, {BallSizePx, BallSizePx}, Rest),
                HudArt::GetAlertBall(32))
        .Node()
        .Add<MenuUpgradeAlertBounce>();
}

// On real time, so that it goes on while the game is paused.
void MenuUpgradeAlertBounce::OnLateFrame() {
    const auto phase = static_cast<float>(std::fmod(Clock::RealNow() / PeriodSeconds, 1.0));
    const float height = (1.0f - std::cos(2.0f * Math::Pi * phase)) * 0.5f;
    const float tall = 1.0f - Squash * (1.0f - height);
    Node().Rect()->SetAnchoredPosition(Rest + Vector2{0.0f, AmplitudePx * height});
    Node().SetLocalScale(Vector2{2.0f - tall, tall});
}
