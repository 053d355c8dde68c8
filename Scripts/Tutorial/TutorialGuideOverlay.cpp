/*
 * Builds the card on a canvas of its own: a dim layer, the panel with title and text, then one
 * button or two. AddAnswer wires each button to destroy that canvas and then run its action, so an
 * answer can be given only once. The returned node lets the caller take the card away or hang more
 * components on it.
 */
#include "Tutorial/TutorialGuideOverlay.h"

#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr float BlockingDim = 0.62f, OpenDim = 0.42f;

void AddAnswer(std::string name, Image& card, const Ui::Place& place, const std::string& label, Color fill,
               UiAudio::Kind sound, bool isClosing, std::function<void()> action) {
    // The topmost node above the card, so the dim layer goes along with the panel. It is held as a
    // Ref because the caller may have destroyed it already.
    const Ref<SceneNode> root = card.Node().Root();
    const auto answer = [root, action = std::move(action)] {
        // The card is told to go before the action runs, so an action may open another card or
        // load a scene. An empty action leaves a button that only closes.
        if (root) root->Destroy();
        if (action) action();
    };
    GameButton::Create(std::move(name), card, place, label,
                       {.fill = fill, .label = {.size = 28.0f, .bold = true}, .sound = sound, .isClosing = isClosing},
                       answer);
}

}  // namespace

Ref<SceneNode> TutorialGuideOverlay::Show(Card wanted) {
    Canvas& canvas = Canvas::Create("TutorialGuideOverlay", wanted.sortingOrder, 0.0f);
    // A card that doesn't block is less dark, and its dim layer lets hits through to the screen
    // behind.
    Ui::Panel("Dim", canvas, {}, Color::Black.WithAlpha(wanted.isBlocking ? BlockingDim : OpenDim))
        .SetHitTarget(wanted.isBlocking);
    Image& card = Ui::Panel("Card", canvas, {0.18f, 0.28f, 0.82f, 0.72f}, UiPalette::White,
                            GameButtonSprite::CreateButton(UiPalette::SurfaceMain));
    Ui::Label("Title", card, {0.06f, 0.78f, 0.94f, 0.94f}, wanted.title, {.size = 34.0f, .bold = true});
    Ui::Label("Body", card, {0.08f, 0.28f, 0.92f, 0.76f}, wanted.body,
              {.size = 26.0f,
               .color = UiPalette::TextSecondary,
               .alignment = Alignment::TopLeft,
               .smallest = 18.0f,
               .lineSpacing = 1.2f});

    if (wanted.confirmLabel.empty()) wanted.confirmLabel = wanted.isBlocking ? "知道了" : "关闭";
    if (wanted.cancelLabel.empty()) wanted.cancelLabel = "取消";
    // Read before onCancel is moved away below, since the place, colour and closing mark of
    // Confirm still depend on it. An empty lambda counts as an action and gives a second button;
    // an empty std::function doesn't.
    const bool isQuestion = static_cast<bool>(wanted.onCancel);
    if (isQuestion) {
        AddAnswer("Cancel", card, {0.08f, 0.06f, 0.46f, 0.22f}, wanted.cancelLabel, UiPalette::P03,
                  UiAudio::Kind::Cancel, true, std::move(wanted.onCancel));
    }
    AddAnswer("Confirm", card,
              isQuestion ? Ui::Place(0.54f, 0.06f, 0.92f, 0.22f) : Ui::Place(0.28f, 0.06f, 0.72f, 0.22f),
              wanted.confirmLabel, isQuestion || wanted.isBlocking ? UiPalette::Cta : UiPalette::P03,
              UiAudio::Kind::Click, !isQuestion, std::move(wanted.onContinue));
    return canvas.Node();
}
