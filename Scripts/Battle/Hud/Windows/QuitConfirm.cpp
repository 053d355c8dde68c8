/*
 * Asks in a modal window whether to end the run, and carries out the answer. Staying just closes
 * the window. Ending goes through Quit, which prefers the settlement and otherwise commits the
 * rewards itself and leaves for the main menu.
 */
#include "Battle/Hud/Windows/QuitConfirm.h"

#include "Battle/Hud/BattleHud.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

constexpr float TitleSize = 32.0f, MessageSize = 26.0f, ButtonSize = 30.0f;

}  // namespace

Image& QuitConfirm::MakeWindow() {
    Image& window = Kit::Modal("QuitConfirmPanel", *this, CanvasOrders::QuitBattle);
    Image& card = Kit::Card("Card", window, {0.24f, 0.32f, 0.76f, 0.68f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    Kit::Header(card, {0.0f, 0.72f, 1.0f, 1.0f}, "退出战斗", {.size = TitleSize, .color = UiPalette::Warning});
    HudText::Create("Message", card, {0.08f, 0.3f, 0.92f, 0.72f}, "结束本局将进入结算。",
                    {.size = MessageSize, .color = UiPalette::TextPrimary});

    const UiRect& buttons = Ui::Create("BtnBar", card, {0.06f, 0.05f, 0.94f, 0.28f});
    GameButton::Create("StayButton", buttons, {0.0f, 0.0f, 0.48f, 1.0f}, "继续战斗",
                       {.fill = UiPalette::SurfaceCard,
                        .label = {.size = ButtonSize, .color = UiPalette::TextSecondary},
                        .sound = UiAudio::Kind::Cancel},
                       [this] { Close(); });
    GameButton::Create("QuitButton", buttons, {0.52f, 0.0f, 1.0f, 1.0f}, "结束本局",
                       {.fill = UiPalette::Danger,
                        .label = {.size = ButtonSize, .color = UiPalette::TextPrimary},
                        .sound = UiAudio::Kind::Confirm},
                       [this] { Quit(); });
    return window;
}

void QuitConfirm::Quit() {
    // Closed before either way out is tried, so the question doesn't stay open over the
    // settlement.
    Close();
    const RunCommands& run = Hud().Commands();
    // The command may be unset. When it returns true the settlement has taken over, and the steps
    // below must not run as well.
    if (run.TryAbandonRunToSettlement && run.TryAbandonRunToSettlement()) return;
    // The rewards are committed while the battle is still there, before the change to the main
    // menu.
    if (run.CommitRunLeaveRewards) run.CommitRunLeaveRewards();
    Hud().LeaveToMainMenu("quit→MainMenu");
}
