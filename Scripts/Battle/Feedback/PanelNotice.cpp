/*
 * Puts a line of text on a canvas of its own at the upper edge and, for the main notice, counts
 * its time down until it runs out or no panel is left; the notice beside it has no countdown.
 */
#include "Battle/Feedback/PanelNotice.h"

#include "Core/BattleGameplayPause.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/SharedState.h"
#include "Engine/UI/Ui.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/CanvasOrders.h"
#include "UI/UiPalette.h"

namespace {

constexpr float LargestFont = 24.0f, SmallestFont = 18.0f;

class Countdown : public Component {
public:
    float remaining = 0.0f;  // seconds of real time
    std::function<void(float)> goOn;

    void OnFrame() override {
        remaining -= Clock::RealDelta();
        if (remaining > 0.0f && PanelNotice::IsWanted()) return;
        Node().Destroy();
        // Reached with time left only when the panel has closed early; a notice that has run out
        // calls nothing.
        if (remaining > 0.0f) goOn(remaining);
    }
};
SceneState<Ref<Countdown>> s_current;

SceneNode& AddBand(const char* name, float left, float right, const std::string& text, Color color) {
    Canvas& canvas = Canvas::Create(name, CanvasOrders::PanelNotice);
    canvas.SetTakesHits(false);
    // Fractions of the screen: the top 4%.
    Image& band = Ui::Panel("Band", canvas, {left, 0.96f, right, 1.0f}, UiPalette::SurfaceDeep);
    Ui::Label("Text", band, Ui::Place().Inset(12.0f, 2.0f, 12.0f, 2.0f), text,
              {.size = LargestFont, .color = color, .smallest = SmallestFont, .wrap = false});
    return canvas.Node();
}

}  // namespace

bool PanelNotice::IsWanted() {
    using namespace BattleGameplayPause;
    return HasReason(UpgradePanel | CharacterPanel | Backpack | Shop | RelicDetail | QuitConfirm | SpellingChallenge |
                     Settlement);
}

SceneNode& PanelNotice::Show(const std::string& text, Color color, float realSeconds,
                             std::function<void(float left)> goOn) {
    // The replaced notice goes without a call of its goOn here, so it isn't shown again elsewhere.
    if (Ref<Countdown>& last = *s_current) last->Node().Destroy();
    const UiRect* skip = TutorialSkipChrome::Button();  // in the same line as long as lessons are due
    // Ends the band where the button begins: at pixel 1440 of 1920 that is 0.75.
    const float right = skip ? skip->ScreenRect().x / static_cast<float>(Screen::Width()) : 0.8f;
    SceneNode& notice = AddBand("PanelNotice", 0.2f, right, text, color);
    auto& countdown = notice.Add<Countdown>();
    countdown.remaining = realSeconds;
    countdown.goOn = std::move(goOn);
    *s_current = countdown;
    return notice;
}

SceneNode& PanelNotice::ShowBeside(const std::string& text, Color color) {
    // Ends at 0.19, before the main notice begins at 0.2, so both can be seen together. It isn't
    // kept in s_current, so Show doesn't replace it.
    return AddBand("PanelNoticeBeside", 0.01f, 0.19f, text, color);
}
