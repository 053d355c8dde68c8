/*
 * Gives windows their shared life: made at the first Show, then switched on and off, or destroyed
 * by Discard. Each of these steps ends by syncing the pause, which must come after the change
 * because it depends on which windows are open.
 */
#include "Battle/Hud/HudPanel.h"

#include <utility>

#include "Battle/Hud/BattleHud.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/GameButton.h"
#include "UI/UiPalette.h"

// Needs a window that has been made, since _window isn't checked here.
int HudWindow::SortingOrder() const { return _window->Get<Canvas>()->SortingOrder(); }

void HudWindow::Show() {
    if (!_window) _window = MakeWindow().Node();
    _window->SetActive(true);
    _window->MoveToLast();
    Hud().SyncPause();
}

void HudWindow::Hide() {
    if (_window) _window->SetActive(false);
    Hud().SyncPause();
}

// Destroying the node empties _window, so the next Show calls MakeWindow again.
void HudWindow::Discard() {
    if (_window) _window->Destroy();
    Hud().SyncPause();
}

void HudWindow::AddCloseButton(std::string name, Ui::Parent header, const Ui::Place& place, float size,
                               const std::string& label) {
    GameButton::Create(
        std::move(name), header, place, label,
        {.fill = UiPalette::DangerPressed, .label = {.size = size}, .sound = UiAudio::Kind::Cancel, .isLightBox = true},
        [this] { Close(); });
}

UiText& HudText::Create(std::string name, Ui::Parent parent, const Ui::Place& place, std::string text,
                        const Ui::LabelLook& look) {
    UiText& label = Ui::Label(std::move(name), parent, place, std::move(text), look);
    BattleHudFontProvider::ApplyTextStyle(&label);
    return label;
}

void HudText::AddOutline(UiText& text) { Ui::Outline(text, UiPalette::P07.WithAlpha(0.42f), {1.0f, -1.0f}); }
