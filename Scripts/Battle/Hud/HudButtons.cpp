/*
 * Builds the three buttons and keeps the two that other panels need. The backpack and character
 * buttons toggle their windows by pause reason, while the quit button takes the path of Escape.
 * With a window open, quitting therefore closes that window first.
 */
#include "Battle/Hud/HudButtons.h"

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "UI/GameButton.h"
#include "UI/UiPalette.h"

namespace {

const Ui::Place CharacterPlace{0.875f, 0.745f, 0.98f, 0.82f}, BackpackPlace{0.875f, 0.658f, 0.98f, 0.733f};
constexpr float QuitBottom = 0.935f, QuitTop = 0.99f;
constexpr float QuitAlpha = 0.33f;  // rarely needed, and it lies over the fight

GameButton::Look LookOf(Color fill) {
    return {.fill = fill, .label = {.size = 21.0f, .color = UiPalette::TextPrimary}};
}

}  // namespace

void HudButtons::Build() {
    _backpack = GameButton::Create("BackpackBtn", *this, BackpackPlace, "背包 (I)", LookOf(UiPalette::CtaPressed),
                                   [this] { Hud().Toggle(BattleGameplayPause::Backpack); });

    // Used twice: for the first placing and, through Follow, after each change of the screen's
    // size. It must ask for the layout inside, since another size can mean another layout.
    const auto quitPlace = [] {
        const HudLayout& layout = HudLayout::OfScreen();
        return Ui::Place(layout.quitButtonLeft, QuitBottom, layout.quitButtonRight, QuitTop);
    };
    const Button& quit = GameButton::Create("QuitBattleBtn", *this, quitPlace(), "退出本局",
                                            LookOf(UiPalette::DangerPressed), [this] { Hud().HandleEscapeCloseTop(); });
    quit.Target()->SetColor(Color::White.WithAlpha(QuitAlpha));
    HudLayout::Follow(*quit.Node().Rect(), quitPlace);

    _character = GameButton::Create("BtnCharacter", *this, CharacterPlace, "角色 (C)", LookOf(UiPalette::CtaPressed),
                                    [this] { Hud().Toggle(BattleGameplayPause::CharacterPanel); });
}
