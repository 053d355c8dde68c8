/*
 * Builds buttons out of an image, a label child and a click handler, and finds the closing button
 * to press. MarkAsClosing only attaches an empty component, which PressClosing looks up in the
 * scene, so there is no list of open windows to maintain.
 */
#include "UI/GameButton.h"

#include "Engine/UI/Pointer.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr float EdgeWidth = 0.45f, EdgeShade = 0.45f;  // × the button's colour

class ClosingMark : public Component {};

}  // namespace

Button& GameButton::Create(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& label,
                           const Look& look, std::function<void()> action) {
    Image& image = Ui::Panel(
        std::move(name), parent, place, Color::White,
        look.isLightBox ? HudArt::GetLightOutlineBox(look.fill, 2, 2) : GameButtonSprite::CreateButton(look.fill));
    SetOff(Ui::Label("T", image, look.labelPlace, label, look.label), look.fill);
    Button& button = Ui::MakeButton(image, std::move(action));
    if (look.sound) UiAudio::Bind(button, *look.sound);
    if (look.isClosing) MarkAsClosing(button);
    return button;
}

void GameButton::MarkAsClosing(Button& button) { button.Node().Add<ClosingMark>(); }

bool GameButton::PressClosing() {
    for (const ClosingMark* mark : Scene::FindAll<ClosingMark>()) {
        Button& button = *mark->Get<Button>();
        // Marks hidden behind another window are skipped. The loop ends with the first click,
        // because the action may change the scene it walks through.
        if (IsInFront(button)) return button.Click(), true;
    }
    return false;
}

bool GameButton::IsInFront(const Button& button) {
    const SceneNode* seen = Pointers::ElementAt(button.Node().Rect()->ScreenRect().Center());
    // A hit on a child of the button counts as well.
    return seen && seen->IsUnder(button.Node()) && button.IsInteractable();
}

Color GameButton::ContrastingLabelOn(Color fill) {
    return Colors::Luminance(fill) > 0.62f ? UiPalette::BorderStrong : UiPalette::White;
}

void GameButton::SetOff(UiText& label, Color fill) {
    // Dark text on gold stays plain: only a label brighter than its fill gets the edge.
    if (Colors::Luminance(label.GetColor()) <= Colors::Luminance(fill)) return;
    label.SetOutline(EdgeWidth, Colors::Scale(fill, EdgeShade).WithAlpha(1.0f));
}
