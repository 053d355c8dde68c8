#include "UI/GameButton.h"

#include "UI/HudArt.h"
#include "UI/UiPalette.h"

Button& GameButton::Create(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& label,
                           const Look& look, std::function<void()> action) {
    Image& image = Ui::Panel(
        std::move(name), parent, place, Color::White,
        look.isLightBox ? HudArt::GetLightOutlineBox(look.fill, 2, 2) : GameButtonSprite::CreateButton(look.fill));
    Ui::Label("T", image, look.labelPlace, label, look.label);
    Button& button = Ui::MakeButton(image, std::move(action));
    if (look.sound) UiAudio::Bind(button, *look.sound);
    return button;
}

Color GameButton::ContrastingLabelOn(Color fill) {
    return Colors::Luminance(fill) > 0.62f ? UiPalette::BorderStrong : UiPalette::White;
}
