/*
 * Keeps a single button for ending the lessons on a canvas that survives scene changes, with
 * references to it in process-wide state. Sync compares the progress in TutorialConfig with what
 * is on the screen and builds, places or removes the button. A press leads to Prompt, which asks
 * with a card, and the confirmation leads to ApplySkip, which ends the lessons and removes the
 * button.
 */
#include "Tutorial/TutorialSkipChrome.h"

#include "Data/TutorialConfig.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/Scenes.h"
#include "Tutorial/TutorialCoachMark.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "Tutorial/TutorialPause.h"
#include "UI/GameButton.h"

namespace {

const Ui::Place InMenu(0.72f, 0.935f, 0.96f, 0.99f);
const Ui::Place InBattle(0.544f, 0.935f, 0.66f, 0.99f);  // beside the button that leaves, and the map
constexpr Color Fill{0.2f, 0.22f, 0.28f, 0.92f};

// There is no flag beside these references: one that has become empty is what tells that the
// button or the question is gone.
struct Control {
    Ref<SceneNode> root, question;
    Ref<UiRect> button;
};
ProcessState<Control> s_control;

// The button has no place of its own yet; ApplyLayout must follow, as it does in Sync.
void Build() {
    Canvas& canvas = Canvas::Create("TutorialSkipButton", CanvasOrders::SkipTeaching);
    canvas.Node().KeepAcrossScenes();
    s_control->root = canvas.Node();
    s_control->button = GameButton::Create("SkipBtn", canvas, {}, "关闭新手引导",
                                           {.fill = Fill, .label = {.size = 20.0f}}, TutorialSkipChrome::Prompt)
                            .Node()
                            .Rect();
}

}  // namespace

bool TutorialSkipChrome::ShouldShow() {
    using namespace TutorialConfig;
    // Example: story lesson done, loadout taught, run not yet taught gives true && !(true &&
    // false), so the button shows. Before the story lesson is done it stays hidden whatever the
    // other two say.
    return IsTutorialCompleted() && !(IsLoadoutCapacityTeachCompleted() && IsInRunTeachCompleted());
}

void TutorialSkipChrome::Sync() {
    if (!ShouldShow()) return Hide();
    // Repeated calls build nothing twice; they only renew the anchors, which a kept canvas would
    // otherwise carry over from the scene before.
    if (!s_control->root) Build();
    ApplyLayout();
}

void TutorialSkipChrome::ApplyLayout() {
    UiRect* button = Button();
    if (!button) return;
    const Ui::Place& place = Scenes::ActiveName() == "Battle" ? InBattle : InMenu;
    button->SetAnchors(place.anchorMin, place.anchorMax);
}

bool TutorialSkipChrome::IsVisible() { return Button() != nullptr; }
UiRect* TutorialSkipChrome::Button() { return s_control->button.Get(); }

// Takes an open question along, and with it the pause on its node. Does nothing when neither
// exists.
void TutorialSkipChrome::Hide() {
    if (s_control->root) s_control->root->Destroy();
    if (s_control->question) s_control->question->Destroy();
}

void TutorialSkipChrome::Prompt() {
    // A second press must not open another card: it would replace the reference to the first,
    // which Hide could then no longer remove.
    if (!ShouldShow() || IsAsking()) return;
    // An open tip stays: after "取消" the lesson goes on.
    s_control->question = TutorialGuideOverlay::Show({
        .title = "关闭新手引导？",
        .body = "关闭后不再弹出操作引导。掌握进度不会被清空。\n\n可在设置里「重置教学内容」再看一遍。",
        .onContinue = ApplySkip,
        .confirmLabel = "确认关闭",
        .onCancel = [] {},
        .sortingOrder = CanvasOrders::SkipTeachingConfirm,
    });
    s_control->question->Add<TutorialPause>();
}

bool TutorialSkipChrome::IsAsking() { return static_cast<bool>(s_control->question); }

// The progress is written before Skipped is raised, so its listeners run with the new state. Hide
// is called directly, so the button goes without asking ShouldShow again.
void TutorialSkipChrome::ApplySkip() {
    TutorialConfig::ApplyOpeningSkipTutorial();
    // The lessons end before their coach marks close, so that none goes on to its next step.
    Skipped();
    TutorialCoachMark::CloseAll();
    Hide();
}
