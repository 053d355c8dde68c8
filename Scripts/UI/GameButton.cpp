#include "UI/GameButton.h"

#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr float EdgeWidth = 0.45f, EdgeShade = 0.45f;  // × the button's colour

}  // namespace

Button& GameButton::Create(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& label,
                           const Look& look, std::function<void()> action) {
    Image& image = Ui::Panel(
        std::move(name), parent, place, Color::White,
        look.isLightBox ? HudArt::GetLightOutlineBox(look.fill, 2, 2) : GameButtonSprite::CreateButton(look.fill));
    SetOff(Ui::Label("T", image, look.labelPlace, label, look.label), look.fill);
    Button& button = Ui::MakeButton(image, std::move(action));
    if (look.sound) UiAudio::Bind(button, *look.sound);
    return button;
}

Color GameButton::ContrastingLabelOn(Color fill) {
    return Colors::Luminance(fill) > 0.62f ? UiPalette::BorderStrong : UiPalette::White;
}

void GameButton::SetOff(UiText& label, Color fill) {
    if (Colors::Luminance(label.GetColor()) <= Colors::Luminance(fill)) return;
    label.SetOutline(EdgeWidth, Colors::Scale(fill, EdgeShade).WithAlpha(1.0f));
}
