#include "UI/GameButton.h"

#include "UI/HudArt.h"
#include "UI/UiPalette.h"

Button& GameButton::Create(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill,
                           const std::string& label, Ui::LabelLook look, std::function<void()> action) {
    look.bold = true;
    Image& image = Ui::Panel(std::move(name), parent, place, Color::White, GameButtonSprite::CreateButton(fill));
    Ui::Label("T", image, {}, label, look);
    return Ui::MakeButton(image, std::move(action));
}

Color GameButton::ContrastingLabelOn(Color fill) {
    return Colors::Luminance(fill) > 0.62f ? UiPalette::BorderStrong : UiPalette::White;
}
