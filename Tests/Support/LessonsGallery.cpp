/*
 * Shows nine labelled buttons over a panel and lets a coach mark explain one of them. Typed
 * characters arrive once a frame and pick another target or mode, after which the mark is made
 * anew from both; two characters open a card or a story instead. The chosen target and mode
 * outlive each mark, so every key changes just one of them.
 */
#include "Tests/Support/LessonsGallery.h"

#include <fmt/format.h>

#include "Data/TutorialConfig.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Input/Input.h"
#include "Tutorial/TutorialCoachMark.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "Tutorial/TutorialStoryOverlay.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

using Mode = TutorialCoachMark::Mode;

constexpr const char* Tip =
    "右侧是技能按钮：装配的技能在这里释放（直接点击智能施法，或按住滑动瞄准、松手施放）。本游戏采用自动普攻，靠近怪物会"
    "自动攻击。";

// Corners, edges, the middle, and one too large for anything beside it.
const Ui::Place Places[] = {
    {0.02f, 0.02f, 0.12f, 0.1f},  {0.4f, 0.02f, 0.6f, 0.1f},  {0.9f, 0.02f, 0.98f, 0.12f},
    {0.02f, 0.3f, 0.1f, 0.75f},   {0.4f, 0.45f, 0.6f, 0.55f}, {0.92f, 0.2f, 0.98f, 0.8f},
    {0.02f, 0.85f, 0.25f, 0.97f}, {0.4f, 0.88f, 0.6f, 0.97f}, {0.15f, 0.15f, 0.85f, 0.85f},
};

class LessonsGallery : public Component {
public:
    void OnCreate() override {
        Ui::Panel("Background", *this, {}, UiPalette::SurfacePanel);
        // Counts down, so the ninth place, which covers the fifth, is created before it. Testing
        // before the decrement lets an unsigned index stop at 0.
        for (size_t i = std::size(Places); i-- > 0;) {
            _targets[i] = GameButton::Create(fmt::format("Target{}", i + 1), *this, Places[i],
                                             fmt::format("目标 {}", i + 1), {.fill = UiPalette::SuccessPressed})
                              .Node()
                              .Rect();
        }
    }
    void OnFirstFrame() override { Explain(); }
    void OnFrame() override {
        for (const char typed : Input::Typed()) Act(typed);
    }

private:
    void Act(char typed) {
        // '1' gives index 0 and '9' index 8, the last of Places.
        if (typed >= '1' && typed <= '9') _target = static_cast<size_t>(typed - '1');
        if (typed == 'a') _mode = Mode::Acknowledge;
        if (typed == 'f') _mode = Mode::ForceAction;
        if (typed == 's') _mode = Mode::Soft;
        // Closes the old mark for any character, even one without a meaning, because each branch
        // below shows something new.
        TutorialCoachMark::CloseAll();
        if (typed == 'c') {
            TutorialGuideOverlay::Show({.title = "关闭新手引导？", .body = Tip, .onCancel = [] {}});
        } else if (typed == 't') {
            TutorialSkipChrome::Hide();  // it comes after the story
            TutorialStoryOverlay::Show(nullptr);
        } else {
            Explain();
        }
    }
    // Needs the targets that OnCreate filled in, hence the first call in OnFirstFrame.
    void Explain() { TutorialCoachMark::Show({_targets[_target]}, Tip, {.mode = _mode}); }

    Ref<UiRect> _targets[std::size(Places)];
    // Index 4 is the place in the middle.
    size_t _target = 4;
    Mode _mode = Mode::Acknowledge;
};

}  // namespace

void BuildLessonsGallery() {
    SceneNode::Create("Camera").Add<Camera>();
    Canvas::Create("Lessons", 0).Node().Add<LessonsGallery>();
    TutorialConfig::ResetTeachingContent();
    TutorialConfig::MarkTutorialCompleted();
    TutorialSkipChrome::Sync();
}
