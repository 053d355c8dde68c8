/*
 * Builds a modal screen with a title, a line of text and a single button that is handed
 * Application::Quit.
 */
#include "Boot/AlreadyRunningScreen.h"

#include "Engine/App/Application.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

void AlreadyRunningScreen::Show() {
    Image& screen = Kit::Modal("AlreadyRunning", CanvasOrders::LoginGate, UiPalette::SurfaceDeep);
    Image& card = Kit::Card("Card", screen, {0.28f, 0.32f, 0.72f, 0.68f}, UiPalette::SurfacePanel);
    // The parts share the card's height: button 0.1 to 0.32, text 0.42 to 0.66, title from there
    // to 0.9.
    Ui::Label("Title", card, {0.06f, 0.66f, 0.94f, 0.9f}, "游戏已经在运行", {.size = 36.0f, .bold = true});
    Ui::Label("Body", card, {0.06f, 0.42f, 0.94f, 0.66f}, "请回到已打开的窗口继续游戏。",
              {.size = 26.0f, .color = UiPalette::TextWeak});
    GameButton::Create("Leave", card, {0.3f, 0.1f, 0.7f, 0.32f}, "确定",
                       {.fill = UiPalette::Cta, .label = {.size = 28.0f, .bold = true}}, Application::Quit);
}
