/*
 * Builds a bright notice over a dark overlay, with a text that depends on the reason and two
 * buttons. Both buttons run the same closure, which destroys the dialog and then hands the
 * player's choice to the caller. The overlay survives scene changes, so it stays until a button is
 * pressed or the caller destroys the node that Show returns.
 */
#include "Platform/GameHealthReminderDialog.h"

#include "UI/CanvasOrders.h"
#include "UI/Kit.h"
#include "UI/UiAudio.h"

namespace {

constexpr const char* NotNow =
    "根据国家新闻出版署《关于进一步严格管理 切实防止未成年人沉迷网络游戏的通知》，"
    "所有网络游戏企业仅可在周五、周六、周日和法定节假日每日20时至21时向未成年人提供1小时服务，"
    "其他时间均不得以任何形式向未成年人提供网络游戏服务。\n\n"
    "当前账号为未成年人，且不在可游戏时段内，暂时无法进入游戏。";
constexpr const char* TooYoung = "当前账号的年龄未达到本游戏的适龄要求，无法进入游戏。";

// Bright, so that it looks like an official notice and not like a part of the game.
constexpr Color TitleColor{0.12f, 0.12f, 0.14f}, BodyColor{0.25f, 0.25f, 0.28f}, ExitColor{0.2f, 0.2f, 0.22f};
constexpr Color OutlineColor{0.55f, 0.55f, 0.58f}, SwitchColor{0.15f, 0.75f, 0.72f};

// The label also names the node. The image is returned so that the caller can go on styling the
// button.
Image& AddButton(Image& card, const std::string& label, const Ui::Place& place, Color color, Color labelColor,
                 std::function<void()> action) {
    Image& image = Ui::Panel(label, card, place, color);
    UiAudio::Bind(Ui::MakeButton(image, std::move(action)));
    Ui::Label("Label", image, {}, label, {.size = 36.0f, .color = labelColor, .bold = true});
    return image;
}

}  // namespace

SceneNode& GameHealthReminderDialog::Show(Reason reason, std::function<void(Choice)> onChoice) {
    Image& overlay = Kit::Modal("GameHealthReminderOverlay", CanvasOrders::HealthReminder, {0.0f, 0.0f, 0.0f, 0.72f});
    overlay.Node().KeepAcrossScenes();
    Image& card = Ui::Panel("Card", overlay, {0.14f, 0.16f, 0.86f, 0.84f}, Color::White);
    Ui::Label("Text", card, {0.06f, 0.82f, 0.94f, 0.96f}, "游戏健康提醒",
              {.size = 45.0f, .color = TitleColor, .bold = true});
    // Reasons other than Age get the text about hours, so a new reason needs its own case here.
    Ui::Label(
        "Text", card, {0.07f, 0.26f, 0.93f, 0.8f}, reason == Reason::Age ? TooYoung : NotNow,
        {.size = 36.0f, .color = BodyColor, .alignment = Alignment::TopLeft, .smallest = 28.0f, .lineSpacing = 1.1f});

    // Both buttons keep a copy of this closure, and with it of onChoice, which must not be empty.
    const auto choose = [dialog = Ref(overlay.Node()), onChoice = std::move(onChoice)](Choice choice) {
        dialog->Destroy();
        onChoice(choice);
    };
    Image& exit = AddButton(card, "退出游戏", {0.08f, 0.06f, 0.48f, 0.22f}, Color::White, ExitColor,
                            [choose] { choose(Choice::ExitGame); });
    // The button is as white as the card, so without the outline its edge wouldn't show.
    Ui::Outline(exit, OutlineColor, {2.0f, -2.0f});
    exit.Node().Get<Button>()->SetTints({.highlighted = {0.95f, 0.95f, 0.95f}, .pressed = {0.88f, 0.88f, 0.88f}});
    AddButton(card, "切换账号", {0.52f, 0.06f, 0.92f, 0.22f}, SwitchColor, Color::White,
              [choose] { choose(Choice::SwitchAccount); });
    return overlay.Node();
}
