/*
 * Builds a modal screen from the caller's texts, with one button that runs the caller's action and
 * one that quits.
 */
#include "Boot/GateScreen.h"

#include "Engine/App/Application.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

constexpr Color BackdropColor{0.06f, 0.09f, 0.12f, 0.96f}, RetryColor{0.18f, 0.72f, 0.72f};

}  // namespace

SceneNode& GateScreen::Show(const Texts& texts, std::function<void()> onRetry) {
    Image& screen = Kit::Modal("QuorLoginGate", CanvasOrders::LoginGate, BackdropColor);
    // A scene change doesn't remove the screen, and neither does the retry button, which only runs
    // `onRetry`. The caller has to destroy the returned node.
    screen.Node().KeepAcrossScenes();
    Image& box = Kit::Card("Box", screen, {0.22f, 0.22f, 0.78f, 0.78f}, UiPalette::SurfacePanel);
    Ui::Label("Label", box, {0.06f, 0.78f, 0.94f, 0.94f}, texts.title, {.size = 36.0f, .bold = true});
    Ui::Label("Label", box, {0.08f, 0.48f, 0.92f, 0.76f}, texts.body,
              {.size = 28.0f, .smallest = 22.0f, .lineSpacing = 1.15f});

    const auto addButton = [&box](const char* label, const Ui::Place& place, Color fill, std::function<void()> action) {
        // The text of the button is passed as its name as well.
        GameButton::Create(label, box, place, label, {.fill = fill, .label = {.size = 30.0f, .bold = true}},
                           std::move(action));
    };
    addButton(texts.retry, {0.14f, 0.22f, 0.86f, 0.42f}, RetryColor, std::move(onRetry));
    addButton("退出游戏", {0.28f, 0.06f, 0.72f, 0.18f}, UiPalette::SurfaceCard, Application::Quit);
    return screen.Node();
}
