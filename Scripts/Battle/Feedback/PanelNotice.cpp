#include "Battle/Feedback/PanelNotice.h"

#include "Core/BattleGameplayPause.h"
#include "Engine/Base/SharedState.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"

namespace {

constexpr float LargestFont = 24.0f, SmallestFont = 18.0f;

class Countdown : public Component {
public:
    float remaining = 0.0f;  // seconds of real time
    void OnFrame() override {
        if ((remaining -= Clock::RealDelta()) <= 0.0f) Node().Destroy();
    }
};
SceneState<Ref<Countdown>> s_current;

}  // namespace

bool PanelNotice::IsWanted() {
    using namespace BattleGameplayPause;
    return HasReason(UpgradePanel | CharacterPanel | Backpack | Shop | RelicDetail | QuitConfirm | SpellingChallenge |
                     Settlement);
}

SceneNode& PanelNotice::Show(const std::string& text, Color color, float realSeconds) {
    if (Ref<Countdown>& last = *s_current) last->Node().Destroy();
    Canvas& canvas = Canvas::Create("PanelNotice", CanvasOrders::PanelNotice);
    canvas.SetTakesHits(false);
    Image& band = Kit::OutlineBox("Band", canvas, {0.2f, 0.004f, 0.8f, 0.047f}, UiPalette::SurfaceDeep);
    Ui::Label("Text", band, Ui::Place().Inset(12.0f, 2.0f, 12.0f, 2.0f), text,
              {.size = LargestFont, .color = color, .smallest = SmallestFont, .wrap = false});
    auto& countdown = canvas.Node().Add<Countdown>();
    countdown.remaining = realSeconds;
    *s_current = countdown;
    return canvas.Node();
}
