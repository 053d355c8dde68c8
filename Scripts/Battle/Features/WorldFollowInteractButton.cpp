/*
 * Puts a clickable button on a canvas of its own and keeps it over an anchor in the world. Create
 * builds it hidden, SetVisible stores the owner's wish, and OnLateFrame places the button anew
 * through Follow while that wish stands. Follow decides last whether it really shows. Once the
 * anchor is gone, the button disposes of itself.
 */
#include "Battle/Features/WorldFollowInteractButton.h"

#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Units/BattleUnit.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/App/Screen.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Ui.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/CanvasOrders.h"
#include "UI/HudArt.h"
#include "UI/UiAudio.h"
#include "UI/UiPalette.h"

namespace {

constexpr Vector2 Size{220.0f, 56.0f};
constexpr float FontSize = 26.0f;
constexpr float OutlineWidth = 0.25f;  // the hero is often right behind it
constexpr float FillAlpha = 0.38f, LabelAlpha = 0.82f;
// On a screen of 1920 by 1080 the centre stays between about 154 and 1766 across, and between 302
// and 972 in height.
constexpr Bounds RoomOnScreen{{0.08f, 0.28f}, {0.92f, 0.9f}};  // shares of the screen, for the button's centre

// Not while the player is dead, and not during a ceremony, which would cover what opens.
bool CanPlayerUseIt() {
    using namespace BattleGameplayPause;
    const BattleUnit* player = BattleUnits::Player();
    // A missing player doesn't hide the button, only a dead one does.
    return !(player && player->IsDead()) && !HasReason(LevelUpCeremony | BossKillCinematic);
}

}  // namespace

WorldFollowInteractButton* WorldFollowInteractButton::Create(const SceneNode* anchor, const std::string& label,
                                                             float height, std::function<void()> onClick) {
    if (!anchor) return nullptr;
    Canvas& canvas = Canvas::Create("WorldFollowInteractCanvas", CanvasOrders::FollowButtons);
    Image& image = Ui::Panel("Btn", canvas, Ui::Place::At({0.5f, 0.5f}, Size), Color::White.WithAlpha(FillAlpha),
                             GameButtonSprite::CreateButton(UiPalette::RelicPressed));
    UiAudio::Bind(Ui::MakeButton(image, std::move(onClick)), UiAudio::Kind::Click);
    UiText& text =
        Ui::Label("Label", image, {}, label, {.size = FontSize, .color = UiPalette::White.WithAlpha(LabelAlpha)});
    text.SetFont(BattleHudFontProvider::Get());
    BattleHudFontProvider::ApplyTextStyle(&text);
    text.SetOutline(OutlineWidth, UiPalette::P07);

    // Sits on the canvas node, so that Dispose takes the canvas and everything on it along.
    auto& button = canvas.Node().Add<WorldFollowInteractButton>();
    button._anchor = *anchor;
    button._button = image.Rect();
    button._height = height;
    button.SetVisible(false);
    return &button;
}

void WorldFollowInteractButton::SetVisible(bool visible) {
    // Kept apart from the node's active state, since Follow may switch the button off for a while
    // and must know to bring it back.
    _wantVisible = visible;
    _button->Node().SetActive(visible);
    if (visible) Follow();
}

void WorldFollowInteractButton::OnLateFrame() {
    if (!_anchor) return Dispose();
    if (_wantVisible) Follow();
}

void WorldFollowInteractButton::Follow() {
    const Camera* camera = Camera::Main();
    if (!camera || !_anchor) return;
    const Vector3 place = camera->WorldToScreen(_anchor->DrawnPosition() + Vector3{0.0f, _height, 0.0f});
    // A point behind the camera has no useful place on the screen: the button keeps its old
    // position and is hidden.
    const bool isInFront = place.z >= 0.0f;
    if (isInFront) {
        const Vector2 screen = Screen::Size();
        const UiRect* banner = LabelsCanvas::Banner();
        // Keeps the button's upper edge below the banner. With the banner's lower edge at 900 and
        // a button 56 high, the centre may go up to 872.
        const float highest = (banner ? banner->ScreenRect().y : screen.y) - 0.5f * _button->ScreenRect().height;
        const Vector2 most{RoomOnScreen.max.x * screen.x, std::min(RoomOnScreen.max.y * screen.y, highest)};
        // The lower limit is applied last, so it wins if the banner leaves too little room.
        _button->Node().SetPosition(Math::Max(RoomOnScreen.min * screen, Math::Min(place, most)));
    }
    _button->Node().SetActive(isInFront && CanPlayerUseIt());
}
